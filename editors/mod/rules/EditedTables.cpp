#include "editors/mod/rules/EditedTables.h"

#include "config/Columns.h"
#include "config/LuaDataManager.h"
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
EditedTable Listed(const char* title, std::string name, std::string path, std::string key,
                   EditedTable::Rights rights = CanAddAndDelete) {
    const bool isLua = !path.starts_with("Config/");
    EditedTable table{std::move(name), std::move(path), std::move(key), rights, isLua, title};
    Row row;
    for (const Column& column : ColumnsOf(row))
        table.columns.push_back({column.name, HoldsOf(column), column.IsList()});
    return table;
}

template<class Row> EditedTable Extension(const char* title, const std::string& name) {
    return Listed<Row>(title, name, "Config/Extend/" + name, "");
}

std::vector<EditedTable> ListTables() {
    return {
        Listed<DataKing>("君主", "King", "Config/dm02/Times{0}_King", "NAME"),
        Listed<DataCity>("城市", "City", "Config/dm02/Times{0}_City", "NAME"),
        Listed<DataGeneral>("武将", "General", "Config/dm02/Times{0}_General", "NAME"),
        Listed<DataItem>("物品", "Item", "Config/dm02/Item", "Name"),
        Listed<DataMagic>("武将技", "Magic", "Config/dm02/Magic", "Sequence", CanAdd),
        Listed<DataWise>("军师技", "Wise", "Config/dm02/Wise", "Sequence", EditOnly),
        Listed<XMLDataMagicExtend>("必杀技", "MagicExtend", "Config/Extend/MagicExtend", "Sequence", EditOnly),
        Listed<DataThingsFlags>("旗帜", "Things_Flags", "Config/dm02/Things_Flags", "Sequence", CanAdd),
        Listed<XMLDataTimesYear>("年代分期", "TimesYear", "Config/Extend/TimesYear", "ID", EditOnly),
        Listed<DataForce>("兵种", "Force", "DataForce", "ShortName", EditOnly),
        Listed<DataBattle>("阵型", "Battle", "DataBattle", "ShortName", EditOnly),
        Listed<DataGeneralShortName>("武将简称", "GeneralShortName", "DataGeneralShortName", "Name"),
        Extension<XMLDataAwardConfig>("神怪战利品", "AwardConfig"),
        Extension<XMLDataGeneralFace>("历年头像", "GeneralFace"),
        Extension<XMLDataGeneralHiddenAttributes>("武将隐藏属性", "GeneralHiddenAttributes"),
        Extension<XMLDataGeneralLevelUp>("升级成长", "GeneralLevelUp"),
        Extension<XMLDataGeneralMagicExtend>("武将必杀技", "GeneralMagicExtend"),
        Extension<XMLDataGeneralPromotion>("爵位", "GeneralPromotion"),
        Extension<XMLDataGeneralType>("体型与声音", "GeneralType"),
        Extension<XMLDataItemPrice>("物价", "ItemPrice"),
        Extension<XMLDataLovePoem>("对诗", "LovePoem"),
        Extension<XMLDataObjectHiddenAttributes>("物品隐藏属性", "ObjectHiddenAttributes"),
        Extension<XMLDataObjectMagicExtend>("物品必杀技", "ObjectMagicExtend"),
        Extension<XMLDataTournamentAward>("比武奖品", "TournamentAward"),
        Extension<XMLDataAssaultCG>("突击画面", "AssaultCG"),
        Extension<XMLDataMagicGroup>("组合技", "MagicGroup"),
        Extension<XMLDataGeneralFaceAnim>("动态头像", "GeneralFaceAnim"),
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
