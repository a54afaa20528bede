#pragma once
#include "core/StateManager.h"

// The bracket, before and after each of the player's matches.
class TournamentState : public IState {
public:
    std::string Name() const override { return "TournamentState"; }
    void Prepare() override;
    void OnEnter() override;
    void OnExit() override;
};
