/*
 * Changes the game to the state in m_state when clicked, unless that state is already current.
 */
#include "ui/toolkit/StateButton.h"

#include "core/GameStatesManager.h"

COMPONENT(StateButton)

void StateButton::Created() {
    BindClick(Owner(), &StateButton::OnClick);
}

void StateButton::OnClick() {
    auto& states = GameStatesManager::Instance();
    if (states.CurrentName() != m_state) states.ChangeState(m_state);
}
