#pragma once
#include "editors/mod/rules/TableMap.h"

#include <optional>
#include <span>

// A table that the workshop opens record by record.
struct EditedTable {
    enum Rights { EditOnly, CanAdd, CanAddAndDelete };

    std::string name; // its `Config` in ConfigPropertyDescription
    std::string path; // in the pack, {0} standing for the edited era; of a script table its module
    std::string key;  // empty: each record's first field
    Rights rights = CanAddAndDelete;
    bool isLua = false;

    // Throws for a name that is none of them.
    static const EditedTable& Named(const std::string& name);
    static std::span<const EditedTable> All();

    std::optional<TableMap> Load() const;
    // Stages it; a script table is written at once, which may throw.
    void Store(const TableMap& table) const;
};
