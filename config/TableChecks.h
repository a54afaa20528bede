#pragma once
#include "config/ContentReport.h"
#include "config/EraRows.h"

// What the tables say of each other. Rows with a fault stay: the rules pass over a name that they do not find. Only
// what would stop them is mended.

// What the columns and cells that name somebody may hold.
class KnownKeys {
public:
    KnownKeys();                              // of LuaDataManager
    explicit KnownKeys(const EraTables& era); // and of this era
    void Add(const NameTarget& target, KeySet keys) { m_sets.emplace_back(&target, std::move(keys)); }
    // None for a target whose table isn't at hand.
    const KeySet* For(const NameTarget& target) const;

private:
    std::vector<std::pair<const NameTarget*, KeySet>> m_sets;
};

// All of LuaDataManager but the era.
void CheckTables(ContentReport& report);
// An era in itself, and against LuaDataManager.
void CheckEra(EraTables& era, ContentReport& report);
