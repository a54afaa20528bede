#pragma once
#include "editors/mod/rules/TableMap.h"

#include <optional>
#include <span>

// A column as the game reads it.
struct EditedColumn {
    enum Holds { Text, Whole, Decimal };

    std::string name;
    Holds holds = Text;
    bool isList = false;
};

// A table that the workshop opens record by record.
struct EditedTable {
    enum Rights { EditOnly, CanAdd, CanAddAndDelete };

    std::string name; // its `Config` in ConfigPropertyDescription
    std::string path; // in the pack, {0} standing for the edited era; of a script table its module
    std::string key;  // empty: each record's first field
    Rights rights = CanAddAndDelete;
    bool isLua = false;
    std::string title;
    std::vector<EditedColumn> columns;

    // Throws for a name that is none of them.
    static const EditedTable& Named(const std::string& name);
    static const EditedTable* Find(const std::string& name);
    static std::span<const EditedTable> All();

    bool IsOfEra() const { return path.find("{0}") != path.npos; }

    // Script tables have no order of their own; their rows come by ID, else by key.
    std::optional<TableMap> Load() const;
    // Stages it; a script table is written at once, which may throw.
    void Store(const TableMap& table) const;
    // The game's own table, from which `edited` has come; of an era's the most alike, for eras are renumbered and
    // copied. Empty when it has come from elsewhere.
    TableMap BuiltInFor(const TableMap& edited) const;
    // Of which era of the game that is; 1 for a table that all eras share, 0 for none.
    int BuiltInEraFor(const TableMap& edited) const;

    // Keeps those rows of the stored table, which is about to lose them. Script tables keep none.
    void KeepDeleted(const TableMap& stored, const std::vector<std::string>& keys) const;
    // What can be brought back: the game's own rows, and those that were kept, as they were when they were deleted.
    TableMap FormerRowsFor(const TableMap& edited) const;
};

// Puts the era's number in the place of {0}.
std::string InEra(const std::string& path, int era);
std::string InEditedEra(const std::string& path);

// The former rows that a table lacks, and those that it has with other values.
struct ChangedRows {
    std::vector<std::string> missing, changed;
};
ChangedRows CompareRows(const TableMap& edited, const TableMap& former);
// Makes that row what it formerly was. One that is missing comes back after the row that it follows there.
void BringBack(TableMap& edited, const TableMap& former, const std::string& key);
