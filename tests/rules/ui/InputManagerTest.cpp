/*
 * Feeds pointer, button, wheel, finger and key input and checks which handlers the input manager
 * calls, and in what order. The fixture sets up a camera, a city that can be hit, and sums of the
 * panning and zooming; other handlers leave words that Heard() returns and clears, so an empty
 * answer means nothing new since the last call. What is fed takes effect as steps are played. A
 * press then goes to a view, an object or the map, and the back key to one of several listeners.
 */
#include "ui/toolkit/InputManager.h"

#include "core/Children.h"
#include "engine/Untrusted.h"
#include "engine/draw/Camera.h"
#include "engine/draw/HitArea.h"
#include "engine/input/Input.h"
#include "engine/view/Box.h"
#include "engine/view/Button.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "tests/rules/ui/Player.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/UIDragEvent.h"

#include <SDL_events.h>

namespace {

constexpr Vec2 OnCity{960, 540}, OnGround{300, 300};

// A map with one city in the middle of the screen; a scene unit is a canvas unit.
class InputHub : public Player {
protected:
    // The city covers 910 to 1010 across and 490 to 590 down, so OnGround misses it and moves of a
    // few pixels stay on it.
    InputHub() {
        camera.HalfHeight = 540;
        city.AddComponent<HitArea>().Box = {-50, -50, 100, 100};
        hub.SetSceneCamera(camera);
        hub.AddOnClickEvent(city, [note = Note("city")] { note(); });
        hub.AddOnMouseMoveEvent([this](Vec3 delta) { panned = panned + delta; });
        hub.AddOnMouseZoomEvent([this](float delta) { zoomed += delta; });
    }

    OnClickDelegate NoteClick(std::string word) {
        return [note = Note(word)] { note(); };
    }

    // SDL gives finger positions as fractions of the window, from 0 to 1. Each event is played
    // before the next is fed.
    void Finger(Uint32 type, int finger, float x) {
        SDL_Event event{.tfinger = {.type = type, .fingerId = finger, .x = x, .y = 0.25f}};
        Input::Feed(event);
        Play();
    }

    InputManager& hub = InputManager::Instance();
    Camera& camera = Object::Create("camera").AddComponent<Camera>();
    Object& city = Object::Create("city");
    Vec3 panned;
    float zoomed = 0;
};

struct Screen : Component {
    int backs = 0;
    void OnBack() { ++backs; }
};

} // namespace

TEST_F(InputHub, APressIsAClickUpToFivePixelsAndAPanBeyond) {
    Press(OnCity);
    MoveTo(OnCity + Vec2{5, 0});
    Release();
    EXPECT_EQ(Heard(), "city");

    Press(OnCity);
    MoveTo(OnCity + Vec2{6, 0});
    // The 6 pixels that pass the limit only begin the pan. From there the pointer goes 6 left and
    // 10 down, and the pan runs against it, with y up in the scene: 6 and 10.
    MoveTo(OnCity + Vec2{0, 10});
    Release();
    EXPECT_EQ(Heard(), "") << "a move never clicks, though it ends on the city";
    EXPECT_NEAR(panned.x, 6, 0.01);
    EXPECT_NEAR(panned.y, 10, 0.01);
}

TEST_F(InputHub, ATapWithinOneStepCounts) {
    Input::FeedPointer(OnCity);
    // Both taps are queued before any step, so looking at the button's last state alone would miss
    // them.
    for (bool down : {true, false, true, false}) Input::FeedButton(MouseButton::Left, down);
    Play(3);
    EXPECT_EQ(Heard(), "city city");
}

TEST_F(InputHub, AnObjectWithADragHandlerIsDraggedInsteadOfTheMap) {
    Vec3 dragged;
    hub.AddOnPressEvent(city, [note = NoteWith("press")](Ref<Object>, bool down) { note(down ? "down" : "up"); });
    hub.AddOnDragEvent(
        city, NoteClick("begin"), [&](Ref<Object>, Vec3 delta) { dragged = dragged + delta; }, NoteClick("end"));
    Press(OnCity);
    EXPECT_EQ(Heard(), "press:down");
    MoveTo(OnCity + Vec2{10, 0});
    MoveTo(OnCity + Vec2{40, 0});
    // Switching off in the middle of a drag must still deliver up and then end, so that the object
    // is not left pressed or dragged.
    hub.SetEnable(false);
    Release();
    EXPECT_EQ(Heard(), "begin press:up end");
    // The move to 10 begins the drag and is not counted; from 10 to 40 gives 30.
    EXPECT_NEAR(dragged.x, 30, 0.01);
    EXPECT_EQ(panned, Vec3{});
}

