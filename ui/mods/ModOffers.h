#pragma once
#include "engine/Job.h"

#include <optional>
#include <string>
#include <vector>

// A MOD that the server offers: four lines, in this order.
struct PakInfo {
    std::string Name;
    int Version = 0;
    std::string Url; // of a zip archive of its folder
    int Size = 0;    // megabytes

    // Lines may be missing at the end. None when the name is not that of one folder, or a number's line holds none.
    static std::optional<PakInfo> Parse(std::string_view text);
};

// A row of the MOD list; without an offer only its name is filled.
struct PakItemInfo : PakInfo {
    bool IsExist = false, IsUpdate = false;

    std::string Label() const;
};

namespace Mods {

// The installed ones, and the one in use even when it has lost its pack.
std::vector<PakItemInfo> LocalItems();
// Marks the updates that the server has, and appends its other MODs. `answered` tells whether there is a server.
Job AddOffers(std::vector<PakItemInfo>& items, bool& answered);
// Asks the player, downloads and unpacks; that goes on whatever screens come and go.
void Install(const PakInfo& offer);

} // namespace Mods
