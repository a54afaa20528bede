#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "engine/Object.h"

#include <map>
#include <tuple>

// The ground for playing with a gamepad: who listens to which key, and which group of objects would hear it. It keeps
// these registrations and delivers nothing; the game is played with the pointer and the back key (InputManager).

enum class GamepadKeys { None, A, B, X, Y, C, Z, Coin, Back, Left, Right, Up, Down, Start };
enum class KeyState { None, Down, Pressed, Up };

class KeyGroup : public Component {
public:
    Ref<Object> m_defaultFocus;
};

class KeyController : public Singleton<KeyController> {
public:
    using StickListener = Handler<float, float>;

    // A second one for the same object, state and key replaces the first. Listeners go with their object.
    void AddKeyListener(Ref<Object> go, KeyState state, GamepadKeys key, Callback listener);
    void RemoveKeyListener(Ref<Object> go, KeyState state, GamepadKeys key);
    Callback KeyListener(Ref<Object> go, KeyState state, GamepadKeys key) const;
    void AddJoystickListener(Ref<Object> go, StickListener listener);
    void RemoveJoystickListener(Ref<Object> go) { m_stickListeners.erase(go.Id()); }

    // The group that was active comes back when this one is removed, unless it is hidden by then.
    void SetActiveGroup(Ref<KeyGroup> group);
    Ref<KeyGroup> GetActiveGroup() const { return m_currentActiveGroup; }
    void RemoveGroup(Ref<KeyGroup> group);
    void ClearGroups();

    void AddObjectToGroup(Ref<KeyGroup> group, Ref<Object> go);
    void RemoveObjectFromGroup(Ref<KeyGroup> group, Ref<Object> go);
    // The members of the active group.
    std::vector<Ref<Object>> GetActiveObject() const;

private:
    std::map<std::tuple<LifeId, KeyState, GamepadKeys>, Callback> m_keyListeners;
    std::map<LifeId, StickListener> m_stickListeners;
    Ref<KeyGroup> m_currentActiveGroup;
    std::vector<Ref<KeyGroup>> m_listGroupBackup; // the most recent last
    std::map<LifeId, std::vector<Ref<Object>>> m_members;
};
