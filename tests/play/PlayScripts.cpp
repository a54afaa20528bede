/*
 * Fills the table `play`, through which a script acts as the player and looks at the screen. Many
 * entries go straight to the one Driver, which also lets the game's time pass; others ask the
 * views and the scene, push SDL events or set up a battle. Further files add their own entries to
 * the same table.
 */
#include "core/script/Bind.h"
#include "engine/draw/Window.h"
#include "engine/view/Control.h"
#include "engine/view/Template.h"
#include "tests/play/Battlefield.h"
#include "tests/play/Driver.h"

#include <SDL_events.h>

namespace {

// Drops the keys, so that a script can go through a list and a map in the same way.
Value ValuesOf(const Value& collection) {
    if (collection.IsNil()) collection.ThrowExpected("a list or map");
    Values values;
    for (const auto& [key, value] : Convert::Entries(collection)) values.push_back(value);
    return Value::NewTable(values);
}

void AddControls(Object& object, std::string view, Values& controls) {
    // Leaves out the whole branch, since the children are visited further down.
    if (!object.Active()) return;
    // `view` is a copy: the new name holds for this object and those below it, not for its
    // siblings.
    if (!Template::PathOf(object).empty()) view = object.Name;
    // What is covered or out of reach is skipped, but its children are still looked at.
    if (object.Get<Control>() && Views::Look(object).reach == Views::Reach::Tappable) {
        const Value control = Value::NewTable();
        control.Set("view", view);
        control.Set("name", object.Name);
        control.Set("place", Views::Look(object).point);
        controls.push_back(control);
    }
    for (Object* child : object.Children()) AddControls(*child, view, controls);
}

Value Controls() {
    Values controls;
    for (Object* root : Scene::Roots()) AddControls(*root, "", controls);
    return Value::NewTable(controls);
}

// Where the keys would tap; none without a ring.
std::optional<Vec2> RingPlace() {
    const Ref<Object> ringed = Views::PointedAt();
    return ringed ? std::optional(Views::Look(*ringed).point) : std::nullopt;
}

void Happen(SDL_Event event) {
    // SDL copies the event into its queue. The short wait lets the game handle it before the
    // script goes on.
    SDL_PushEvent(&event);
    Driver::Instance().Wait(0.1f);
}

} // namespace

// `play` is the one Driver.
SCRIPT_REGISTER({.name = "play", .fill = [](ScriptClass&) {}, .type = &typeid(Driver)})

SCRIPT_MORE(play) {
    using Seconds = std::optional<float>;
    script.Field("Instance", Driver::Instance);
    script.Add("tap", &Driver::Tap);
    script.Add("tap_at", &Driver::TapAt);
    script.Add("place", &Driver::PlaceOf);
    script.Add("hover", &Driver::Hover);
    script.Add("hover_at", &Driver::HoverAt);
    script.Add("right_click", &Driver::RightClick);
    // A pointer to a method cannot say that a parameter may be left out. The lambdas here can, and
    // supply the value: 0.3 seconds for a drag, 0 for keys, buttons and the stick, 10 as the limit
    // of wait_for.
    script.Method("drag", [](Driver& driver, float x1, float y1, float x2, float y2, Seconds seconds) {
        driver.Drag(x1, y1, x2, y2, seconds.value_or(0.3f));
    });
    script.Add("wheel", &Driver::Wheel);
    script.Method(
        "key", [](Driver& driver, std::string name, Seconds seconds) { driver.PressKey(name, seconds.value_or(0)); });
    script.Method("pad", [](Driver& driver, std::string button, Seconds seconds) {
        driver.PressPad(button, seconds.value_or(0));
    });
    script.Method("stick", [](Driver& driver, float right, float up, Seconds seconds) {
        driver.PushStick(right, up, seconds.value_or(0));
    });
    script.Add("unplug_pad", &Driver::UnplugPad);
    script.Add("ring", RingPlace);
    script.Add("has_ring", &Driver::HasRing);
    script.Add("type", &Driver::Type);
    script.Add("resize", &Driver::Resize);
    script.Add("wait", &Driver::Wait);
    script.Method("wait_for",
                  [](Driver& driver, Value what, Seconds limit) { driver.WaitFor(what, limit.value_or(10)); });
    script.Add("sees", &Driver::Sees);
    script.Add("can_tap", &Driver::CanTap);
    script.Add("controls", Controls);
    script.Add("text", &Driver::TextOf);
    script.Add("element", Views::Find);
    script.Add("screen", &Driver::Screen);
    // The events go through SDL's queue, as those of a real window would.
    script.Add("close_window", [] { Happen({.type = SDL_QUIT}); });
    // SDL_Event is a union in which each member begins with the type, so setting it in `window`
    // sets it for the event.
    script.Add("hide_window", [] { Happen({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_HIDDEN}}); });
    script.Add("show_window", [] { Happen({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_SHOWN}}); });
    script.Add("has_quit", &Driver::HasQuit);
    script.Add("title", Window::Title);
    script.Add("errors", &Driver::TakeErrors);
    script.Add("shot", &Driver::Shot);
    script.Add("compare", &Driver::Compare);
    script.Add("view", &Driver::ShowSample);
    // Without a field it is "Grass". A missing number of men is passed on as missing, for
    // BeginBattle to settle.
    script.Add("battle",
               [](std::string left, std::string right, std::optional<std::string> field, std::optional<int> men) {
                   BeginBattle({left, right, field.value_or("Grass"), men});
               });
    script.Add("fight_again", FightAgain);
    script.Add("values", ValuesOf);
    script.Add("run", &Driver::Run);
}
