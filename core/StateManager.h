#pragma once
#include "engine/Describe.h"

#include <map>
#include <memory>
#include <string>

class IState {
public:
    virtual ~IState() = default;
    // The key in its machine: the name of its class.
    virtual std::string Name() const = 0;
    // It will be entered soon: time to decode its pictures.
    virtual void Prepare() {}
    // What must be done before it can be entered; empty when nothing must.
    virtual std::string Obstacle() const { return ""; }
    virtual void OnEnter() {}
    virtual void OnExit() {}
    virtual void Update() {}
    // Out of the MOD: no script's state refuses or diverts the change to it, and no script leads back.
    virtual bool IsWayOut() const { return false; }
    // Asked of the current state; false refuses the change.
    virtual bool IfCanChangeToState(const IState&) { return true; }
};
DESCRIBE(IState, OnEnter, OnExit, Update, IfCanChangeToState)
COMPUTED(IState, Name)

// States by name. The screens of the game are one such machine; scripts may make others.
class StateManager {
public:
    virtual ~StateManager() = default;

    // Writing these calls no hook.
    std::shared_ptr<IState> CurrentState, OldState;

    // A name that is taken keeps its first state.
    void AddState(std::shared_ptr<IState> state);
    bool ContainsState(const std::string& name) const { return m_listState.contains(name); }
    void RemoveState(const std::string& name) { m_listState.erase(name); }
    std::shared_ptr<IState> GetState(const std::string& name) const;
    std::string CurrentName() const { return CurrentState ? CurrentState->Name() : ""; }

    void Prepare(const std::string& name) const;
    // A change that a hook asks for runs at once, inside this one.
    void ChangeState(const std::string& name);
    void Update();
    // Lets the current state clean up; it stays current.
    void UnInitialize();

private:
    std::map<std::string, std::shared_ptr<IState>> m_listState;
};
DESCRIBE(StateManager, CurrentState, OldState, AddState, ContainsState, RemoveState, GetState, ChangeState, Update,
         UnInitialize)
