/*
 * The campaign's state on the map: the base class calls Open and Close, and Update carries the
 * months on.
 */
#pragma once
#include "campaign/year/CampaignState.h"

// The twelve months of a year.
class WorldMapState : public CampaignState {
public:
    std::string Name() const override { return "WorldMapState"; }
    void Prepare() override;
    void Update() override;

private:
    void Open(Interlude::Kind ended) override;
    void Close(bool isItsWorld) override;
    void PrepareCapital();

    // Open clears it, so each attended entry can prepare the capital once.
    bool m_isCapitalPrepared = false;
};
