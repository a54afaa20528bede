/*
 * Describes the tables that the workshop edits and moves their rows between storage and the
 * editor. Load and Store choose between packed tables, which are staged, and script tables, which
 * are written directly. For undoing changes, BuiltInFor finds the game's own rows and
 * FormerRowsFor lays the kept deleted rows over them; CompareRows then tells what differs, and
 * BringBack restores one row. KeepDeleted has to be given the stored table while it still has the
 * rows that are to go.
 */
#include "editors/mod/rules/EditedTables.h"

#include "config/Columns.h"
#include "config/LuaDataManager.h"
#include "config/TableTitles.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"

namespace {

using enum EditedTable::Rights;

// A list of whole numbers counts as Whole too; that it is a list is told by EditedColumn::isList.
EditedColumn::Holds HoldsOf(const Column& column) {
    if (std::holds_alternative<float*>(column.field)) return EditedColumn::Decimal;
    const bool isWhole =
        std::holds_alternative<int*>(column.field) || std::holds_alternative<std::vector<int>*>(column.field);
    return isWhole ? EditedColumn::Whole : EditedColumn::Text;
}

template<class Row>
EditedTable Listed(std::string name, std::string path, std::string key, EditedTable::Rights rights = CanAddAndDelete) {
    // The path alone decides the kind: "Config/dm02/Item" lies in the pack, "DataForce" is a
    // script module.
    const bool isLua = !path.starts_with("Config/");
    EditedTable table{name, std::move(path), std::move(key), rights, isLua, TableTitle(name)};
    // This row only gives ColumnsOf fields to point to. The pointers end with it, so just the
    // name, the kind and the list flag are taken over.
    Row row;
    for (const Column& column : ColumnsOf(row))
        table.columns.push_back({column.name, HoldsOf(column), column.IsList()});
    return table;
}

template<class Row> EditedTable Extension(const std::string& name) {
    return Listed<Row>(name, "Config/Extend/" + name, "");
}

std::vector<EditedTable> ListTables() {
    return {
        Listed<DataKing>("King", "Config/dm02/Times{0}_King", "NAME"),
        Listed<DataCity>("City", "Config/dm02/Times{0}_City", "NAME"),
        Listed<DataGeneral>("General", "Config/dm02/Times{0}_General", "NAME"),
        Listed<DataItem>("Item", "Config/dm02/Item", "Name"),
        Listed<DataMagic>("Magic", "Config/dm02/Magic", "Sequence", CanAdd),
        Listed<DataWise>("Wise", "Config/dm02/Wise", "Sequence", EditOnly),
        Listed<XMLDataMagicExtend>("MagicExtend", "Config/Extend/MagicExtend", "Sequence", EditOnly),
        Listed<DataThingsFlags>("Things_Flags", "Config/dm02/Things_Flags", "Sequence", CanAdd),
        Listed<XMLDataTimesYear>("TimesYear", "Config/Extend/TimesYear", "ID", EditOnly),
        Listed<DataForce>("Force", "DataForce", "ShortName", EditOnly),
        Listed<DataBattle>("Battle", "DataBattle", "ShortName", EditOnly),
        Listed<DataGeneralShortName>("GeneralShortName", "DataGeneralShortName", "Name"),
        Extension<XMLDataAwardConfig>("AwardConfig"),
        Extension<XMLDataGeneralFace>("GeneralFace"),
        Extension<XMLDataGeneralHiddenAttributes>("GeneralHiddenAttributes"),
        Extension<XMLDataGeneralLevelUp>("GeneralLevelUp"),
        Extension<XMLDataGeneralMagicExtend>("GeneralMagicExtend"),
        Extension<XMLDataGeneralPromotion>("GeneralPromotion"),
        Extension<XMLDataGeneralType>("GeneralType"),
        Extension<XMLDataItemPrice>("ItemPrice"),
        Extension<XMLDataLovePoem>("LovePoem"),
        Extension<XMLDataObjectHiddenAttributes>("ObjectHiddenAttributes"),
        Extension<XMLDataObjectMagicExtend>("ObjectMagicExtend"),
        Extension<XMLDataTournamentAward>("TournamentAward"),
        Extension<XMLDataAssaultCG>("AssaultCG"),
        Extension<XMLDataMagicGroup>("MagicGroup"),
        Extension<XMLDataGeneralFaceAnim>("GeneralFaceAnim"),
    };
}

TableMap SortedByID(TableMap table) {
    // The keys are copied out first, because the rows are moved away one by one below. Rows with
    // equal IDs are ordered by key, which makes the result the same at every load.
    std::vector<std::string> keys = table.Keys();
    std::ranges::sort(keys, {}, [&](const std::string& key) { return std::pair(NumberIn(table[key], "ID"), key); });
    TableMap sorted;
    for (const std::string& key : keys) sorted.Add(key, std::move(table[key]));
    return sorted;
}

// A form adds the fields that a row has left out.
bool SayTheSame(const TableRecord& one, const TableRecord& other) {
    // Looks only at the fields of the part, hence the two calls below. A field that the whole
    // lacks counts as having ValueOr's default, so a field added with that value makes no
    // difference.
    const auto hasAllOf = [](const TableRecord& whole, const TableRecord& part) {
        return std::ranges::all_of(part, [&](const auto& field) { return whole.ValueOr(field.first) == field.second; });
    };
    return hasAllOf(one, other) && hasAllOf(other, one);
}

// A row counts when the other table has the same key with the same content; the order of rows does
// not matter.
size_t CountSame(const TableMap& one, const TableMap& other) {
    return std::ranges::count_if(one, [&](const auto& row) {
        const TableRecord* twin = other.Find(row.first);
        return twin && SayTheSame(row.second, *twin);
    });
}

} // namespace

