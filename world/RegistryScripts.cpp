// What scripts see of the records, the registry and the hub.
#include "config/GlobalConfig.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/script/Bind.h"
#include "engine/Strings.h"
#include "world/EraInPlay.h"
#include "world/Friendship.h"
#include "world/GamePublic.h"
#include "world/Gauges.h"
#include "world/GeneralNames.h"
#include "world/MyPathfinding.h"
#include "world/ScriptMemory.h"
#include "world/UserInfoControl.h"
#include "world/chronicle/Accounts.h"
#include "world/chronicle/Tidings.h"
#include "world/events/NextAccession.h"

#include <algorithm>

namespace {

// GeneralInfo() is an empty one, GeneralInfo(name) that of the era's table.
template<class Record> Shared<Record> NewRecord(std::optional<std::string> name) {
    // Only a missing argument gives the empty record; a name that is given but empty still goes to
    // the constructor that takes a name.
    return name ? std::make_shared<Record>(*name) : std::make_shared<Record>();
}

// Offers one table of the era as a field, its type taken from the member pointer.
template<auto Member> void AddEraTable(ScriptBuilder script, const char* name) {
    using Table = std::remove_cvref_t<decltype(EraTables().*Member)>;
    // Both functions ask EraInPlay for the tables at each access instead of keeping a reference
    // from the time of binding. Reading gives the table itself, so a script can change it in
    // place; assigning replaces it whole.
    script.Field(
        name, []() -> Table& { return EraInPlay::Tables().*Member; },
        [](Table table) { EraInPlay::Tables().*Member = std::move(table); });
}

// Sets both sides together with the flag, so the flag never stands beside a size of which only one
// side was given. A width of 0 becomes 1, one of 200,000 becomes 100,000.
void SetMapSize(int width, int height) {
    constexpr int Longest = 100'000;
    DataGlobalConfig_CS& constants = GlobalConfig::Data;
    constants.MapSizeX = std::clamp(width, 1, Longest);
    constants.MapSizeY = std::clamp(height, 1, Longest);
    constants.IsMapSizeSet = true;
}

// A second in a place. HP and MP rise by one of so many parts; morale only while it is below that figure. Answers how
// many men he lacks. All in one call, since the scripts do it each second for everybody.
int Rest(GeneralInfo& general, int parts, int tired, int morale, int moraleBelow) {
    // Rounds up, so that a small full value still rises: 101 in 20 parts gives (101 + 19) / 20 =
    // 6, and 5 in 20 parts gives 1.
    const auto rise = [&](int full) { return (full + parts - 1) / parts; };
    // Must stand before the first call of rise, which divides by parts.
    if (parts <= 0) throw std::runtime_error("HP rises by one of so many parts; there must be some");
    general.SetCurHP(general.CurHP() + rise(general.BaseHP));
    general.SetCurMP(general.CurMP() + rise(general.BaseMP));
    general.SetTired(general.Tired() - tired);
    // The limit is tested before the step, not after: at 79 with a limit of 80 and a step of 5, 84
    // is passed on to SetMorale.
    if (general.Morale() < moraleBelow) general.SetMorale(general.Morale() + morale);
    return general.MissingMen();
}

} // namespace

SCRIPT_CLASS(GeneralInfo)
SCRIPT_MORE(GeneralInfo) {
    script.Add("New", NewRecord<GeneralInfo>);
    script.Method("Rest", Rest);
}

SCRIPT_CLASS(KingInfo)
SCRIPT_MORE(KingInfo) {
    script.Add("New", NewRecord<KingInfo>);
    // Scripts get the figures of the C++ rules under the same names, so that they need no copies
    // that could drift apart.
    script.Constant("FriendsCloseness", FriendsCloseness);
    script.Constant("FoesCloseness", FoesCloseness);
    script.Constant("ClosenessStep", ClosenessStep);
}

SCRIPT_CLASS(CityInfo)
SCRIPT_MORE(CityInfo) {
    script.Add("New", NewRecord<CityInfo>);
}

SCRIPT_CLASS(ArmyInfo)
SCRIPT_MORE(ArmyInfo) {
    script.Constructor<ArmyInfo>();
}

SCRIPT_CLASS(RelationshipInfo)
SCRIPT_MORE(RelationshipInfo) {
    script.Constructor<RelationshipInfo>();
}

SCRIPT_CLASS(VersionInfo)
SCRIPT_MORE(VersionInfo) {
    script.Constructor<VersionInfo>();
}

SCRIPT_CLASS(DataManager)
SCRIPT_CLASS(UserInfoControl)
SCRIPT_CLASS(Accounts)
SCRIPT_CLASS(Tidings)
SCRIPT_CLASS(World)

