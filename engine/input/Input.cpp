/*
 * Turns SDL's events into what the game sees of mouse, keys, gamepad, fingers and typing in each
 * step. Feed only queues an event; BeginStep clears what lasts one step, then takes events from
 * the queue until one has to wait for the next step. The Take functions change g_input, which the
 * getters read. The other Feed functions build SDL events and send them through the same queue, so
 * fed input goes the same way as real input.
 */
#include "engine/input/Input.h"

#include "engine/Log.h"
#include "engine/Strings.h"
#include "engine/draw/Sheet.h"
#include "engine/draw/Window.h"

#include <SDL.h>

#include <algorithm>
#include <array>

// Key values are cast to and from SDL's codes, so the two must agree.
static_assert(int(Key::Home) == SDLK_HOME && int(Key::End) == SDLK_END && int(Key::Right) == SDLK_RIGHT &&
              int(Key::Left) == SDLK_LEFT && int(Key::Down) == SDLK_DOWN && int(Key::Up) == SDLK_UP &&
              int(Key::PageUp) == SDLK_PAGEUP && int(Key::PageDown) == SDLK_PAGEDOWN);
static_assert(int(Key::PadStart) - int(Key::PadA) == SDL_CONTROLLER_BUTTON_START &&
              int(Key::PadRight) - int(Key::PadA) == SDL_CONTROLLER_BUTTON_DPAD_RIGHT);

