#pragma once
#include "engine/Geometry.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

union SDL_Event;

enum class MouseButton { Left, Right, Middle };

// SDL's key codes, and from PadA on the buttons of a gamepad; those without a name here can be cast.
enum class Key {
    None = 0,
    Backspace = '\b',
    Tab = '\t',
    Enter = '\r', // the key pad's too
    Escape = 27,
    Space = ' ',
    A = 'a',
    C = 'c',
    V = 'v',
    X = 'x',
    Delete = 127,
    Home = 0x4000004A,
    End = 0x4000004D,
    Right = 0x4000004F,
    Left,
    Down,
    Up,
    PageUp = 0x4000004B,
    PageDown = 0x4000004E,

    PadA = 0x20000000, // in the order of SDL's buttons
    PadB,
    PadX,
    PadY,
    PadSelect,
    PadStart = PadA + 6,
    PadLeftShoulder = PadA + 9,
    PadRightShoulder,
    PadUp,
    PadDown,
    PadLeft,
    PadRight,
    StickUp = PadA + 64, // the left stick, pushed that way
    StickDown,
    StickLeft,
    StickRight,
};

constexpr bool IsOnGamepad(Key key) {
    return key >= Key::PadA && key <= Key::StickRight;
}

// A press and its release may fall into one step: then both flags are set, and `held` is not.
struct Press {
    bool wentDown = false, held = false, wentUp = false;
};

struct Touch {
    long finger = 0;
    Vec2 position;
    Press press;
};

// A key that went down or repeats, or else a piece of typed text.
struct Stroke {
    Key key = Key::None;
    std::string text;
    bool shift = false, control = false, alt = false;
};

// What the player did since the last step. Places are canvas units from the upper left corner.
// The first finger also acts as the left button.
namespace Input {

// Looks for gamepads, now and whenever one is plugged in. For Feed, which gets their events too.
void OpenGamepads();
void CloseGamepads();

// Every event of the window goes here; it counts from the next step on.
void Feed(const SDL_Event& event);
// For the frame, before anything reads the input. What follows a button's release waits for the next step, so that
// two quick taps stay two, each at its own place.
void BeginStep();
// Forgets all that is held or waiting.
void Reset();

Press Of(MouseButton button);
Press Of(Key key);
Vec2 Pointer();
Vec2 PressedAt(); // where the left button last went down
bool PointerIsInWindow();
void HidePointer(); // the desktop's picture of it, until the player moves the mouse
Vec2 Wheel();       // notches; y is positive away from the player, x to the right
const std::vector<Touch>& Touches();
// The gamepad's left stick, x to the right and y upwards, -1 to 1; 0 while it is hardly touched.
Vec2 Stick();

const std::vector<Stroke>& Strokes(); // in the order typed
const std::string& Composing();       // what an input method has not handed over yet
bool AnyWentDown();                   // a key or a button
bool WantsToQuit();

// Between these two, keys also give text and an input method may compose; it shows its candidates at the caret.
void BeginTyping(Rect caret); // again when the caret has moved
void EndTyping();
std::optional<Rect> TypingAt();
std::string Clipboard();
void SetClipboard(const std::string& text);

// By SDL's names: "Escape", "Return", "Left", "A".
std::optional<Key> KeyNamed(std::string_view name);
// Short, for the screen; that of a gamepad's button is a letter or two.
std::string NameOf(Key key);

// Make the events that a player's hand would, and feed them.
void FeedPointer(Vec2 position);
void FeedLeave();                               // it hovers nowhere until it moves
void FeedButton(MouseButton button, bool down); // where the pointer was last fed
void FeedWheel(float notches);
void FeedKey(const Stroke& stroke, bool down);
void FeedText(std::string_view text);

} // namespace Input
