/*
 * Tells the player in short texts what an event does to him. ChangesForPlayer hands each entry to
 * the Note overload for its record, which mostly compares the entry with the world as it stands,
 * so it has to run after the results were carried out. The notes gather in Changes and are then
 * joined into one line. PlacesDesertedBy and WordOnDeserted look ahead instead and belong before
 * the results, while the generals are still in their cities.
 */
#include "events/rules/EventChanges.h"

#include "engine/Strings.h"
#include "world/World.h"

using namespace HistoricalEventsDefine;

namespace {

// Filled by the Note overloads in the order of the entries. Most lists become one phrase each;
// others holds finished phrases, and captors is never shown but lets a later succession see who
// has risen in the same event.
struct Changes {
    Names dead, others, ready, struck, allies, foes, gifts, captors;
    OrderedMap<std::string, Names> joined; // by king
    int yearsOfLeague = 0;
};

const std::string& Player() {
    return World::Current().CurrentKing;
}

// False for an unknown city as well.
bool IsPlayersCity(const std::string& name) {
    const CityPtr city = DataManager::Instance().Citys.ValueOr(name);
    return city && city->King() == Player();
}

// Taken by what the event's own words tell, or has a place of its own on the screen.
void Note(Changes&, const auto&) {}

// When the player's own king is succeeded, the result has already made the heir CurrentKing, so it
// is the new king who is compared here.
void Note(Changes& changes, const KingUpData& succession) {
    // A captor only hands a place over to the king who has sent him.
    if (succession.NewKingName.Value == Player() && !Holds(changes.captors, succession.OldKingName.Value))
        changes.others.push_back(Player() + "即位，旧交、库藏与诸将的爵位皆不传");
}

// Goes by the general's present state: one who still serves is not told as dead, and an unknown
// name is skipped.
void Note(Changes& changes, const GeneralDeadData& death) {
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(death.Name.Value);
    if (general && !general->IsServing()) changes.dead.push_back(general->Name);
}

// Groups him under the king he serves now, not the one the entry names. A general who is his own
// king is left out, since he has come to nobody.
void Note(Changes& changes, const GeneralStatusData& joining) {
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(joining.Name.Value);
    const bool isForTheThrone = general && general->King() == general->Name;
    if (general && general->IsServing() && !isForTheThrone) changes.joined[general->King()].push_back(general->Name);
}

// He is remembered as a captor even if the city is not his now; the phrase about the city needs
// him to hold it.
void Note(Changes& changes, const KingStatusData& rising) {
    changes.captors.push_back(rising.Name.Value);
    const CityPtr city = DataManager::Instance().Citys.ValueOr(rising.CityName.Value);
    if (city && city->King() == rising.Name.Value) changes.others.push_back(city->King() + "据" + city->Name + "自立");
}

void Note(Changes& changes, const CityMoraleData& elation) {
    if (IsPlayersCity(elation.Name.Value)) changes.ready.push_back(elation.Name.Value);
}

void Note(Changes& changes, const CityNatureData& disaster) {
    if (IsPlayersCity(disaster.Name.Value)) changes.struck.push_back(disaster.Name.Value);
}

// The city's flag picks the words, not the entry, so the text fits what the map shows now.
void Note(Changes& changes, const CityShowData& showing) {
    const CityPtr city = DataManager::Instance().Citys.ValueOr(showing.Name.Value);
    if (city) changes.others.push_back(city->Name + (city->IsHide ? "从地图上消失" : "出现在地图上"));
}

void Note(Changes& changes, const GeneralMoveData& move) {
    const ArmyPtr army = DataManager::Instance().FindArmyOf(move.Name.Value);
    // An army bound elsewhere does not count, so a refused march is not told by mistake. The move
    // concerns the player if the army is his or the city it heads for is.
    if (army && army->CityTo == move.CityName.Value && (army->King == Player() || IsPlayersCity(army->CityTo)))
        changes.others.push_back(move.Name.Value + "率部前往" + army->CityTo);
}

// It sours only the one who takes the other for his enemy, and still rules.
void Note(Changes& changes, const AllianceData& feud) {
    const KingPtr foe = DataManager::Instance().Kings.ValueOr(feud.King.Value);
    // Two feuds of one king against the player, over different cities for instance, name him once.
    if (foe && feud.EnemyKing.Value == Player() && !Holds(changes.foes, foe->Name)) changes.foes.push_back(foe->Name);
}

void Note(Changes& changes, const LeagueData& oath) {
    const std::string &king = oath.King.Value, &ally = oath.Ally.Value;
    if (king != Player() && ally != Player()) return;
    // Whichever side of the oath is not the player; the oath is told only if that king still has a
    // force and the alliance stands.
    const KingPtr other = DataManager::Instance().Kings.ValueOr(king == Player() ? ally : king);
    if (!other || !other->CheckIsAlliance(Player())) return; // he has fallen since
    changes.allies.push_back(other->Name);
    changes.yearsOfLeague = oath.Years.Value;
}

void Note(Changes& changes, const ThingAwardData& award) {
    changes.gifts.push_back("「" + award.Name.Value + "」");
}

// Whom a result takes away from where he is.
std::string Leaver(const auto&) {
    return "";
}

std::string Leaver(const GeneralDeadData& death) {
    return death.Name.Value;
}

std::string Leaver(const GeneralMoveData& move) {
    return move.Name.Value;
}

// One who joins the player is not counted as leaving, and an entry without a particular king is
// taken as joining the player.
std::string Leaver(const GeneralStatusData& joining) {
    return joining.KingName.Particular().empty() || joining.KingName.Value == Player() ? "" : joining.Name.Value;
}

} // namespace

