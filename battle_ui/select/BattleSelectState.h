#pragma once
#include "core/StateManager.h"

// Before, between and after the battles of a war.
class BattleSelectState : public IState {
public:
    std::string Name() const override { return "BattleSelectState"; }
    void Prepare() override;
    void OnEnter() override;
    void OnExit() override;
};
