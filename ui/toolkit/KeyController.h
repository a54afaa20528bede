#pragma once
#include "core/Singleton.h"
#include "engine/Describe.h"
#include "engine/Handler.h"
#include "engine/Object.h"
#include "engine/input/Input.h"

#include <array>
#include <variant>

// What a key stands for, whatever device it is on.
enum class GamepadKeys { None, A, B, X, Y, C, Z, Coin, Back, Left, Right, Up, Down, Start };
enum class KeyState { None, Down, Pressed, Up };

// Either what a key stands for, or one key of the keyboard.
using KeyToHear = std::variant<GamepadKeys, Key>;

// Who gets a key or a button of the gamepad. In this order: the text field that is typed in; who listens for it, the
// latest first; else the ring (FocusRing.h), or the back key of InputManager.
// Listeners hear while their object is shown and no view covers the whole screen above it. They go with it.
class KeyController : public Singleton<KeyController> {
public:
    using StickListener = Handler<float, float>;
    using KeyMap = std::vector<std::pair<Key, GamepadKeys>>; // of several that stand for the same, the first is shown

    static constexpr std::array KeyNames{"None", "A",    "B",    "X",     "Y",  "C",    "Z",
                                         "Coin", "Back", "Left", "Right", "Up", "Down", "Start"};
    static std::optional<GamepadKeys> Named(std::string_view name);
    static const KeyMap KeyCode2Gamepad;            // on a gamepad
    static const KeyMap KeyCode2Gamepad_STANDALONE; // on the keyboard

    // For InputManager, each step.
    void Update();

    // A second one for the same object, state and key replaces the first. Held directions go down again and again.
    void AddKeyDownListener(Ref<Object> go, KeyToHear key, Callback listener);
    void AddKeyListener(Ref<Object> go, KeyToHear key, Callback listener); // in each step while it is held
    void AddKeyUpListener(Ref<Object> go, KeyToHear key, Callback listener);
    void RemoveKeyDownListener(Ref<Object> go, KeyToHear key);
    void RemoveKeyListener(Ref<Object> go, KeyToHear key);
    void RemoveKeyUpListener(Ref<Object> go, KeyToHear key);

    // Hears of the stick, and of the keys for directions, in each step while they are pushed: right and up, -1 to 1.
    // The ring gets none of that meanwhile.
    void AddJoystickListener(Ref<Object> go, StickListener listener);
    void RemoveJoystickListener(Ref<Object> go);

    // In this step. What was typed into a text field does not count.
    bool GetKeyDown(GamepadKeys key) const { return Has(m_listKeyStatesDown, key); }
    bool GetKey(GamepadKeys key) const { return Has(m_listKeyStatesPressed, key); }
    bool GetKeyUp(GamepadKeys key) const { return Has(m_listKeyStatesUp, key); }
    bool AnyKeyDown() const { return !m_listKeyStatesDown.empty(); }
    bool AnyKey() const { return AnyKeyDown() || !m_listKeyStatesPressed.empty(); }
    float GetHorizontal() const { return Axis(GamepadKeys::Left, GamepadKeys::Right, Input::Stick().x); }
    float GetVertical() const { return Axis(GamepadKeys::Down, GamepadKeys::Up, Input::Stick().y); }

    // Last, and not the pointer since.
    bool UsesGamepad() const;
    // The name on the device that the player used last; empty if that has no such key.
    std::string NameOf(KeyToHear key) const;

private:
    using Keys = std::vector<GamepadKeys>;
    struct Listener {
        Ref<Object> go;
        KeyState state;
        KeyToHear key;
        Callback call;
    };
    struct HeldKey {
        Key key;
        GamepadKeys meaning;
        bool shift;
        double repeatsAt; // real seconds; only directions do
    };

    static bool Has(const Keys& keys, GamepadKeys key);
    void Add(Listener added);
    void Remove(Ref<Object> go, KeyState state, KeyToHear key);
    template<class H> bool Hears(Ref<Object> go, const H& listener) const;
    const Listener* Find(KeyState state, KeyToHear key) const; // the one that hears it now
    StickListener FindStickListener() const;
    // False if nobody listens.
    bool Tell(KeyState state, const HeldKey& key) const;

    void TakeStroke(const Stroke& stroke);
    void GoDown(const HeldKey& key);
    void FollowHeldKeys();
    void Act(const HeldKey& key) const;
    float Axis(GamepadKeys low, GamepadKeys high, float stick) const;

    std::vector<Listener> m_listeners; // the latest last
    std::vector<std::pair<Ref<Object>, StickListener>> m_stickListeners;
    Keys m_listKeyStatesDown, m_listKeyStatesPressed, m_listKeyStatesUp;
    std::vector<HeldKey> m_held;
    bool m_usesGamepad = false;
};
DESCRIBE(KeyController, Instance, AddKeyDownListener, AddKeyListener, AddKeyUpListener, RemoveKeyDownListener,
         RemoveKeyListener, RemoveKeyUpListener, AddJoystickListener, RemoveJoystickListener, GetKeyDown, GetKey,
         GetKeyUp, AnyKeyDown, AnyKey, GetHorizontal, GetVertical)
