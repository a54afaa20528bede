#pragma once
#include "core/WorkWithProgress.h"
#include "core/pack/Pack.h"
#include "world/Pointers.h"

// The keys of a pack by their folder, both in the order of its index.
OrderedMap<std::string, Names> KeysByFolder(const Pack& pack);

// What the workshop's buttons call it: "武将 · 前300年 七雄并立". Empty for one that they do not name.
std::string TitleOfEntry(const std::string& key);

// Writes every table of a MOD, its own or else the built-in one, as a plain file below the folder:
// "CONFIG/DM02/MAGIC.xml". A file there that would change, perhaps by the modder's own hand, moves to `formerFolder`
// instead. For a worker. Throws at the first that is damaged or cannot be written.
void ExportConfig(const Pack& own, const Pack& builtIn, const std::string& folder, const std::string& formerFolder,
                  const ReportProgress& report);