std::string InEra(const std::string& path, int era) {
    return ReplaceAll(path, "{0}", std::to_string(era));
}

std::string InEditedEra(const std::string& path) {
    return InEra(path, EditedEra::Instance().TimesIndex);
}

std::span<const EditedTable> EditedTable::All() {
    // Built at the first call and not changed afterwards, so the spans, pointers and references
    // handed out stay valid.
    static const std::vector<EditedTable> tables = ListTables();
    return tables;
}

const EditedTable* EditedTable::Find(const std::string& name) {
    const auto found = std::ranges::find(All(), name, &EditedTable::name);
    return found == All().end() ? nullptr : &*found;
}

const EditedTable& EditedTable::Named(const std::string& name) {
    const EditedTable* found = Find(name);
    if (!found) ThrowUnknown("table", name);
    return *found;
}

std::optional<TableMap> EditedTable::Load() const {
    if (!isLua) return ModEditorHelper::LoadConfig(InEditedEra(path), key);
    auto table = ModEditorHelper::LoadConfigLua(path, key);
    return table ? std::optional(SortedByID(std::move(*table))) : std::nullopt;
}

void EditedTable::Store(const TableMap& table) const {
    if (isLua)
        ModEditorHelper::SaveConfigLua(path, table, key);
    else
        ModEditorHelper::StageConfig(InEditedEra(path), table);
}

TableMap EditedTable::BuiltInFor(const TableMap& edited) const {
    if (isLua) return ModEditorHelper::BuiltInConfigLua(path, key);
    // Era 0 means that no row agrees with any built-in table, and there is nothing to compare
    // with.
    const int era = BuiltInEraFor(edited);
    return era ? ModEditorHelper::BuiltInConfig(InEra(path, era), key) : TableMap();
}

int EditedTable::BuiltInEraFor(const TableMap& edited) const {
    int nearest = 0;
    size_t most = 0;
    // A table shared by all eras is tried once, as era 1. One with {0} in its path is tried era by
    // era until a built-in table is empty, so the eras must be numbered without a gap.
    for (int era = 1; era == 1 || IsOfEra(); ++era) {
        const TableMap own = ModEditorHelper::BuiltInConfig(InEra(path, era), key);
        if (own.empty()) break;
        const size_t same = CountSame(own, edited);
        // A tie goes to the lower era, and an era without equal rows is not taken: 3, 8 and 8
        // equal rows give era 2, while 0 throughout gives 0.
        if (same <= most) continue;
        most = same;
        nearest = era;
    }
    return nearest;
}

void EditedTable::KeepDeleted(const TableMap& stored, const std::vector<std::string>& keys) const {
    if (isLua || keys.empty()) return;
    const TableMap builtIn = BuiltInFor(stored), formerly = ModEditorHelper::LoadDeleted(InEditedEra(path), key);
    TableMap deleted = formerly;
    for (const std::string& rowKey : keys) {
        const TableRecord *row = stored.Find(rowKey), *own = builtIn.Find(rowKey);
        // A row that was never stored has nothing to keep.
        if (!row) continue;
        // A copy from an earlier deletion gives way to the present row. A row equal to the game's
        // own is not kept at all, since FormerRowsFor finds it among the built-in rows.
        deleted.Remove(rowKey);
        if (!own || !SayTheSame(*own, *row)) deleted.Add(rowKey, *row);
    }
    // Staged only when something differs, so that deleting unchanged built-in rows leaves no
    // needless change behind.
    if (deleted != formerly) ModEditorHelper::StageConfig(ModEditorHelper::DeletedPath(InEditedEra(path)), deleted);
}

TableMap EditedTable::FormerRowsFor(const TableMap& edited) const {
    TableMap former = BuiltInFor(edited);
    if (isLua) return former;
    // For a row that is missing from the edited table, the kept copy goes before the built-in one.
    // A row that is still there is compared with the game's own.
    for (const auto& [rowKey, row] : ModEditorHelper::LoadDeleted(InEditedEra(path), key))
        if (!edited.Contains(rowKey)) former.Set(rowKey, row);
    return former;
}

ChangedRows CompareRows(const TableMap& edited, const TableMap& former) {
    ChangedRows rows;
    // Goes through the former rows, so both lists are in their order, and rows that only the
    // edited table has are not reported.
    for (const auto& [key, own] : former) {
        const TableRecord* row = edited.Find(key);
        if (!row)
            rows.missing.push_back(key);
        else if (!SayTheSame(*row, own))
            rows.changed.push_back(key);
    }
    return rows;
}

void BringBack(TableMap& edited, const TableMap& former, const std::string& key) {
    // The key must be among the former rows; the result is used without a check.
    const TableRecord& own = *former.Find(key);
    // A row that is still there is overwritten where it stands and keeps its place.
    if (TableRecord* changed = edited.Find(key)) {
        *changed = own;
        return;
    }
    // The nearest row before it in the former table that the edited one still has. With A B C D
    // formerly and A D X now, C finds A, as B is gone, and the result is A C D X.
    std::string before;
    for (const auto& [other, row] : former) {
        if (other == key) break;
        if (edited.Contains(other)) before = other;
    }
    TableMap rows;
    // No earlier row is left, so the row comes first.
    if (before.empty()) rows.Add(key, own);
    for (auto& [other, row] : edited) {
        rows.Add(other, std::move(row));
        if (other == before) rows.Add(key, own);
    }
    edited = std::move(rows);
}
