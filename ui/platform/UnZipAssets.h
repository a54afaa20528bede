#pragma once
#include "core/WorkWithProgress.h"

namespace UnZipAssets {

// Unpacks a MOD's zip archive into its folder; files at its top with "split" in their extension become its pack.
// Nothing in the folder changes until all has been read and the pack, if there is one, has proved sound. Throws for
// an archive that is damaged, too large, or has a name that leaves the folder. Saved games, backups and
// the wallet that are there already stay. Meant for a worker.
void UnZip(const std::string& zipPath, const std::string& outDir, const ReportProgress& progress = {});

} // namespace UnZipAssets
