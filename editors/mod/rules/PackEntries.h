#pragma once
#include "core/WorkWithProgress.h"
#include "core/pack/Pack.h"
#include "world/Pointers.h"

// The keys of a pack by their folder, both in the order of its index.
OrderedMap<std::string, Names> KeysByFolder(const Pack& pack);

// Writes every table of the pack as a plain file below the folder: "CONFIG/DM02/MAGIC.xml". For a worker. Throws at the
// first that is damaged or cannot be written.
void ExportConfig(const Pack& pack, const std::string& folder, const ReportProgress& report);
