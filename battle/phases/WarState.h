#pragma once
#include "battle/rules/Side.h"
#include "core/StateManager.h"
#include "engine/figure/Body.h"

#include <optional>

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
    void DressGenerals();

    long m_preparedInStep = 0;
    PerSide<std::optional<Body>> m_dressed; // until the battle has them
};