SCRIPT_CLASS(Options)
SCRIPT_CLASS(GamePublic, World, Options)
SCRIPT_MORE(GamePublic) {
    // A field given one function can only be read; with a second one, as LanguageSelect below, it
    // can be assigned too.
    script.Field("GameStatesManager", GameStatesManager::Instance);
    script.Field("YearsPlayed", EraInPlay::YearsPlayed);
    script.Field("NextHeir", FindNextHeir);
    script.Field("Mod", Folders::ModName);
    script.Field("Memory", [] { return ScriptMemory::Instance().Table(); });
    // Only to be read: they hold the addresses that the game opens, and the name of the default MOD.
    script.Field("Version", [](const GamePublic& self) -> const VersionInfo& { return self.Version; });
    script.Field("VersionServer", [](const GamePublic& self) -> const auto& { return self.VersionServer; });
    script.Field("LanguageSelect", SelectedLanguage, SelectLanguage);
    script.Add("TimesYearData", &LuaDataManager::TimesYear);
    script.Add("InitTimesYear", [] {}); // TimesYearData is the table itself, and so always up to date
}

SCRIPT_MORE(LuaDataManager) {
    AddEraTable<&EraTables::TimesSystem>(script, "TimesSystem");
    AddEraTable<&EraTables::King>(script, "King");
    AddEraTable<&EraTables::City>(script, "City");
    AddEraTable<&EraTables::General>(script, "General");
    // Assigning goes through SetRoads and so rebuilds the indexes for routes. A script that
    // changes the table it has read must call Initialize of MyPathfinding afterwards, or
    // neighbours and courses stay as they were built.
    script.Field(
        "Path", []() -> auto& { return MyPathfinding::Instance().Roads(); },
        [](Table<DataPath> roads) { MyPathfinding::Instance().SetRoads(std::move(roads)); });
}

// They tell the map in play.
SCRIPT_MORE(DataGlobalConfig_CS) {
    // Reads the size from EraInPlay rather than the field of this object, and ignores the object
    // on writing too. The side that is not assigned is passed on at its present value, since
    // SetMapSize stores both.
    script.Field(
        "MapSizeX", [](const DataGlobalConfig_CS&) { return EraInPlay::MapSize().x; },
        [](DataGlobalConfig_CS&, int units) { SetMapSize(units, EraInPlay::MapSize().y); });
    script.Field(
        "MapSizeY", [](const DataGlobalConfig_CS&) { return EraInPlay::MapSize().y; },
        [](DataGlobalConfig_CS&, int units) { SetMapSize(EraInPlay::MapSize().x, units); });
}

SCRIPT_NAMESPACE(Utility, GetMapPosition, GetGeneralShortName, GetGeneralNameFromShortName, GetWiseSkillName,
                 SortByChines, AddGeneralHP, ReduceGeneralMP)
SCRIPT_CLASS(XMLDataTimesYear)
SCRIPT_CLASS(SortByChinesHelper)
SCRIPT_MORE(Utility) {
    // A negative amount counts as 0, so this call cannot heal: 30 becomes -30 for AddGeneralHP,
    // while -30 becomes 0.
    script.Add("ReduceAddGeneralHP",
               [](GeneralPtr general, int amount) { Utility::AddGeneralHP(general, -std::max(amount, 0)); });
    script.Add("SortGenerals", [](Value list, std::string key) {
        // A list that is no script table is reached and sorted where it is. A table is copied into
        // Names first, and its sorted names must be written back for the script to see them.
        if (!list.IsTable()) return Utility::SortGenerals(Convert::Reach<Names>(list), key);
        Names names = FromValue<Names>(list);
        Utility::SortGenerals(names, key);
        // Script tables count from 1. Sorting keeps the number of names, so each old entry is
        // overwritten.
        for (size_t i = 0; i < names.size(); ++i) list.Set(i + 1, names[i]);
    });
    script.Add("GetSort",
               [](std::string name) { return std::make_shared<SortByChinesHelper>(SortByChinesHelper{name}); });
    script.Add("GetSpellByOneChar", [](Value character) { // as a text, or by its code
        if (character.GetKind() != Value::Kind::Text) return Utility::GetSpellByOneChar(FromValue<int>(character));
        // The added space keeps front() valid for an empty text, which is then looked up as a
        // space. Of a longer text only the first character counts.
        return Utility::GetSpellByOneChar(ToCharacters(character.Text() + ' ').front());
    });
}
SCRIPT_MORE(DataManager) {
    // An id whose text is no number is passed on as -1 instead of raising an error here.
    script.Add("GetWiseDescription",
               [](Value id) { return DataManager::GetWiseDescription(ParseNumber<int>(id.Text()).value_or(-1)); });
}
