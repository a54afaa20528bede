/*
 * Keeps states by name and moves between them. ChangeState makes all its checks before it touches
 * anything, then swaps the pointers and calls OnExit and OnEnter. A refused change therefore
 * leaves both states as they were.
 */
#include "core/StateManager.h"

#include "engine/Log.h"
#include "engine/Untrusted.h"

#include <utility>

void StateManager::AddState(std::shared_ptr<IState> state) {
    if (!state) return;
    // Read first, because the pointer is moved from in the next statement.
    const std::string name = state->Name();
    if (!m_listState.try_emplace(name, std::move(state)).second) Log::Debug("Function:AddState, 重复的State." + name);
}

std::shared_ptr<IState> StateManager::GetState(const std::string& name) const {
    auto found = m_listState.find(name);
    return found == m_listState.end() ? nullptr : found->second;
}

void StateManager::Prepare(const std::string& name) const {
    if (auto state = GetState(name)) state->Prepare();
}

// Hooks are called through a copy of the pointer: they may replace or remove their own state.
void StateManager::ChangeState(const std::string& name) {
    auto target = GetState(name);
    if (!target) return Log::Error("Function:ChangeState, no this state! " + name);
    if (CurrentState && CurrentState->IsWayOut() && Untrusted::IsRunning())
        return Log::Error("Function:ChangeState, only the player leaves " + CurrentName());
    if (const std::string obstacle = target->Obstacle(); !obstacle.empty())
        return Log::Error("Function:ChangeState, " + name + ": " + obstacle);
    if (auto current = CurrentState; current && !current->IfCanChangeToState(*target)) return;
    // Swapped before the hooks run, so OnExit already sees the new state as current.
    OldState = std::exchange(CurrentState, target);
    if (auto old = OldState) old->OnExit();
    // OnExit may have changed the state again. For a way out that diversion is undone: the other
    // state is left and the target put back.
    if (auto other = CurrentState; target->IsWayOut() && other != target) {
        if (other) other->OnExit();
        CurrentState = target;
    }
    if (auto current = CurrentState) current->OnEnter();
}

void StateManager::Update() {
    if (auto current = CurrentState) current->Update();
}

void StateManager::UnInitialize() {
    if (auto current = CurrentState) current->OnExit();
}
