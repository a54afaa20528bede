#pragma once
#include "core/StateManager.h"

// The turn between two years, at the player's capital.
class InternalAffairsState : public IState {
public:
    std::string Name() const override { return "InternalAffairsState"; }
    void Prepare() override;
    void OnEnter() override;
    void Update() override;
    void OnExit() override;

private:
    int m_quietSteps = 0; // since something last asked for the player's attention
};
