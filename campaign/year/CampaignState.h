#pragma once
#include "core/StateManager.h"
#include "world/Interlude.h"

// The capital and the map, in which the campaign goes on. Whoever enters one need not say where he comes from: what has
// interrupted the campaign ends here, and a world that has taken the place of another is not mistaken for it.
class CampaignState : public IState {
public:
    void OnEnter() final;
    void OnExit() final;

protected:
    virtual void Open(Interlude::Kind ended) = 0;
    // `isItsWorld`: no other game has been loaded or begun since the screen was entered.
    virtual void Close(bool isItsWorld) = 0;
};
