#pragma once
#include "world/Pointers.h"

struct DataMagic;

// What a general takes into battle. Entries are keys of the kind's table.
namespace Loadout {

enum class Kind { Force, Battle, Magic, Buff };

struct Entry {
    std::string name, icon, description;
};

Names Learnt(const GeneralInfo& general, Kind kind);
// One, or up to three magics in the order of their slots.
Names InUse(const GeneralInfo& general, Kind kind);
// `slot` counts for magics only. Nothing happens for a magic that is in use, or a slot that is empty.
void Use(GeneralInfo& general, Kind kind, const std::string& key, int slot);
// "Lv.3\n技力:20 威力:45", with that gap between the last two.
std::string FiguresOf(const DataMagic& magic, const char* gap);
// One that the table lacks is named by its key, and has no icon.
Entry LookUp(Kind kind, const std::string& key);

} // namespace Loadout
