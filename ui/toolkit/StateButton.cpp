#include "ui/toolkit/StateButton.h"

#include "core/GameStatesManager.h"
#include "ui/toolkit/Lists.h"

COMPONENT(StateButton)

void StateButton::Created() {
    Utility::SetButtonEnable(Owner(), GameStatesManager::Instance().ContainsState(m_state));
    BindClick(Owner(), &StateButton::OnClick);
}

void StateButton::OnClick() {
    auto& states = GameStatesManager::Instance();
    if (states.CurrentName() != m_state) states.ChangeState(m_state);
}
