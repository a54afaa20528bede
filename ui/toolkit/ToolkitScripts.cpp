/*
 * Opens the toolkit's classes and helper functions to scripts. Members whose C++ form suits a
 * script are registered by name alone; the SCRIPT_MORE blocks add adapters where a script may
 * leave out arguments, pass one of several kinds, or put a callback in either of two places. An
 * adapter sorts its loosely typed values by kind and number, converts them, and hands them to the
 * one C++ overload that fits. Input that fits none of the forms checked here ends in a
 * ScriptError. The adapters keep no state between calls.
 */
#include "config/AnimationComponent.h"
#include "core/script/Bind.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/figure/Body.h"
#include "engine/input/Input.h"
#include "engine/view/Skeleton.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Controls.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/Effects.h"
#include "ui/toolkit/FadePanel.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/ProgressControl.h"
#include "ui/toolkit/ScreenControl.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "ui/toolkit/SelectKingListView.h"
#include "ui/toolkit/TextInputPanel.h"
#include "ui/toolkit/Tweens.h"
#include "ui/toolkit/UIScrollbar.h"

// UIManager, KeyController, MessageBox and ScrollViewPanel get further members below, where the
// arguments decide which C++ call is made.
SCRIPT_CLASS(BlinkEffect)
SCRIPT_CLASS(DialoguePanel)
SCRIPT_CLASS(FadePanel)
SCRIPT_CLASS(ImageAnimationView)
SCRIPT_CLASS(InputManager)
SCRIPT_CLASS(KeyController)
SCRIPT_CLASS(MessageBox)
SCRIPT_CLASS(ProgressControl)
SCRIPT_CLASS(ScreenControl)
SCRIPT_CLASS(ScrollViewPanel)
SCRIPT_CLASS(SelectKingListView)
SCRIPT_CLASS(TextInputPanel)
SCRIPT_CLASS(UIButton)
SCRIPT_CLASS(UIManager)
SCRIPT_CLASS(UINormalToggle)
SCRIPT_CLASS(UIScrollbar)
SCRIPT_CLASS(UIToggle)
SCRIPT_NAMESPACE(FloatTipsControl, Show, Hide, DestroyView)
SCRIPT_NAMESPACE(Utility, SetObjectChild, AddChildButton, AddChildToggle, RemoveButton, RemoveToggle, SetButtonEnable,
                 SetButtonPressedSprite, AlignText, ScrollToTop, ScrollToBottom, SetScrollToItem, SetScrollToItemH,
                 SetSpriteFadeIn, SetSpriteFadeOut, SetImageFadeIn, SetImageFadeOut, SetImageBlink, PlayAnimation,
                 AddAnimationObject, SetGeneralFace, SetGeneralItemsIcon)

namespace {

// A script may put its function in the place of the native callback, or in the one after it.
template<class H> H Either(H first, H second) {
    // The first wins when both are set; with neither, the result is an empty handler.
    return first ? first : second;
}

// Scripts say with a flag which clock a tween follows: true means real time, false the game's
// clock.
Clock ClockFor(bool ignoresTimeScale) {
    return ignoresTimeScale ? Clock::Real : Clock::Game;
}

// Where the pointer is when the window counts as 640 by 480, from its middle, y upwards.
Vec3 PointerInUnits() {
    // On a canvas of 1280 by 720, a pointer at (960, 180) gives x = (0.75 - 0.5) * 640 = 160 and y
    // = (0.5 - 0.25) * 480 = 120. Both axes are scaled on their own, so the result spans 640 by
    // 480 whatever the window's proportions.
    constexpr Vec2 Space{640, 480};
    const Vec2 pointer = Input::Pointer(), canvas = Window::CanvasSize();
    return {(pointer.x / canvas.x - 0.5f) * Space.x, (0.5f - pointer.y / canvas.y) * Space.y, 0};
}

// (go, [seconds, ignoresTimeScale,] [from,] to, [ease,] done, [arguments]). The mover has its own clock and easing.
void MoveForScript(Ref<Object> go, Arguments rest) {
    // Arguments are told apart by kind, not by position. With (go, 0.5, true, a, b, 3, f), seconds
    // becomes 0.5, places becomes a and b, the flag and the ease are passed over, and the loop
    // stops with `next` at f.
    std::optional<float> seconds;
    std::vector<Vec3> places;
    size_t next = 0;
    if (!rest.empty() && rest[0].GetKind() == Value::Kind::Number) seconds = rest[0].Number();
    // Starts at 0 even when a number was read above, since a number is no place and is skipped. A
    // place may be a Vec3 or a table with an x; after two of them further ones are ignored.
    for (; next < rest.size() && !rest[next].IsFunction(); ++next)
        if (places.size() < 2 && (rest[next].If<Vec3>() || (rest[next].IsTable() && rest[next]["x"])))
            places.push_back(rest[next].Vector());
    // Checked before anything moves, because places.back() below needs at least one entry.
    if (places.empty()) throw ScriptError("DoTweenMove needs a Vector3 to move to");

    // Stays empty when the loop ran to the end without meeting a function. A value right after the
    // function is bound to it as its arguments.
    Callback done;
    if (next < rest.size())
        done = next + 1 < rest.size() && rest[next + 1] ? Convert::CallingWith<Callback>(rest[next], rest[next + 1])
                                                        : FromValue<Callback>(rest[next]);
    // A single place is the target, and the move then starts from where the object is now.
    Utility::DoTweenMove(go, places.size() == 2 ? places[0] : go->Position(), places.back(), done,
                         seconds.value_or(Utility::SlideSeconds));
}

// Only a string is looked up as a keyboard key; everything else must convert to one of
// GamepadKeys. An unknown name throws, so a misspelt key shows up at the call instead of as a
// listener that never fires.
KeyToHear KeyFrom(const Value& key) {
    if (!key.If<std::string>()) return FromValue<GamepadKeys>(key);
    const std::optional<Key> named = Input::KeyNamed(key.Text());
    if (!named) throw ScriptError("there is no key \"" + key.Text() + "\"");
    return *named;
}

// Turns a skeleton without a figure into a script error before the reference is formed.
Body& BodyOf(const Skeleton& skeleton) {
    if (!skeleton.GetBody()) throw ScriptError("the skeleton shows no figure");
    return *skeleton.GetBody();
}

// (root, row, [yOffset,] yStep, items, fill)
void ShowListForScript(Ref<Object> root, Ref<Object> row, float first, Value second, Value third, Value fourth) {
    // Stands in for yOffset when the script leaves it out. The names first to fourth are neutral
    // because their meaning shifts by one place between the two forms.
    constexpr float UsualOffset = -50;
    using Fill = Handler<Ref<Object>, Value>;
    // The fill function comes last, so a fourth value means that yOffset was given. (root, row,
    // -20, 60, items, fill) uses -20 and 60; (root, row, 60, items, fill) uses -50 and 60.
    if (fourth)
        Utility::ShowList(root, row, first, second.Number(), Convert::Items(third), FromValue<Fill>(fourth));
    else
        Utility::ShowList(root, row, UsualOffset, first, Convert::Items(second), FromValue<Fill>(third));
}

} // namespace