namespace {

struct Waiting {
    SDL_Event event;
    std::string composing; // SDL hands a long composition over on the heap
};

struct KeyPress {
    Key key;
    Press press;
};

struct State {
    std::vector<Waiting> waiting;
    std::array<Press, 3> buttons;
    std::vector<KeyPress> keys;
    std::vector<Touch> touches;
    std::vector<Stroke> strokes;
    std::string composing;
    Vec2 pointer, pressedAt, wheel, stick;
    // In window points; fed buttons happen here.
    SDL_Point lastFed{};
    Vec2 hand;                    // where the mouse itself is, in window points
    std::optional<Vec2> hiddenAt; // where it was when its pointer was hidden
    std::optional<Rect> caret;
    bool inWindow = false, quit = false;
    int stepsToRelease = 0;
} g_input;

constexpr int LongestShortcut = 15;                   // steps that Ctrl or Shift is held for one
constexpr float StickThreshold = 0.3f, HandSlack = 3; // a table that shakes is no hand

constexpr std::array<Uint8, 3> SdlButtons{SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT, SDL_BUTTON_MIDDLE};

void Change(Press& press, bool down) {
    // A repeated key-down changes nothing here, so wentDown marks only the first. Both marks can
    // be set in one step.
    if (press.held == down) return;
    press.held = down;
    (down ? press.wentDown : press.wentUp) = true;
}

void MovePointer(int x, int y) {
    g_input.pointer = Window::ToCanvas({float(x), float(y)});
    g_input.inWindow = true;
}

// What was fed belongs to no window.
void TakeMotion(const SDL_MouseMotionEvent& event) {
    MovePointer(event.x, event.y);
    if (event.windowID == 0) return;
    g_input.hand = {float(event.x), float(event.y)};
    // Measured from the place of hiding, not from the last event, so a slow hand gets the pointer
    // back too.
    if (!g_input.hiddenAt || (g_input.hand - *g_input.hiddenAt).Length() <= HandSlack) return;
    g_input.hiddenAt.reset();
    SDL_ShowCursor(SDL_ENABLE);
}

void TakeButton(const SDL_MouseButtonEvent& event) {
    const size_t index = std::ranges::find(SdlButtons, event.button) - SdlButtons.begin();
    if (index == SdlButtons.size()) return;
    const bool down = event.type == SDL_MOUSEBUTTONDOWN;
    MovePointer(event.x, event.y);
    Change(g_input.buttons[index], down);
    if (down && event.button == SDL_BUTTON_LEFT) g_input.pressedAt = g_input.pointer;
    if (!down && event.which == SDL_TOUCH_MOUSEID) g_input.inWindow = false; // a lifted finger hovers nowhere
}

void TakeWheel(const SDL_MouseWheelEvent& event) {
    const Vec2 precise{event.preciseX, event.preciseY};
    // Some events carry only whole notches; several in a step add up.
    g_input.wheel = g_input.wheel + (precise == Vec2{} ? Vec2{float(event.x), float(event.y)} : precise);
}

void ChangeKey(const Stroke& stroke, bool down) {
    // The press changes only at the first key-down, but a stroke is added for each, so a held key
    // repeats in Strokes.
    auto known = std::ranges::find(g_input.keys, stroke.key, &KeyPress::key);
    Change((known == g_input.keys.end() ? g_input.keys.emplace_back(KeyPress{stroke.key}) : *known).press, down);
    if (down) g_input.strokes.push_back(stroke);
}

Key KeyOf(const SDL_KeyboardEvent& event) {
    const SDL_Keycode key = event.keysym.sym;
    const bool isPadDigit = key >= SDLK_KP_1 && key <= SDLK_KP_0 && event.keysym.mod & KMOD_NUM;
    // SDL puts keypad 1 to 9 before 0: for 0 the difference is 9, and (9 + 1) % 10 is 0.
    if (isPadDigit) return Key('0' + (key - SDLK_KP_1 + 1) % 10);
    return key == SDLK_KP_ENTER ? Key::Enter : Key(key);
}

void TakeKey(const SDL_KeyboardEvent& event) {
    const bool down = event.type == SDL_KEYDOWN;
    // Only the key-down is dropped; a key-up still lets go of a key held from before.
    if (down && !g_input.composing.empty()) { // the input method's
        g_input.stepsToRelease = LongestShortcut;
        return;
    }
    const auto with = [&](int modifier) { return (event.keysym.mod & modifier) != 0; };
    ChangeKey({KeyOf(event), {}, with(KMOD_SHIFT), with(KMOD_CTRL), with(KMOD_ALT)}, down);
}

Key KeyOf(const SDL_ControllerButtonEvent& event) {
    return Key(int(Key::PadA) + event.button);
}

// A push beyond the threshold also counts as a key.
void TakeStick(const SDL_ControllerAxisEvent& event) {
    const float value = std::clamp(event.value / 32767.0f, -1.0f, 1.0f);
    const bool isAcross = event.axis == SDL_CONTROLLER_AXIS_LEFTX;
    // SDL counts down as positive on the y axis, while stick.y counts up as positive.
    if (!isAcross && event.axis != SDL_CONTROLLER_AXIS_LEFTY) return;
    (isAcross ? g_input.stick.x : g_input.stick.y) = isAcross ? value : -value;
    // Only a change of state goes on, or each movement of the stick would add a stroke. Both
    // directions are pushed, so a jump from 0.5 to -0.5 on x presses StickLeft and lets go of
    // StickRight.
    const auto push = [](Key key, float way) {
        if (Input::Of(key).held != way > StickThreshold) ChangeKey({key}, way > StickThreshold);
    };
    push(isAcross ? Key::StickLeft : Key::StickUp, -value);
    push(isAcross ? Key::StickRight : Key::StickDown, value);
}

// SDL must not be asked for the type of a device that it does not know.
bool IsTouchPad(SDL_TouchID device) {
    for (int i = 0; i < SDL_GetNumTouchDevices(); ++i)
        if (SDL_GetTouchDevice(i) == device) return SDL_GetTouchDeviceType(device) != SDL_TOUCH_DEVICE_DIRECT;
    return false;
}

void TakeFinger(const SDL_TouchFingerEvent& event) {
    if (IsTouchPad(event.touchId)) return; // that moves the mouse
    auto known = std::ranges::find(g_input.touches, long(event.fingerId), &Touch::finger);
    Touch& touch = known == g_input.touches.end() ? g_input.touches.emplace_back(Touch{event.fingerId}) : *known;
    // With the canvas's middle at 640, 360 the window is 1280×720 points, and an event.x of 0.25
    // becomes 320.
    const Vec2 points = Window::ToWindow(Window::CanvasSize() * 0.5f) * 2; // the canvas lies in the window's middle
    touch.position = Window::ToCanvas({event.x * points.x, event.y * points.y});
    // A motion counts as held too, so a finger whose start was not seen still becomes a touch.
    Change(touch.press, event.type != SDL_FINGERUP);
}

void Take(const Waiting& waiting) {
    const SDL_Event& event = waiting.event;
    switch (event.type) {
    case SDL_MOUSEMOTION: return TakeMotion(event.motion);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: return TakeButton(event.button);
    case SDL_MOUSEWHEEL: return TakeWheel(event.wheel);
    case SDL_KEYDOWN:
    case SDL_KEYUP: return TakeKey(event.key);
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP: return ChangeKey({KeyOf(event.cbutton)}, event.type == SDL_CONTROLLERBUTTONDOWN);
    case SDL_CONTROLLERAXISMOTION: return TakeStick(event.caxis);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: return TakeFinger(event.tfinger);
    case SDL_TEXTINPUT:
        // The text that arrives ends the composition; until then TakeKey withholds key-downs.
        g_input.composing.clear();
        g_input.strokes.push_back({.text = event.text.text});
        return;
    case SDL_TEXTEDITING: g_input.composing = event.edit.text; return;
    case SDL_TEXTEDITING_EXT: g_input.composing = waiting.composing; return;
    case SDL_WINDOWEVENT: g_input.inWindow &= event.window.event != SDL_WINDOWEVENT_LEAVE; return;
    case SDL_QUIT: g_input.quit = true; return;
    }
}

void ForgetLastStep() {
    // Keeps `held` and drops the marks. What is no longer held is erased only now, so its wentUp
    // could be seen for one step.
    const auto age = [](Press& press) { press = {.held = press.held}; };
    for (Press& press : g_input.buttons) age(press);
    for (KeyPress& key : g_input.keys) age(key.press);
    for (Touch& touch : g_input.touches) age(touch.press);
    std::erase_if(g_input.keys, [](const KeyPress& key) { return !key.press.held; });
    std::erase_if(g_input.touches, [](const Touch& touch) { return !touch.press.held; });
    g_input.strokes.clear();
    g_input.wheel = {};
}

// A key that goes down a second time belongs to the next step, or one of two quick Escapes would be lost.
bool RepeatsPress(const SDL_Event& event) {
    // ForgetLastStep has cleared wentUp when a step begins, so the first event in the queue is
    // never held back.
    return (event.type == SDL_KEYDOWN && Input::Of(KeyOf(event.key)).wentUp) ||
           (event.type == SDL_CONTROLLERBUTTONDOWN && Input::Of(KeyOf(event.cbutton)).wentUp);
}

} // namespace

