#pragma once
#include "core/StateManager.h"

// The screen of a field battle, between the two generals whom WarControl names.
class WarState : public IState {
public:
    std::string Name() const override { return "WarState"; }
    void Prepare() override;
    std::string Obstacle() const override;
    void OnEnter() override;
    void OnExit() override;
    void Update() override;

private:
    long m_preparedInStep = 0;
};