SCRIPT_MORE(Utility) {
    // The second argument selects the overload: nil for none, a string for a path, and otherwise
    // an object. Nil must be tested first, as it would else be converted to an object.
    script.Add("AddChild", [](Ref<Object> parent, Value original) -> Ref<Object> {
        if (original.IsNil()) return Utility::AddChild(parent);
        if (const auto* path = original.If<std::string>()) return Utility::AddChild(parent, *path);
        return Utility::AddChild(parent, FromValue<Ref<Object>>(original));
    });
    // The component is named by a string, since a script has no template argument to give.
    script.Add("AddComponent",
               [](Ref<Object> go, std::string name) { return Ref<Component>(AddComponentByName(*go, name)); });

    // Registered by hand because yOffset may be missing from the middle of the arguments.
    script.Add("ShowList", ShowListForScript);
    // Unlike ShowList this has a single form, so xOffset must be given.
    script.Add("ShowListH", [](Ref<Object> root, Ref<Object> row, float xOffset, float xStep, Value items,
                               Handler<Ref<Object>, Value> fill) {
        Utility::ShowListH(root, row, xOffset, xStep, Convert::Items(items), fill);
    });
    // The fill function may come sixth or seventh; when both are there, the sixth is used.
    script.Add("ShowScrowView", [](Ref<Object> root, Ref<Object> row, int yOffset, int yStep, int count,
                                   ShowOneListCallback fill, ShowOneListCallback fillLua) {
        Utility::ShowScrowView(root, row, yOffset, yStep, count, Either(fill, fillLua));
    });
    script.Add("SetScrollValueChange", [](Ref<Object> root, Handler<Vec2> listener, Handler<Vec2> listenerLua) {
        Utility::SetScrollValueChange(root, Either(listener, listenerLua));
    });
    // Two script names for one function, so a change to ScrollToBottom reaches callers of both.
    script.Alias("ScrollToBottomNormal", "ScrollToBottom");

    script.Add("DoTweenMove", MoveForScript);
    script.Add("KillTween", Utility::KillTween);
    // The flag comes between the time and the places, and becomes a Clock on the way.
    script.Add("DoTweenRotate", [](Ref<Object> go, float seconds, bool isReal, Vec3 from, Vec3 to, Callback done) {
        Utility::DoTweenRotate(go, seconds, ClockFor(isReal), from, to, done);
    });
    script.Add("DoTweenScale", [](Ref<Object> go, float seconds, bool isReal, Vec3 from, Vec3 to, Callback done) {
        Utility::DoTweenScale(go, seconds, ClockFor(isReal), from, to, done);
    });
    // Both calls for skeletons go through BodyOf, so a skeleton that shows no figure yet raises an
    // error in the script.
    script.Add("PlaySpineAnim",
               [](Ref<Skeleton> skeleton, std::string clip, bool loop) { BodyOf(*skeleton).PlayAs(clip, loop); });
    script.Add("AddSpineAnim", [](Ref<Skeleton> skeleton, std::string clip, bool loop, float delaySeconds) {
        BodyOf(*skeleton).Queue(clip, loop, delaySeconds);
    });
    script.Add("GetMousePointToUIPoint", PointerInUnits);

    // The position is taken and ignored; it keeps its place in the list so that `then` is still
    // read from the fourth argument.
    script.Add("ShowSingleWord", [](std::string general, std::string message, Value /*position*/, Callback then) {
        DialoguePanel::Show(general, message, then);
    });
}