TEST_F(InputHub, APressThatBeganOnAButtonNeverReachesTheMap) {
    const Ref<Object> button = Utility::AddChildButton(Views::Root(), "暂停");
    hub.AddOnClickEvent(button, NoteClick("button"));
    Press(OnCity);
    MoveTo(OnGround);
    // A second move is needed, as the first past the limit would at most begin a pan.
    MoveTo(OnGround * 2);
    Release();
    EXPECT_EQ(panned, Vec3{});
    TapAt(OnCity);
    EXPECT_EQ(Heard(), "button");

    // Takes the place of the handler above. The tap remains the button's, though the button is
    // gone by the end of it.
    hub.AddOnClickEvent(button, [button] { button->Destroy(); });
    TapAt(OnCity);
    EXPECT_EQ(Heard(), "") << "not even when the click takes the button away";
    TapAt(OnCity);
    EXPECT_EQ(Heard(), "city");
}

TEST_F(InputHub, AnyElementTakesClicksOnceItHasAHandler) {
    Object& face = Utility::AddChild(Views::Root(), "Prefabs/UI/ButtonExample/ImageExample");
    TapAt(OnCity);
    hub.AddOnClickEvent(face, NoteClick("face"));
    TapAt(OnCity);
    EXPECT_EQ(Heard(), "city face");
}

TEST_F(InputHub, EachObjectHasOneNativeAndOneScriptHandler) {
    hub.AddOnClickEvent(city, OnClickDelegate::OfScript(city, this, [note = Note("script")](Ref<Object>) { note(); }));
    // Replaces the fixture's own handler but leaves the script's, which is called after it.
    hub.AddOnClickEvent(city, NoteClick("newer"));
    hub.AddOnMouseHitObjectEvent(NoteClick("any"));
    TapAt(OnCity);
    EXPECT_EQ(Heard(), "newer script any");
    // Removes both handlers of the city. The general listener remains and hears of taps that hit
    // an object, hence one word for two taps.
    hub.RemoveClickEvent(city);
    TapAt(OnCity);
    TapAt(OnGround);
    EXPECT_EQ(Heard(), "any");

    hub.AddOnClickEvent({}, NoteClick("nobody"));
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("Function:AddOnClickEvent, go == null"));
}

TEST_F(InputHub, HandlersOfDestroyedObjectsAreLetGo) {
    const auto held = std::make_shared<int>();
    for (int i = 0; i < 1000; ++i) {
        Object& row = Object::Create("row");
        hub.AddOnClickEvent(row, [held] {});
        row.Destroy();
    }
    // A handler that was kept would add one to the count, up to 1001 in all; a few may linger.
    EXPECT_LT(held.use_count(), 10);
}

TEST_F(InputHub, TheWheelZoomsExceptOverAView) {
    MoveTo(OnGround);
    Input::FeedWheel(1);
    Play();
    EXPECT_LT(zoomed, 0) << "away from the player is closer";

    zoomed = 0;
    Utility::AddChildButton(Views::Root(), "暂停");
    MoveTo(OnCity);
    Input::FeedWheel(1);
    Play();
    EXPECT_EQ(zoomed, 0);
}

TEST_F(InputHub, ASecondFingerGoesBackAndThenPinches) {
    hub.PushOnEscapeEvent(Note("back"));
    Finger(SDL_FINGERDOWN, 1, 0.2f);
    Finger(SDL_FINGERDOWN, 2, 0.8f);
    EXPECT_EQ(Heard(), "back");
    EXPECT_EQ(zoomed, 0);
    // The fingers close from 0.6 to 0.5 of the width, which zooms with the opposite sign to a
    // wheel turned away from the player.
    Finger(SDL_FINGERMOTION, 2, 0.7f);
    EXPECT_NEAR(zoomed, 0.4, 0.01);
}

TEST_F(InputHub, SwitchedOffItStillGoesBack) {
    hub.PushOnEscapeEvent(Note("back"));
    hub.SetEnable(false);
    TapAt(OnCity);
    Back();
    // The right button counts as back too, hence the second word.
    Input::FeedButton(MouseButton::Right, true);
    Play();
    EXPECT_EQ(Heard(), "back back");

    hub.SetEnable(true);
    TapAt(OnCity);
    EXPECT_EQ(Heard(), "") << "the press of the very next step is ignored";
    TapAt(OnCity);
    EXPECT_EQ(Heard(), "city");
}

