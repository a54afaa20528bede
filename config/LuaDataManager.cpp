/*
 * Loads the static tables of the open MOD in one pass over the member list, and reads an era's
 * tables into a separate object that the caller receives. Load picks script or file by the table's
 * type; the price list and missing texts follow, and the checks come last. ReadEra looks troop
 * kinds up in Force, so LoadConfigs has to run before it.
 */
#include "config/LuaDataManager.h"

#include "config/GlobalConfig.h"
#include "config/ScriptTables.h"
#include "config/TableChecks.h"
#include "config/TablePaths.h"
#include "config/TableReader.h"
#include "core/Numbers.h"
#include "core/Random.h"

// The type comes from the header's declaration. A table declared there but left out of ALL_TABLES
// has no definition and fails to link where it is used.
#define DEFINE_STATIC(T, member) decltype(T::member) T::member;
FOR_EACH(DEFINE_STATIC, LuaDataManager, ALL_TABLES)

namespace {

// Calls f(name, table) for all that LuaDataManager holds.
template<class F> void ForEachTable(F f) {
    ForEachMember<LuaDataManager>([&]<class T>(const char* name, T* member) {
        if constexpr (!std::is_function_v<T>) f(name, *member);
    });
}

template<class T> void Load(const std::string& name, T& table, ContentReport& report) {
    if constexpr (TablePaths::IsScript<T>) {
        table = {};
        ReadScriptTable("Data" + name, table, report);
    } else if constexpr (!std::is_same_v<T, decltype(LuaDataManager::ItemPriceNew)>) {
        // Emptied first, so that no row of an earlier load survives.
        table = {};
        TableReader::Read(TablePaths::Of<T>(name), table, report);
    }
}

void ListPrices() {
    LuaDataManager::ItemPriceNew.Clear();
    for (const auto& [name, row] : LuaDataManager::ItemPrice) LuaDataManager::ItemPriceNew.Add(name, row->Price);
}

// Buttons bear these texts: what a MOD's table lacks is the game's.
void AddMissingTexts() {
    const std::string resource = TablePaths::Of<decltype(LuaDataManager::LanguageUIText)>("LanguageUIText");
    const auto builtIn = Resources::BuiltIn();
    if (Resources::For(resource) == builtIn) return;
    ContentErrors unheard;
    ContentReport report(unheard);
    XmlFile file(*builtIn, resource, report);
    XMLDataLanguageUIText text;
    const Columns columns = ColumnsOf(text);
    for (const pugi::xml_node element : file.Root().children()) {
        if (element.type() != pugi::node_element) continue;
        file.ReadRow(element, columns);
        // A text of the MOD wins over the built-in one with the same ID.
        if (!LuaDataManager::LanguageUIText.Contains(text.ID)) LuaDataManager::LanguageUIText.Put(text);
    }
}

// Scripts and events may name a prince by either of his names.
void LinkNames(Table<DataGeneral>& generals) {
    for (const auto& [name, general] : generals)
        if (!general->ThroneName.empty()) generals.AddAlias(name, general->ThroneName);
}

// Only UseForce is tested, but Force is overwritten too, so that both name the same drawn kind.
// When there are no kinds at all, both become empty and nothing is drawn.
void DrawMissingTroopKinds(const Table<DataGeneral>& generals) {
    const std::vector<std::string> kinds = LuaDataManager::Force.Keys();
    for (const auto& [name, general] : generals)
        if (!LuaDataManager::Force.Contains(general->UseForce))
            general->Force = general->UseForce = kinds.empty() ? "" : Random::Rules().Pick(kinds);
}

} // namespace

ContentErrors LuaDataManager::LoadConfigs() {
    ContentErrors errors;
    ContentReport report(errors);
    GlobalConfig::Data = ReadGlobalConfig(report);
    ForEachTable([&](const char* name, auto& table) { Load(name, table, report); });
    ListPrices();
    AddMissingTexts();
    CheckTables(report);
    return errors;
}

EraTables LuaDataManager::ReadEra(int era, ContentErrors& errors) {
    ContentReport report(errors);
    EraTables tables;
    // This file ends in "System" and not in the member's name, so the loop below could not build
    // its path as it builds Times1_City for City.
    TableReader::Read(EraFile(era, "System"), tables.TimesSystem, report);
    ForEachDataMember<EraTables>(
        [&](const char* name, auto table) { TableReader::Read(EraFile(era, name), tables.*table, report); });
    CheckEra(tables, report);
    LinkNames(tables.General);
    DrawMissingTroopKinds(tables.General);
    return tables;
}

Table<DataCity> LuaDataManager::ReadEraCities(int era) {
    ContentErrors unheard; // they are told when the era is played
    ContentReport report(unheard);
    EraTables tables;
    TableReader::Read(EraFile(era, "City"), tables.City, report);
    // All tables but City are at their defaults here, and CheckEra has to cope with that.
    CheckEra(tables, report);
    // A member is not moved on return by itself; without std::move the whole table would be
    // copied.
    return std::move(tables.City);
}

int LuaDataManager::ReadEraYear(int era) {
    ContentErrors unheard;
    ContentReport report(unheard);
    EraTables tables;
    TableReader::Read(EraFile(era, "System"), tables.TimesSystem, report);
    return Utility::GetDataInt(tables.TimesSystem.YEAR);
}

std::string LuaDataManager::EraFile(int era, const std::string& table) {
    return "Config/dm02/Times" + std::to_string(era) + "_" + table;
}

void LuaDataManager::Clear() {
    GlobalConfig::Data = {};
    // This empties ItemPriceNew too, which Load leaves alone.
    ForEachTable([]<class T>(const char*, T& table) { table = T(); });
}