SCRIPT_MORE(UIManager) {
    // A string is taken as the view's path, anything else as the view's root object, which the
    // manager has to search for.
    script.Method("DestroyView", [](UIManager& self, Value view) {
        if (const auto* path = view.If<std::string>()) return self.DestroyView(*path);
        self.DestroyViewObject(FromValue<Ref<Object>>(view));
    });
}

SCRIPT_MORE(GamepadKeys) {
    // Each name in KeyNames must be one that Named knows, because its result is dereferenced
    // unchecked.
    for (const char* name : KeyController::KeyNames) script.Constant(name, *KeyController::Named(name));
}

// A key is one of GamepadKeys, or the name of one of the keyboard.
SCRIPT_MORE(KeyController) {
    using Keys = KeyController;
    // The six methods here differ only in the event and in adding or removing. All pass the key
    // through KeyFrom, so a listener is removed with the same spelling that added it.
    script.Method("AddKeyDownListener", [](Keys& self, Ref<Object> go, Value key, Callback listener) {
        self.AddKeyDownListener(go, KeyFrom(key), listener);
    });
    script.Method("AddKeyListener", [](Keys& self, Ref<Object> go, Value key, Callback listener) {
        self.AddKeyListener(go, KeyFrom(key), listener);
    });
    script.Method("AddKeyUpListener", [](Keys& self, Ref<Object> go, Value key, Callback listener) {
        self.AddKeyUpListener(go, KeyFrom(key), listener);
    });
    script.Method("RemoveKeyDownListener",
                  [](Keys& self, Ref<Object> go, Value key) { self.RemoveKeyDownListener(go, KeyFrom(key)); });
    script.Method("RemoveKeyListener",
                  [](Keys& self, Ref<Object> go, Value key) { self.RemoveKeyListener(go, KeyFrom(key)); });
    script.Method("RemoveKeyUpListener",
                  [](Keys& self, Ref<Object> go, Value key) { self.RemoveKeyUpListener(go, KeyFrom(key)); });
}

SCRIPT_MORE(MessageBox) {
    // A third argument, even nil, brings the Cancel button. The words on both buttons may follow, which makes it an
    // offer, whether accepting gives something away, and the name of the general who asks.
    script.Add("Show", [](std::string message, Callback onOK, Arguments more) {
        // The count decides, not the value: Show(text, f) has no Cancel button, while Show(text,
        // f, nil) has one that calls nothing.
        if (more.empty()) return MessageBox::Show(message, onOK);
        const auto onCancel = FromValue<Callback>(more[0]);
        if (more.size() == 1) return MessageBox::Show(message, onOK, onCancel);
        // Captions that were left out become empty strings. In Show(text, f, g, "Yes", "No", true,
        // "Ann"), `more` starts at g, so indices 1 and 2 are the buttons, 3 is the flag and 4 the
        // name; that is why caption skips 3.
        const auto caption = [&](size_t index) { return index < more.size() ? more[index].Text() : ""; };
        const bool givesAway = more.size() > 3 && more[3];
        MessageBox::Offer(message, onOK, onCancel, {caption(1), caption(2), caption(4)}, givesAway);
    });
}

SCRIPT_MORE(ScrollViewPanel) {
    // (title, names, onSelect, onCancel), or (title, names, nil, onSelect).
    using Names = std::vector<std::string>;
    using OnSelect = Handler<std::string>;
    // A nil third argument moves the meaning of the fourth from cancelling to selecting, and the
    // panel is then shown without a cancel callback. That is why `last` stays an unconverted Value
    // until the form is known.
    script.Add("Show", [](std::string title, Names names, OnSelect onSelect, Value last) {
        if (onSelect) return ScrollViewPanel::Show(title, names, onSelect, FromValue<Callback>(last));
        ScrollViewPanel::Show(title, names, FromValue<OnSelect>(last));
    });
    // The same two forms as Show, for a panel that the script already holds.
    script.Method("ShowScrollView",
                  [](ScrollViewPanel& self, std::string title, Names names, OnSelect onSelect, Value last) {
                      if (onSelect) return self.ShowScrollView(title, names, onSelect, FromValue<Callback>(last));
                      self.ShowScrollView(title, names, FromValue<OnSelect>(last));
                  });
    script.Constant("PrefabPath", ScrollViewPanel::PrefabPath);
}