TEST_F(InputHub, TheBackKeyRunsTheNewestHandlerThatLives) {
    auto &lower = Object::Create("lower").AddComponent<Screen>(),
         &middle = Object::Create("middle").AddComponent<Screen>();
    Object& upper = Object::Create("upper");
    hub.PushOnEscapeEvent({&lower, &Screen::OnBack});
    hub.PushOnEscapeEvent({&middle, &Screen::OnBack});
    // Tied to the life of upper. A handler stays after it has run, so two presses both reach this
    // one; once it is destroyed and middle is popped, lower is the newest left.
    hub.PushOnEscapeEvent({upper, [note = Note("upper")] { note(); }});
    hub.PushOnEscapeEvent({&lower, &Screen::OnBack}); // keeps its place
    Back();
    Back();
    EXPECT_EQ(Heard(), "upper upper");

    hub.PopOnEscapeEvent({&middle, &Screen::OnBack});
    upper.Destroy();
    Back();
    EXPECT_EQ(middle.backs, 0);
    EXPECT_EQ(lower.backs, 1);
}

TEST_F(InputHub, TheBackKeyGoesToWhatIsSeenOnTop) {
    Object& dialog = Object::Create("dialog", Views::Root());
    dialog.AddComponent<Box>().LiesAt = Order::Message;
    // The object given here places the handler by the layer of its box, and silences it while
    // inactive, without a pop.
    hub.PushOnEscapeEvent(Note("dialog"), dialog);
    hub.PushOnEscapeEvent(Note("screen")); // opened later, but beneath
    Back();
    dialog.SetActive(false);
    Back();
    EXPECT_EQ(Heard(), "dialog screen");
}

TEST_F(InputHub, AChangeOfModSilencesOnlyTheScriptsListeners) {
    const auto script = [note = Note("script")](auto...) { note(); };
    hub.PushOnEscapeEvent(Note("game"));
    // Optional, so that the owner of the script's listeners can be ended at a chosen moment.
    std::optional<Mortal> scripts(std::in_place);
    hub.PushOnEscapeEvent(Callback::OfScript(*scripts, this, script));
    hub.AddOnMouseHitObjectEvent(OnClickDelegate::OfScript(*scripts, this, script));
    hub.AddOnMouseMoveEvent(Handler<Vec3>::OfScript(*scripts, this, script));
    scripts.reset();

    Back();
    TapAt(OnCity);
    Press(OnGround);
    MoveTo(OnGround + Vec2{20, 0});
    MoveTo(OnGround + Vec2{50, 0});
    Release();
    EXPECT_EQ(Heard(), "game city");
    EXPECT_EQ(panned.x, -30);
}

TEST_F(InputHub, AListenerThatReplacesItselfCostsTheNextOneNothing) {
    OnClickDelegate once = [&] {
        // The listeners change while they are being called: next must not be skipped, and later
        // does not hear this tap.
        hub.RemoveOnMouseHitObjectEvent(once);
        hub.AddOnMouseHitObjectEvent(NoteClick("later"));
    };
    hub.AddOnMouseHitObjectEvent(once);
    hub.AddOnMouseHitObjectEvent(NoteClick("next"));
    TapAt(OnCity);
    EXPECT_EQ(Heard(), "city next");
}

TEST_F(InputHub, AScriptPressesNoDisabledButton) {
    Object& button = Object::Create("button", Views::Root());
    bool& isEnabled = button.AddComponent<Button>().Interactable;
    hub.AddOnClickEvent(button, NoteClick("pressed"));
    // As long as this lives, calls count as coming from a script, for which a disabled button is
    // an error.
    const Untrusted script;
    hub.OnClick(button);
    EXPECT_EQ(Heard(), "pressed");
    isEnabled = false;
    EXPECT_ANY_THROW(hub.OnClick(button));
    EXPECT_EQ(Heard(), "");
}

TEST_F(InputHub, APointOnTheMapIsDraggedInSceneUnitsAndHidesTheCityBeneath) {
    // A pixel is now half a scene unit: 100 right and 40 down of the press make 50 and -20.
    camera.HalfHeight = 270;
    Object& names = Utility::AddChild(Object::Create("map"), "Prefabs/UI/WorldMapCityName");
    Object& point = *names.Child("NameExample");
    point.Get<Text>()->SetText("咸阳");
    hub.AddOnClickEvent(point, NoteClick("point"));
    UIDragEvent& drag = UIDragEvent::Get(point);
    drag.onBeginDrag = NoteClick("begin");
    drag.onDrag = [](Ref<Object> go, Vec3 way) { go->SetPosition(go->Position() + way); };
    drag.onDragEnd = NoteClick("end");

    TapAt(OnCity);
    Press(OnCity);
    MoveTo(OnCity + Vec2{30, 0});
    MoveTo(OnCity + Vec2{100, 40});
    Release();
    EXPECT_EQ(Heard(), "point begin end");
    EXPECT_EQ(point.Position(), (Vec3{50, -20}));
    EXPECT_EQ(panned, Vec3{});

    Input::FeedWheel(1);
    Play();
    EXPECT_LT(zoomed, 0) << "the wheel zooms over a point too";
}
