/*
 * Builds the small world the tests play in and turns the current world into lines that can be
 * compared. Rows go into the tables first, InitDataManager makes the kings, cities and generals
 * from them, and only then are marches, captures and roads laid on top. Facts gives readable
 * sentences and AllFields every value, which Differences can compare. The tables and the world are
 * shared, so founding a realm replaces whatever an earlier test left.
 */
#include "tests/rules/world/Realm.h"

#include "campaign/rules/MapNews.h"
#include "engine/Strings.h"
#include "records/LostContent.h"
#include "tests/rules/config/Content.h"
#include "world/EraInPlay.h"
#include "world/MyPathfinding.h"
#include "world/OwnFaces.h"
#include "world/ScriptMemory.h"
#include "world/chronicle/Accounts.h"
#include "world/chronicle/Annals.h"
#include "world/chronicle/Tidings.h"
#include "world/events/HistoricalEventsManager.h"

#include <fmt/format.h>
#include <pugixml.hpp>
#include <sstream>

namespace {

void PutTables() {
    using T = LuaDataManager;
    T::Clear();
    // A list of figures is read at the opponent's ID less 1: square against wedge, ID 2, finds 10.
    // Wedge goes in first so that sorting by ID differs from the order of entry.
    T::Battle.Put({.ShortName = "wedge", .ID = 2, .Name = "Wedge", .Battle = {-10, 0}});
    T::Battle.Put({.ShortName = "square", .ID = 1, .Name = "Square", .Battle = {0, 10}});
    T::Force.Put({.ShortName = "spear", .ID = 1, .Index = 1, .Name = "Spearmen", .Force = {0, 8, 0}});
    T::Force.Put({.ShortName = "bow", .ID = 2, .Index = 2, .Name = "Archers", .Force = {-8, 0}});
    // Both tables use the same numbers, so the names "magic" and "ruse" show which of them an
    // answer came from.
    for (const std::string id : {"11", "23", "40", "52"}) {
        T::Magic.Put({.Sequence = id, .NAME = "magic" + id});
        T::Wise.Put({.Sequence = id, .NAME = "ruse" + id});
    }
    // These two are what a general holds when his row names no usable weapon or horse.
    T::Item.Put({.Name = "stick", .TYPE = "JEWEL_WEAPON"});
    T::Item.Put({.Name = "nag", .TYPE = "JEWEL_HORSE"});
}

// Writes a row only; the general himself does not exist until InitDataManager has run.
void PutGeneral(const std::string& name, const std::string& city, const std::string& status = "登") {
    EraInPlay::Tables().General.Put({.NAME = name,
                                     .STR = "50",
                                     .INT = "50",
                                     .BaseHP = "100",
                                     .BaseMP = "40",
                                     .CITY = city,
                                     .Status = status,
                                     .UseBattleArray = "square",
                                     .UseForce = "spear"});
}

std::string Whereabouts(const GeneralInfo& general) {
    const std::string place = general.City().empty() ? "" : " in " + general.City();
    if (!general.IsServing()) return general.Name + " is " + general.Status + place;
    // A prisoner keeps his own lord, so the captor is asked about before anyone is said to serve.
    if (general.Prisoner().empty()) return general.Name + " serves " + general.King() + place;
    return general.Name + " of " + general.King() + " is held by " + general.Prisoner() + place;
}

// Knows nothing of how a saved game writes values.
template<class T> void Dump(const std::string& path, const T& value, Names& lines) {
    // The order of the branches matters. A string also has a size, so it must be caught before the
    // lists or it would be split into characters; keyed tables are caught before lists for the
    // same reason. Whatever is left is taken for a pointer and must not be null.
    if constexpr (Described<T>) {
        ForEachDataMember<T>(
            [&](const char* name, auto member) { Dump(path + "." + name, ReadMember(value, member), lines); });
    } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
        lines.push_back(fmt::format("{} = {}", path, value));
    } else if constexpr (std::is_enum_v<T>) {
        Dump(path, int(value), lines);
    } else if constexpr (std::is_same_v<T, Vec3>) {
        lines.push_back(fmt::format("{} = {} {} {}", path, value.x, value.y, value.z));
    } else if constexpr (requires { value.Keys(); }) {
        // The keys get a line of their own because Differences sorts its lines: a changed order of
        // entries would not show otherwise. An empty table still leaves this line, while an empty
        // list leaves none.
        Dump(path + " keys", Join(value.Keys(), " "), lines);
        for (const auto& [key, entry] : value) Dump(path + "[" + key + "]", entry, lines);
    } else if constexpr (requires { value.size(); }) {
        size_t place = 0;
        for (const auto& entry : value) Dump(fmt::format("{}[{}]", path, place++), entry, lines);
    } else {
        Dump(path, *value, lines);
    }
}

// A table gives a line for itself before those of its entries, so an empty one shows too.
void DumpMemory(const std::string& path, const Value& value, Names& lines) {
    lines.push_back(path + " = " + value.Description());
    for (const auto& [key, entry] : value.Entries()) DumpMemory(path + "[" + key.Description() + "]", entry, lines);
}

} // namespace

