#pragma once
#include "campaign/rules/Downfall.h"
#include "world/World.h"

// What the rules leave for the map to tell and to do, once they have run to their end and the map is shown.
struct MapNews {
    static MapNews& Instance() { return World::Current().Part<MapNews>(); }

    Names Successions;           // lines of the player's king
    std::string Spoils;          // the same; also how a skipped war went
    bool IsShowDialog = false;   // for scripts: there were spoils of a siege
    bool HasForceFallen = false; // the campaign may be over

    CampaignEnd End = CampaignEnd::NotYet; // it is, once its last events have been told
};
