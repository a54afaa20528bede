#include "editors/mod/rules/EditedTables.h"

#include "config/Table.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"

namespace {

std::vector<EditedTable> ListTables() {
    using enum EditedTable::Rights;
    std::vector<EditedTable> tables{
        {"King", "Config/dm02/Times{0}_King", "NAME"},
        {"City", "Config/dm02/Times{0}_City", "NAME"},
        {"General", "Config/dm02/Times{0}_General", "NAME"},
        {"Item", "Config/dm02/Item", "Name"},
        {"Magic", "Config/dm02/Magic", "Sequence", CanAdd},
        {"Wise", "Config/dm02/Wise", "Sequence", EditOnly},
        {"MagicExtend", "Config/Extend/MagicExtend", "Sequence", EditOnly},
        {"Things_Flags", "Config/dm02/Things_Flags", "Sequence", CanAdd},
        {"TimesYear", "Config/Extend/TimesYear", "ID", EditOnly},
        {"Force", "DataForce", "ShortName", EditOnly, true},
        {"Battle", "DataBattle", "ShortName", EditOnly, true},
        {"GeneralShortName", "DataGeneralShortName", "Name", CanAddAndDelete, true},
    };
    for (const std::string name :
         {"AwardConfig", "GeneralFace", "GeneralHiddenAttributes", "GeneralLevelUp", "GeneralMagicExtend",
          "GeneralPromotion", "GeneralType", "ItemPrice", "LovePoem", "ObjectHiddenAttributes", "ObjectMagicExtend",
          "TournamentAward", "AssaultCG", "MagicGroup", "GeneralFaceAnim"})
        tables.push_back({name, "Config/Extend/" + name});
    return tables;
}

std::string InEditedEra(const std::string& path) {
    return ReplaceAll(path, "{0}", std::to_string(EditedEra::Instance().TimesIndex));
}

} // namespace

std::span<const EditedTable> EditedTable::All() {
    static const std::vector<EditedTable> tables = ListTables();
    return tables;
}

const EditedTable& EditedTable::Named(const std::string& name) {
    const auto found = std::ranges::find(All(), name, &EditedTable::name);
    if (found == All().end()) ThrowUnknown("table", name);
    return *found;
}

std::optional<TableMap> EditedTable::Load() const {
    return isLua ? ModEditorHelper::LoadConfigLua(path, key) : ModEditorHelper::LoadConfig(InEditedEra(path), key);
}

void EditedTable::Store(const TableMap& table) const {
    if (isLua)
        ModEditorHelper::SaveConfigLua(path, table, key);
    else
        ModEditorHelper::StageConfig(InEditedEra(path), table);
}
