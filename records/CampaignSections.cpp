// What a saved game holds beside the registry: the hub's values, roads, events, courtships, enchantments, challenges.
#include "engine/Strings.h"
#include "records/RecordSection.h"
#include "records/RecordXml.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"
#include "world/OwnFaces.h"
#include "world/UserInfoControl.h"
#include "world/chronicle/Accounts.h"
#include "world/chronicle/Annals.h"
#include "world/chronicle/Tidings.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

// An element's attributes are listed once, as calls of one of these two.
auto Writer(pugi::xml_node element) {
    // The node is captured by value, but it is only a handle, so the attributes still land in the
    // document.
    return [=](const std::string& name, const auto& value) { SetXMLData(element, name.c_str(), value); };
}

// Called just like Writer's function but takes the value by reference, so that one list of
// attributes serves both directions.
auto Reader(pugi::xml_node element) {
    return [=](const std::string& name, auto& value) { ReadXMLData(element, name.c_str(), value, RefuseElement); };
}

// Gold that is no number counts as none.
void MiscAttributes(auto attribute, std::string& gold) {
    World& world = World::Current();
    attribute("IsFirstEnter", world.IsFirstEnter);
    attribute("StrategyCamPos", world.CameraOffset);
    attribute("DefeatGodNum", world.DefeatGodNum);
    attribute("TournamentTime", world.TournamentTime);
    attribute("SoloYear", world.SoloYear);
    attribute("WorksYear", world.WorksYear);
    attribute("HasForceFallen", world.HasForceFallen);
    attribute("RecordID", world.RecordID);
    attribute("AutomaticSave", world.AutomaticSave);
    // Passed as text, because ReadMisc parses it itself and sends the number through GoldOfMod.
    attribute("CurrentMoney", gold);
    attribute("CurrentTimes", world.CurrentTimes);
    attribute("CurrentKing", world.CurrentKing); // the head has only his short name, which others may share
}

void WriteMisc(pugi::xml_node body) {
    std::string gold = ToText(World::Current().Gold);
    const auto write = Writer(body.append_child("Misc"));
    MiscAttributes(write, gold);
    // Outside the shared list, since it is only written: ReadMisc does not take it back.
    write("YearsPlayed", EraInPlay::YearsPlayed());
}

// Changes nothing in the world. The camera position is read only so that a malformed one is
// refused; its value is thrown away.
void CheckMisc(pugi::xml_node body) {
    if (!body.child("Misc")) RefuseRecord("存档不完整");
    GetXMLData<Vec3>(body.child("Misc"), "StrategyCamPos", RefuseElement);
}

void ReadMisc(pugi::xml_node body) {
    std::string gold;
    World& world = World::Current();
    // Has to stand before MiscAttributes, which overwrites it where the record has the attribute.
    world.HasForceFallen = true; // perhaps, where nothing is said of it
    MiscAttributes(Reader(body.child("Misc")), gold);
    world.Gold = UserInfoControl::GoldOfMod(ParseNumber<int>(gold).value_or(0));
    // Only after the attributes are read is it known whether the record brought an ID of its own.
    if (world.RecordID.empty()) world.RecordID = GamePublic::NewRecordID();
}

// The table's key is not written, as ReadRoads takes it from each road's Sequence.
void WriteRoads(pugi::xml_node body) {
    for (const auto& [key, road] : MyPathfinding::Instance().Roads()) WriteAttributes(body.append_child("Path"), *road);
}

void CheckRoads(pugi::xml_node body) {
    CheckElements<DataPath>(body, "Path", "Sequence");
}

// The table is completed first and then handed over whole, replacing the roads through a single
// call.
void ReadRoads(pugi::xml_node body) {
    Table<DataPath> roads;
    for (pugi::xml_node element : body.children("Path")) {
        auto road = std::make_shared<DataPath>();
        ReadAttributes(element, *road);
        roads.Add(road->Sequence, road);
    }
    MyPathfinding::Instance().SetRoads(std::move(roads));
}

// Each member of SoloData gives two attributes, its name for the Value and its name with "Type"
// added for the Type. The member names are therefore part of the record's format: after renaming
// one, its old attribute would no longer be found.
void DuelAttributes(auto attribute) {
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    attribute("IsSoloMode", events.IsSoloMode);
    using Duel = HistoricalEventsDefine::SoloData;
    ForEachDataMember<Duel>([&](const std::string& name, auto cell) {
        attribute(name, (events.m_soloData.*cell).Value);
        attribute(name + "Type", (events.m_soloData.*cell).Type);
    });
}

