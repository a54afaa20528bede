#pragma once
#include "campaign/year/CampaignState.h"

// The turn between two years, at the player's capital.
class InternalAffairsState : public CampaignState {
public:
    std::string Name() const override { return "InternalAffairsState"; }
    void Prepare() override;
    void Update() override;

private:
    void Open(Interlude::Kind ended) override;
    void Close(bool isItsWorld) override;

    int m_quietSteps = 0; // since something last asked for the player's attention
};
