#pragma once
#include "core/StateManager.h"

// The twelve months of a year.
class WorldMapState : public IState {
public:
    std::string Name() const override { return "WorldMapState"; }
    void Prepare() override;
    void OnEnter() override;
    void Update() override;
    void OnExit() override;
};
