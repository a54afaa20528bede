#pragma once
#include "core/WorkWithProgress.h"

// A folder tree in one file, each of its files in a container of its own. Failures throw. Safe to call from workers.
//
//   int32 count | count x (int32 id, start, size, string path with a leading "/") | the containers
namespace UPKFolder {

// Leaves ".meta" files out.
void PackFolder(const std::string& folder, const std::string& archivePath, const ReportProgress& progress = {});
// Replaces files of the same names. An archive with a damaged list, or with a path that leaves the folder, writes
// nothing.
void UnPackFolder(const std::string& archivePath, const std::string& folder, const ReportProgress& progress = {});

} // namespace UPKFolder