// The capital saves before it has told what has just happened. Such events are named by their place in the list.
void WriteEvents(pugi::xml_node body) {
    const HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    events.SaveEvents(body);
    // With nothing left to tell, neither the places nor the duel's data are written.
    if (events.m_listHappenEvent.empty()) return;
    std::vector<int> places;
    // An event that is not in the list gets the list's length as its place, which ReadEvents
    // passes over.
    for (const EventPtr& event : events.m_listHappenEvent)
        places.push_back(std::ranges::find(events.m_listEvent, event) - events.m_listEvent.begin());
    const pugi::xml_node untold = body.append_child("UntoldEvents");
    SetXMLData(untold, "Places", places);
    DuelAttributes(Writer(untold));
}

void ReadEvents(pugi::xml_node body) {
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    // The events must be loaded before the places are used, as these count positions in
    // m_listEvent.
    for (pugi::xml_node element : body.children("HistoryEvents")) events.LoadEvents(element);
    const pugi::xml_node untold = body.child("UntoldEvents");
    // As size_t a negative place becomes huge, so the one comparison below keeps out both ends.
    for (const size_t place : GetXMLData<std::vector<int>>(untold, "Places", RefuseElement))
        if (place < events.m_listEvent.size()) events.m_listHappenEvent.push_back(events.m_listEvent[place]);
    // WriteEvents stores the duel's data only along with untold events, so it is looked for only
    // when some were found.
    if (!events.m_listHappenEvent.empty()) DuelAttributes(Reader(untold));
}

// m_marryKing is "MarryKing".
void RelationAttributes(auto attribute, RelationshipInfo& relation) {
    // Drops the first two characters and raises the third, so the names of the struct's members
    // are part of the record's format. A new member is saved and loaded without further code,
    // provided its name has that prefix.
    ForEachDataMember<RelationshipInfo>([&](std::string_view name, auto member) {
        attribute(ToUpper(name.substr(2, 1)).append(name.substr(3)), relation.*member);
    });
}

void WriteRelations(pugi::xml_node body) {
    for (const auto& [name, relation] : World::Current().ListRelation)
        RelationAttributes(Writer(body.append_child("Relation")), *relation);
}

void ReadRelations(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("Relation")) {
        auto relation = std::make_shared<RelationshipInfo>();
        RelationAttributes(Reader(element), *relation);
        // The name is the key and comes from the attributes, so the relation can be entered only
        // after they are read.
        World::Current().ListRelation.Set(relation->m_name, relation);
    }
}

// An element with one attribute of its own name; none for no counts.
void WriteCounts(pugi::xml_node body, const char* name, const Counts& counts, char separator) {
    if (!counts.empty()) SetXMLData(body.append_child(name), name, ToText(counts, separator));
}

// Looks for an attribute with the element's own name, as WriteCounts writes it. For a missing
// element both the name and the value are empty, so the text handed on is empty, too.
void ReadCounts(pugi::xml_node element, Counts& counts, char separator) {
    FromText(element.attribute(element.name()).value(), counts, separator);
}

void WriteSpecialAttacks(pugi::xml_node body) {
    WriteCounts(body, "GeneralMustKillMagic", World::Current().GeneralMustKillMagic, ',');
}

// The text is a list of pairs, so an odd number of parts means that one half is missing: four
// parts pass, three are refused.
void CheckSpecialAttacks(pugi::xml_node body) {
    const pugi::xml_node element = body.child("GeneralMustKillMagic");
    if (GetXMLData<Names>(element, element.name()).size() % 2) RefuseElement(element, "必杀技不成对");
}

void ReadSpecialAttacks(pugi::xml_node body) {
    ReadCounts(body.child("GeneralMustKillMagic"), World::Current().GeneralMustKillMagic, ',');
}

void WriteEnchantments(pugi::xml_node body) {
    for (const auto& [general, levels] : World::Current().DicEnchant) {
        const pugi::xml_node element = body.append_child("Enchant");
        SetXMLData(element, "Name", general);
        // The attribute has to bear the element's name, because ReadEnchantments takes it in
        // through ReadCounts. The separator must be the same there as well.
        SetXMLData(element, "Enchant", ToText(levels, '|'));
    }
    WriteCounts(body, "EnchantMaterials", World::Current().DicEnchantMaterials, '|');
}

