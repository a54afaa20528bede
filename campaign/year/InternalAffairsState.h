#pragma once
#include "core/StateManager.h"

// The turn between two years, at the player's capital.
class InternalAffairsState : public IState {
public:
    std::string Name() const override { return "InternalAffairsState"; }
    void Prepare() override;
    void OnEnter() override;
    void OnExit() override;
};
