#pragma once
#include "engine/Files.h"

namespace FormerCampaigns {

// Writes an automatic save. What lies at that path is put aside first, into one of the slots of a small ring, unless
// the new one goes on from it: `former` is the RecordFile::AutomaticSave from which it does, empty for a new campaign.
// So whoever begins another campaign, or plays on from an older save, finds what he has left. For a worker.
void Save(const std::string& path, const Bytes& save, const std::string& former, const std::vector<std::string>& ring);

} // namespace FormerCampaigns