void ReadEnchantments(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("Enchant"))
        ReadCounts(element, World::Current().DicEnchant[element.attribute("Name").value()], '|');
    ReadCounts(body.child("EnchantMaterials"), World::Current().DicEnchantMaterials, '|');
}

void WriteOwnFaces(pugi::xml_node body) {
    const Names& generals = OwnFaces::Instance().Generals;
    if (!generals.empty()) SetXMLData(body.append_child("OwnFaces"), "Generals", generals);
}

void ReadOwnFaces(pugi::xml_node body) {
    // The list is replaced as a whole, not added to.
    OwnFaces::Instance().Generals = GetXMLData<Names>(body.child("OwnFaces"), "Generals");
}

// Writing and reading share this list, so an attribute added here is both saved and loaded.
void ChallengeAttributes(auto attribute) {
    World& world = World::Current();
    attribute("FuBenID", world.FuBenID);
    attribute("FuBenBackupIndex", world.FuBenBackupIndex);
    attribute("FuBenYears", world.FuBenYears);
    attribute("FuBenGenerals", world.FuBenGenerals);
    attribute("FuBenCompleteGenerals", world.FuBenCompleteGenerals);
}

void WriteChallenge(pugi::xml_node body) {
    ChallengeAttributes(Writer(body.append_child("Fuben")));
}

void ReadChallenge(pugi::xml_node body) {
    ChallengeAttributes(Reader(body.child("Fuben")));
}

void WriteAccounts(pugi::xml_node body) {
    const Accounts& accounts = Accounts::Instance();
    // INT_MIN as the year marks accounts that have nothing to save.
    if (accounts.Year != INT_MIN) WriteAttributes(body.append_child("Accounts"), accounts);
}

void ReadAccounts(pugi::xml_node body) {
    ReadAttributes(body.child("Accounts"), Accounts::Instance());
}

void WriteAnnals(pugi::xml_node body) {
    const Annals& annals = Annals::Instance();
    // Without entries the whole element is left out, the Flag included.
    if (annals.Written.empty()) return;
    pugi::xml_node element = body.append_child("Annals");
    SetXMLData(element, "Flag", annals.Flag);
    for (const Annal& annal : annals.Written) WriteAttributes(element.append_child("Annal"), annal);
}

void ReadAnnals(pugi::xml_node body) {
    Annals& annals = Annals::Instance();
    ReadXMLData(body.child("Annals"), "Flag", annals.Flag, RefuseElement);
    // Each entry is appended and then filled in place, in the order of the record. Entries already
    // in Written stay, so it has to be empty before loading.
    for (pugi::xml_node element : body.child("Annals").children("Annal"))
        ReadAttributes(element, annals.Written.emplace_back());
}

void WriteTidings(pugi::xml_node body) {
    for (const Tiding& tiding : Tidings::Instance().Heard) WriteAttributes(body.append_child("Tiding"), tiding);
}

// Appends in the order in which WriteTidings went through Heard, so the sequence survives saving
// and loading.
void ReadTidings(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("Tiding"))
        ReadAttributes(element, Tidings::Instance().Heard.emplace_back());
}

// The numbers place these sections among those registered elsewhere: the carried items at 1070
// need the enchantments of 1000 before them. A new section needs a number behind everything it
// builds on. Rows without field names give order, write and read, and have no check.
const RecordSection::Registration Sections[] = {
    {{.order = 100, .write = WriteMisc, .read = ReadMisc, .check = CheckMisc}},
    {{.order = 400, .write = WriteRoads, .read = ReadRoads, .check = CheckRoads}},
    {{.order = 700, .write = WriteEvents, .read = ReadEvents, .comesAgain = "UntoldEvents"}},
    {{800, WriteRelations, ReadRelations}},
    {{.order = 900, .write = WriteSpecialAttacks, .read = ReadSpecialAttacks, .check = CheckSpecialAttacks}},
    {{1000, WriteEnchantments, ReadEnchantments}},
    {{1050, WriteOwnFaces, ReadOwnFaces}},
    {{.order = 1060, .write = WriteAccounts, .read = ReadAccounts, .comesAgain = "Accounts"}},
    {{1065, WriteAnnals, ReadAnnals}},
    {{.order = 1067, .write = WriteTidings, .read = ReadTidings, .comesAgain = "Tiding"}},
    {{1100, WriteChallenge, ReadChallenge}},
};

} // namespace
