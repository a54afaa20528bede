#pragma once
#include "campaign/rules/Deeds.h"
#include "campaign/rules/Downfall.h"
#include "campaign/rules/WarReport.h"
#include "world/World.h"

#include <optional>

// What the rules leave for the map to tell and to do, once they have run to their end and the map is shown. A save
// keeps the lists, for whoever closes the window on a war's report has heard nothing of what follows it.
struct MapNews {
    static MapNews& Instance() { return World::Current().Part<MapNews>(); }

    std::optional<WarReport> Report; // of a war that was not fought to its end; told first
    std::vector<Deed> Deeds;         // shown while the map runs on

    // Lines of the player's king, who tells them together and in this order.
    std::string Spoils; // of a war
    Names Successions;

    Names PlacesTaken; // by whomever: the player is asked whether his men on the way there go on

    Names Passing; // what the scripts tell while the map runs on

    bool IsShowDialog = false; // for scripts: there were spoils of a siege

    CampaignEnd End = CampaignEnd::NotYet; // it is, once its last events have been told
};