void FoundRealm() {
    PutTables();
    World::Current() = {};
    EraTables& era = EraInPlay::Tables();
    // The size is read before the row goes in, so the indexes are 0, 1 and 2.
    for (const char* name : {"Qin", "Zhao", "Wei"})
        era.King.Put({.NAME = name, .Index = std::to_string(era.King.size())});
    for (const auto& [name, king] :
         {std::pair{"Xian", "Qin"}, {"Yong", "Qin"}, {"Handan", "Zhao"}, {"Liang", "Wei"}, {"Song", ""}})
        era.City.Put({.NAME = name, .KING = king, .POS = "1,2", .FLAGPOS = "1,2", .RATE = "3"});
    for (const char* name : {"Qin", "Bai", "Wang", "Li"}) PutGeneral(name, "Xian");
    PutGeneral("Meng", "Yong");
    for (const char* name : {"Zhao", "Lian", "Pang", "Yue"}) PutGeneral(name, "Handan");
    PutGeneral("Wei", "Liang");
    PutGeneral("Fan", "", "野");

    // Everything above fills tables; everything below needs the objects made here. Fan has no city
    // in his row and is placed in Xian afterwards.
    Game().DataManager.InitDataManager();
    Game().CurrentKing = "Qin";
    General("Fan").SetCity("Xian");
    // The march comes before Wang's capture, so that Yue travels with the army.
    March({"Wang", "Li"});
    Capture("Pang", "Meng");
    Capture("Yue", "Wang");
}

void FoundMap() {
    FoundRealm();
    Table<DataPath> roads;
    float x = 0;
    // x grows before it is stored: Xian lies at 100, Yong at 200, Handan at 300, Liang at 400.
    // Each road's point is halfway, such as 150 between the first two.
    for (const char* name : {"Xian", "Yong", "Handan", "Liang"}) City(name).Pos = {x += 100, 0};
    City("Song").Pos = {300, 100};
    for (const auto& [start, end, point] : {std::tuple{"Xian", "Yong", "150,0"},
                                            {"Yong", "Handan", "250,0"},
                                            {"Handan", "Liang", "350,0"},
                                            {"Handan", "Song", "300,50"}})
        roads.Put({.Sequence = std::to_string(roads.size()), .Start = start, .End = end, .Point = point});
    MyPathfinding::Instance().SetRoads(roads);
    // FoundRealm leaves exactly one army. Equal Position and NextPosition leave it standing at
    // Handan, whose place must be set by now.
    ArmyInfo& army = *Game().DataManager.Armys[0];
    army.CityFrom = "Yong";
    army.CityTo = "Handan";
    army.Position = army.NextPosition = City("Handan").Pos;
}

Names Facts() {
    const DataManager& registry = Game().DataManager;
    Names facts = {"forces: " + Join(registry.GetKingList(), " "), fmt::format("{} armies", registry.Armys.size())};
    for (const auto& [name, king] : registry.Kings) facts.push_back("force " + name + ": " + Join(king->Generals, " "));
    for (const auto& [name, city] : registry.Citys)
        facts.push_back(city->King().empty() ? "nobody holds " + name
                                             : name + " of " + city->King() + ": " + Join(city->Generals, " "));
    for (const ArmyPtr& army : registry.Armys)
        facts.push_back("army of " + army->King + ": " + Join(army->Generals, " "));
    for (const auto& [name, general] : registry.Generals) facts.push_back(Whereabouts(*general));
    return facts;
}

Names AllFields() {
    Names lines;
    Dump("", World::Current(), lines);
    // These singletons hold state outside the current world, so each has to be named here. One
    // that is left out can change without a comparison noticing.
    Dump("roads", MyPathfinding::Instance().Roads(), lines);
    Dump("reserved", HistoricalEventsManager::Instance().m_listGeneralStatus, lines);
    Dump("own faces", OwnFaces::Instance().Generals, lines);
    Dump("accounts", Accounts::Instance(), lines);
    for (const Annal& annal : Annals::Instance().Written) Dump("annals", annal, lines);
    for (const Tiding& tiding : Tidings::Instance().Heard) Dump("tidings", tiding, lines);
    const MapNews& news = MapNews::Instance();
    Dump("deeds", news.Deeds, lines);
    Dump("successions", news.Successions, lines);
    Dump("places taken", news.PlacesTaken, lines);
    Dump("passing", news.Passing, lines);
    DumpMemory("scripts", ScriptMemory::Instance().Table(), lines);
    for (const LostContent::Piece& piece : LostContent::Instance().Pieces) Dump("lost", piece, lines);
    // Events are compared through their saved XML, split into numbered lines; an inserted line
    // therefore shifts the numbers of all that follow.
    pugi::xml_document events;
    HistoricalEventsManager::Instance().SaveEvents(events);
    std::ostringstream text;
    events.save(text);
    Dump("events", Split(text.str(), '\n'), lines);
    return lines;
}

Names Differences(const Names& one, const Names& other) {
    // The set operation needs sorted input, and sorting copies leaves the callers' lists in order.
    // A level going from 2 to 3 gives two lines, the old and the new; repeated lines are matched
    // one for one.
    Names a = one, b = other, differences;
    std::ranges::sort(a);
    std::ranges::sort(b);
    std::ranges::set_symmetric_difference(a, b, std::back_inserter(differences));
    return differences;
}

void BeginRealEra(int era) {
    LoadRealTables();
    Game().InitFromTables();
    // A start that succeeds but has something to say is treated as a failure too.
    const Outcome begun = Game().LoadTimesInfo(era);
    if (!begun || !begun.text.empty()) throw std::runtime_error(begun.text);
}