void Input::HidePointer() {
    // A second call must not move the place that TakeMotion measures from.
    if (g_input.hiddenAt) return;
    g_input.hiddenAt = g_input.hand;
    SDL_ShowCursor(SDL_DISABLE);
}

void Input::OpenGamepads() {
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) Log::Warning(std::string("no gamepads: ") + SDL_GetError());
}

void Input::CloseGamepads() {
    if (SDL_WasInit(SDL_INIT_GAMECONTROLLER)) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void Input::Feed(const SDL_Event& event) {
    // One that is pulled out lets go of its buttons first.
    if (event.type == SDL_CONTROLLERDEVICEADDED) SDL_GameControllerOpen(event.cdevice.which);
    if (event.type == SDL_CONTROLLERDEVICEREMOVED)
        SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));

    Waiting& waiting = g_input.waiting.emplace_back(Waiting{event});
    if (event.type != SDL_TEXTEDITING_EXT) return;
    // Copied, since SDL leaves freeing the text to the receiver and Take reads it only in a later
    // step.
    waiting.composing = event.editExt.text;
    SDL_free(event.editExt.text);
}

void Input::BeginStep() {
    ForgetLastStep();
    // An input method may keep the release to itself: for SDL that Ctrl or Shift would stay held.
    if (g_input.stepsToRelease > 0 && --g_input.stepsToRelease == 0) SDL_ResetKeyboard();
    auto next = g_input.waiting.begin();
    // Stops after a mouse button's release, and before a key's second press. Down, up, down, up of
    // a button takes two steps, so that two quick clicks count as two.
    for (bool released = false; next != g_input.waiting.end() && !released && !RepeatsPress(next->event); ++next) {
        Take(*next);
        released = next->event.type == SDL_MOUSEBUTTONUP;
    }
    g_input.waiting.erase(g_input.waiting.begin(), next);
}

void Input::Reset() {
    // Must be done before the state is replaced, which forgets that the pointer is hidden.
    if (g_input.hiddenAt) SDL_ShowCursor(SDL_ENABLE);
    g_input = {};
}

Press Input::Of(MouseButton button) {
    return g_input.buttons[size_t(button)];
}

Press Input::Of(Key key) {
    const auto known = std::ranges::find(g_input.keys, key, &KeyPress::key);
    return known == g_input.keys.end() ? Press{} : known->press;
}

Vec2 Input::Pointer() {
    return g_input.pointer;
}

Vec2 Input::PressedAt() {
    return g_input.pressedAt;
}

bool Input::PointerIsInWindow() {
    return g_input.inWindow;
}

Vec2 Input::Wheel() {
    return g_input.wheel;
}

const std::vector<Touch>& Input::Touches() {
    return g_input.touches;
}

Vec2 Input::Stick() {
    // The length counts, not each axis: 0.25 on both gives 0.35 and passes, though neither is
    // enough to count as a key.
    return g_input.stick.Length() > StickThreshold ? g_input.stick : Vec2{};
}

const std::vector<Stroke>& Input::Strokes() {
    return g_input.strokes;
}

