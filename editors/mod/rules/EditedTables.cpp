#include "editors/mod/rules/EditedTables.h"

#include "config/Columns.h"
#include "config/LuaDataManager.h"
#include "config/TableTitles.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"

namespace {

using enum EditedTable::Rights;

EditedColumn::Holds HoldsOf(const Column& column) {
    if (std::holds_alternative<float*>(column.field)) return EditedColumn::Decimal;
    const bool isWhole =
        std::holds_alternative<int*>(column.field) || std::holds_alternative<std::vector<int>*>(column.field);
    return isWhole ? EditedColumn::Whole : EditedColumn::Text;
}

template<class Row>
EditedTable Listed(std::string name, std::string path, std::string key, EditedTable::Rights rights = CanAddAndDelete) {
    const bool isLua = !path.starts_with("Config/");
    EditedTable table{name, std::move(path), std::move(key), rights, isLua, TableTitle(name)};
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
    std::vector<std::string> keys = table.Keys();
    std::ranges::sort(keys, {}, [&](const std::string& key) { return std::pair(NumberIn(table[key], "ID"), key); });
    TableMap sorted;
    for (const std::string& key : keys) sorted.Add(key, std::move(table[key]));
    return sorted;
}

} // namespace

std::string InEra(const std::string& path, int era) {
    return ReplaceAll(path, "{0}", std::to_string(era));
}

std::string InEditedEra(const std::string& path) {
    return InEra(path, EditedEra::Instance().TimesIndex);
}

std::span<const EditedTable> EditedTable::All() {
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
