#pragma once
#include "engine/Job.h"

#include <string>

// What the MOD editors share.
namespace ModEditorHelper {

// Writes the open pack into a MOD's folder behind the progress view. When that fails the player is told, the old file
// stands, and the changes wait for the next try.
Job SaveToPak(std::string outDir, bool& saved);

// Before the first edit of a version: copies the pack of the MOD in use to "原始资源备份 V<version>" in its backup
// folder, unless that is there, and tells the player. The backup before an update is made by BuiltInMod::Unpack.
Job AutoBackup(int version);

} // namespace ModEditorHelper