const std::string& Input::Composing() {
    return g_input.composing;
}

bool Input::AnyWentDown() {
    return std::ranges::any_of(g_input.buttons, &Press::wentDown) ||
           std::ranges::any_of(g_input.keys, [](const KeyPress& key) { return key.press.wentDown; });
}

bool Input::WantsToQuit() {
    return g_input.quit;
}

void Input::BeginTyping(Rect caret) {
    // May be called in each step: nothing happens while the caret stays, and SDL's text input is
    // started only for the first one.
    if (g_input.caret == caret) return;
    if (!g_input.caret) {
        // Asks for SDL_TEXTEDITING_EXT events when a composition is long; set before typing
        // starts.
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
        SDL_StartTextInput();
    }
    g_input.caret = caret;
    const Vec2 corner = Window::ToWindow({caret.x, caret.y});
    const Vec2 size = Window::ToWindow({caret.x + caret.width, caret.y + caret.height}) - corner;
    const PixelBox box = PixelBox::Inside({corner.x, corner.y, size.x, size.y}); // a script may have put it anywhere
    const SDL_Rect rect{box.left, box.top, box.Width(), box.Height()};
    SDL_SetTextInputRect(&rect);
}

void Input::EndTyping() {
    g_input.caret.reset();
    // Left behind, it would make TakeKey swallow each key-down.
    g_input.composing.clear();
    if (SDL_IsTextInputActive()) SDL_StopTextInput();
}

std::optional<Rect> Input::TypingAt() {
    return g_input.caret;
}

std::string Input::Clipboard() {
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Input::SetClipboard(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

std::optional<Key> Input::KeyNamed(std::string_view name) {
    // SDL's own name for this key is Return. Keyboard names go first, so "a" is the key and not
    // the gamepad's button.
    const SDL_Keycode code =
        SameIgnoringCase(name, "Enter") ? SDLK_RETURN : SDL_GetKeyFromName(std::string(name).c_str());
    if (code != SDLK_UNKNOWN) return Key(code);
    const int button = SDL_GameControllerGetButtonFromString(std::string(name).c_str());
    return button == SDL_CONTROLLER_BUTTON_INVALID ? std::nullopt : std::optional(Key(int(Key::PadA) + button));
}

std::string Input::NameOf(Key key) {
    constexpr std::array Buttons{"A", "B", "X", "Y", "选", "", "始", "L3", "R3", "L", "R", "↑", "↓", "←", "→"};
    if (!IsOnGamepad(key)) return SDL_GetKeyName(SDL_Keycode(key));
    // The labels stand in the order of SDL's button numbers; gamepad keys beyond them get an empty
    // name.
    const size_t button = size_t(key) - size_t(Key::PadA);
    return button < Buttons.size() ? Buttons[button] : "";
}

void Input::FeedPointer(Vec2 position) {
    const Vec2 point = Window::ToWindow(position);
    g_input.lastFed = {int(std::lround(point.x)), int(std::lround(point.y))};
    // The window stays 0, by which TakeMotion knows that no hand moved the mouse, so a hidden
    // pointer stays hidden.
    Feed({.motion = {.type = SDL_MOUSEMOTION, .x = g_input.lastFed.x, .y = g_input.lastFed.y}});
}

void Input::FeedLeave() {
    Feed({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_LEAVE}});
}

void Input::FeedButton(MouseButton button, bool down) {
    // TakeButton moves the pointer to the event's place, so that must be the last one fed.
    Feed({.button = {.type = down ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP,
                     .button = SdlButtons[size_t(button)],
                     .x = g_input.lastFed.x,
                     .y = g_input.lastFed.y}});
}

void Input::FeedWheel(float notches) {
    // preciseY alone is enough, as TakeWheel prefers it, and it allows parts of a notch.
    Feed({.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = notches}});
}

void Input::FeedKey(const Stroke& stroke, bool down) {
    // TakeKey tests for the key of either side, so the left ones will do.
    const Uint16 modifiers = stroke.shift * KMOD_LSHIFT | stroke.control * KMOD_LCTRL | stroke.alt * KMOD_LALT;
    Feed({.key = {.type = down ? SDL_KEYDOWN : SDL_KEYUP, .keysym = {.sym = int(stroke.key), .mod = modifiers}}});
}

void Input::FeedText(std::string_view text) {
    for (char32_t character : ToCharacters(text)) {
        SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
        // Each character gets an event of its own, as the field has a fixed size; its last byte
        // stays 0 and ends the text.
        ToUtf8({&character, 1}).copy(event.text.text, sizeof event.text.text - 1);
        Feed(event);
    }
}
