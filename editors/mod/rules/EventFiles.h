#pragma once
#include "core/OrderedMap.h"
#include "world/events/HistoricalEventsDefine.h"

// The events of the open MOD's eras. Changes are staged; the caller saves the pack.
namespace ModEditorHelper {

std::string EventsFile(int era);
// The MOD's file cannot be read, and a save would overwrite what wants mending.
bool AreEventsDamaged(int era);
// The events of the current world become those of that era. Former ones that are not among them are kept.
void StageSystemHistoryEvents(int era);
// What can be brought back: the game's own of one of its eras, and those of the MOD's era that were kept, as they were.
std::vector<EventPtr> FormerEvents(int builtInEra, int era);
// Gives records of that table, "City", their new names, by the old ones. A deleted one's is empty: it stays named.
void RenameInEvents(int era, const std::string& table, const OrderedMap<std::string, std::string>& names);

} // namespace ModEditorHelper
