#pragma once
#include "campaign/rules/Deeds.h"
#include "campaign/rules/Downfall.h"
#include "world/World.h"

// What the rules leave for the map to tell and to do, once they have run to their end and the map is shown.
struct MapNews {
    static MapNews& Instance() { return World::Current().Part<MapNews>(); }

    std::vector<Deed> Deeds; // shown before anything is said

    // Lines of the player's king, who tells them together and in this order.
    std::string Report; // how a skipped war went
    std::string Spoils; // of a siege
    Names Others;       // successions, and what scripts add

    bool IsShowDialog = false; // for scripts: there were spoils of a siege

    CampaignEnd End = CampaignEnd::NotYet; // it is, once its last events have been told
};