std::string ChangesForPlayer(const Data& event) {
    Changes changes;
    for (const ConditionData& entry : event.ListCondition)
        VisitRecord(entry, [&](const auto& record) { Note(changes, record); });

    // The finished phrases come first, then one phrase for each list that is not empty. Two dead,
    // A and B, give "A、B亡故", and the phrases are parted by "；".
    Names lines = changes.others;
    const auto add = [&](const std::string& before, const Names& names, const std::string& after) {
        if (!names.empty()) lines.push_back(before + Join(names, "、") + after);
    };
    for (const auto& [king, names] : changes.joined) add("", names, king == Player() ? "来投" : "归" + king);
    add("", changes.dead, "亡故");
    add("", changes.ready, "兵马补满");
    add("", changes.struck, "人口兵马大减");
    add("与", changes.allies, "结盟" + std::to_string(changes.yearsOfLeague) + "年");
    add("与", changes.foes, "为敌");
    add("得到", changes.gifts, "，已收入库房");
    return Join(lines, "；");
}

std::string RulerIn(const Data& event) {
    // A succession goes before a gift or a choice in the same event, so the new king is shown even
    // if the player gets something too.
    if (const auto* succession = event.Find<KingUpData>()) return succession->NewKingName.Value;
    const bool isThePlayers =
        event.Find<ThingAwardData>() || std::ranges::any_of(event.ListCondition, [](const auto& entry) {
            const auto* king = entry.template Get<KingData>();
            return king && king->IsSelect.Type == DataBoolType::True;
        });
    return isThePlayers ? Player() : "";
}

Names PlacesDesertedBy(const Data& event) {
    Names leaving, places;
    for (const ConditionData& entry : event.ListCondition)
        VisitRecord(entry, [&](const auto& record) { leaving.push_back(Leaver(record)); });
    const auto leaves = [&](const std::string& general) { return Holds(leaving, general); };
    // One general who stays is enough to keep a city off the list. If A and B are in it and the
    // event kills A and sends B away, it is named; if it only kills A, it is not.
    for (const auto& [name, city] : DataManager::Instance().Citys)
        if (city->King() == Player() && std::ranges::all_of(city->Generals, leaves)) places.push_back(name);
    return places;
}

std::string WordOnDeserted(const Data& event) {
    const Names places = PlacesDesertedBy(event);
    if (places.empty()) return "";
    // Prisoners are mentioned once for the whole list, if at least one of the places has some.
    const bool hasPrisoners =
        std::ranges::any_of(places, [](const std::string& name) { return !City(name).Prisons().empty(); });
    return Join(places, "、") + "再无将镇守，将成无主之地" + (hasPrisoners ? "，狱中之人也会走脱" : "");
}
