#pragma once
#include "engine/Handler.h"
#include "engine/Job.h"

// The default MOD: a copy of the built-in pack among the player's MODs, which the player may edit.
namespace BuiltInMod {

// Opens the built-in pack. When that is missing or damaged the copy takes its place, and the answer is what the player
// should read about it; else it is empty. Throws when there is no sound copy either.
std::string OpenResources();

// From the built-in version file.
std::string Name();

// When the copy is missing, has a lower version than the version file asks for, or was made from other built-in
// content than this program has. The player's own edits are no reason, nor is a backup that he has restored.
// Reads a few bytes.
bool NeedsUnpacking();

// Whether a MOD's pack is still as the game itself has put it there.
bool IsAsUnpacked(const std::string& mod);

// Copies it, whole or not at all, in a worker. A pack that the player has changed, or that is damaged, first goes into
// the MOD's backup folder, and `keptAs` tells where. Throws when it fails.
Job Unpack(Handler<float> onProgress, std::string& keptAs);

} // namespace BuiltInMod
