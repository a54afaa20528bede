/*
 * Turns conquests, downfalls and submissions into lines of text for three places: Tidings at once,
 * MapNews as Deeds that wait to be shown, and Annals for the player's own story. The public
 * functions choose kind and wording by comparing the names with the current king, and Note builds
 * the Deed. Realms are looked up through their king in Kings, so a deed has to be reported before
 * he leaves the registry. The waiting news is also written to the records and read back from them.
 */
#include "campaign/rules/Deeds.h"

#include "campaign/rules/CampaignClock.h"
#include "campaign/rules/MapNews.h"
#include "config/LuaDataManager.h"
#include "records/RecordSection.h"
#include "records/RecordXml.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/chronicle/Annals.h"
#include "world/chronicle/Tidings.h"

namespace {

// 0 for a king who isn't in the registry, which is why deeds take their flags while both realms
// still stand.
int FlagOf(const std::string& king) {
    const KingPtr force = DataManager::Instance().Kings.ValueOr(king);
    return force ? force->FlagNum : 0;
}

// Falls back on the king's own name with 之国 when his flag has no entry or an empty text.
std::string RealmOf(const std::string& king) {
    const auto flag = LuaDataManager::ThingsFlags.Get(std::to_string(FlagOf(king)));
    return flag && !flag->FLAGS.empty() ? flag->FLAGS : king + "之国";
}

// Months on one running count, so that the difference of two is right across the end of a year
// too.
int PresentMonth() {
    return World::Current().CurrentYear * CampaignClock::Months + World::Current().CurrentMonth;
}

void Note(Deed::Kind kind, std::string title, const std::string& victor, const std::string& loser) {
    // Only these kinds bring a person before the player. For the others, and for a loser who isn't
    // among the generals, the deed's ruler stays empty.
    const bool isShown = kind == Deed::Captive || kind == Deed::Submission || kind == Deed::RealmFalls;
    const bool isKnown = DataManager::Instance().Generals.Contains(loser);
    // Has to come before the push below, which moves the title away.
    Tidings::Instance().Note(title + "。"); // at once: others may have to be shown before it
    MapNews::Instance().Deeds.push_back(
        {kind, std::move(title), FlagOf(victor), FlagOf(loser), isShown && isKnown ? loser : "", PresentMonth()});
}

// He flees from a place that is now the player's.
bool IsDrivenOut(const std::string& ruler) {
    const ArmyPtr army = DataManager::Instance().FindArmyOf(ruler);
    const CityPtr lost = army ? DataManager::Instance().Citys.ValueOr(army->CityFrom) : nullptr;
    return lost && lost->King() == World::Current().CurrentKing;
}

// By the player: he has its ruler or its capital, or has just taken a place of his.
bool HasEnded(const std::string& ruler) {
    // Captivity decides alone: a ruler held by another king doesn't count as ended by the player,
    // even if the player has his capital. Only for a free or unknown ruler are the other signs
    // asked, one after another.
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(ruler);
    if (general && !general->Prisoner().empty()) return general->Prisoner() == World::Current().CurrentKing;
    if (IsDrivenOut(ruler)) return true;
    const auto isCapitalOurs = [flag = FlagOf(ruler)](const auto& entry) {
        return entry.second->King() == World::Current().CurrentKing && EraInPlay::CapitalOf(entry.first) == flag;
    };
    if (std::ranges::any_of(DataManager::Instance().Citys, isCapitalOurs)) return true;
    const int player = FlagOf(World::Current().CurrentKing);
    // Looks at the deeds still waiting in MapNews, so a conquest counts here only until it leaves
    // that list.
    return std::ranges::any_of(MapNews::Instance().Deeds, [player, flag = FlagOf(ruler)](const Deed& deed) {
        const bool isConquest = deed.kind == Deed::Conquest || deed.kind == Deed::CapitalTaken;
        return isConquest && deed.victorsFlag == player && deed.losersFlag == flag;
    });
}

// The flag is read from Kings, so this must run while the fallen ruler is still there.
void NoteOwnFall(const std::string& ruler, const std::string& captor) {
    Annals::Instance().Flag = FlagOf(ruler);
    Annals::Instance().Note(captor.empty() ? "国亡" : "王虏于" + RealmOf(captor) + "，国亡");
}

// The king must be in the registry: an unknown one has flag 0, which would match any city whose
// CapitalOf is 0.
bool IsCapitalOf(const std::string& king, const std::string& city) {
    return DataManager::Instance().Kings.Contains(king) && EraInPlay::CapitalOf(city) == FlagOf(king);
}

// Ties the name of each element to its list. Writing and reading both walk this table, so a kind
// of line added here is saved and loaded alike.
constexpr std::pair<const char*, Names MapNews::*> Lines[] = {
    {"Succession", &MapNews::Successions}, {"PlaceTaken", &MapNews::PlacesTaken}, {"Passing", &MapNews::Passing}};

void WriteNews(pugi::xml_node body) {
    const MapNews& news = MapNews::Instance();
    for (const Deed& deed : news.Deeds) WriteAttributes(body.append_child("Deed"), deed);
    for (const auto& [kind, lines] : Lines)
        for (const std::string& line : news.*lines) SetXMLData(body.append_child(kind), "Line", line);
}

// Adds to the lists without emptying them first.
void ReadNews(pugi::xml_node body) {
    MapNews& news = MapNews::Instance();
    for (pugi::xml_node element : body.children("Deed"))
        ReadAttributes(element, news.Deeds.emplace_back(), RefuseElement);
    for (const auto& [kind, lines] : Lines)
        for (pugi::xml_node element : body.children(kind))
            (news.*lines).push_back(GetXMLData<std::string>(element, "Line"));
}

// Constructing this object is what registers the two functions.
const RecordSection::Registration Section({.order = 1120, .write = WriteNews, .read = ReadNews});

} // namespace

// A place taken from nobody, with an empty loser, leaves no trace. The player's gains become a
// deed and an entry in the annals; of his losses only a capital does, while any other place gets
// just a line in the tidings.
void NoteConquest(const std::string& city, const std::string& victor, const std::string& loser) {
    const std::string& player = World::Current().CurrentKing;
    const bool isCapital = City(city).IsCapital();
    if (victor == player && !loser.empty()) {
        // His own capital of the era's beginning is won back only if the city isn't a capital now;
        // otherwise it is told as one that was stormed.
        const bool isOwn = !isCapital && IsCapitalOf(player, city);
        const std::string what = isOwn ? "收复国都" : isCapital ? "攻克国都" : "攻克";
        Note(isOwn || isCapital ? Deed::CapitalTaken : Deed::Conquest, what + city, victor, loser);
        Annals::Instance().NoteCity(city);
    } else if (loser == player) {
        Tidings::Instance().Note(RealmOf(victor) + "取我" + city + "。");
        if (!isCapital) return;
        Note(Deed::CapitalLost, "国都" + city + "失守", victor, loser);
        Annals::Instance().Note("失国都" + city);
    }
}

bool NoteCapitalAbroad(const std::string& city, const std::string& victor, const std::string& loser) {
    const bool isLosers = IsCapitalOf(loser, city);
    if (!isLosers && !IsCapitalOf(victor, city)) return false;
    // Between realms 蜀 and 魏 the title reads 蜀破魏都洛阳. Where realm and city share a name, the realm
    // is left out, so that it isn't said twice.
    const std::string realm = RealmOf(loser) == city ? "" : RealmOf(loser) + "都"; // a tribe may bear its place's name
    const std::string what = isLosers ? "破" + realm : "收复国都";
    Note(Deed::CapitalTaken, RealmOf(victor) + what + city, victor, loser);
    return true;
}

void DropOldConquests() {
    // A conquest of month 10 stays through month 11 and goes in month 12. Other kinds wait however
    // long it takes, a capital taken among them.
    std::erase_if(MapNews::Instance().Deeds,
                  [](const Deed& deed) { return deed.kind == Deed::Conquest && PresentMonth() - deed.month > 1; });
}

// Three outcomes: the player's own fall goes to the annals alone; a realm without heir falls; a
// ruler with an heir is told of here only if the player holds him captive.
void NoteDownfall(const std::string& ruler, bool hasHeir) {
    const std::string& player = World::Current().CurrentKing;
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(ruler);
    if (ruler == player) return NoteOwnFall(ruler, general ? general->Prisoner() : "");
    if (!hasHeir) {
        const std::string realm = RealmOf(ruler), captor = general ? general->Prisoner() : "";
        // A captor of the same name as the ruler is not taken for a conqueror, or the realm would
        // be said to have destroyed itself.
        const bool isOurs = HasEnded(ruler), isTakenByOther = !isOurs && !captor.empty() && captor != ruler;
        if (isOurs) Annals::Instance().NoteRealm(realm);
        Note(Deed::RealmFalls,
             isOurs           ? "灭" + realm
             : isTakenByOther ? RealmOf(captor) + "灭" + realm
                              : realm + "亡",
             player, ruler);
    } else if (general && general->Prisoner() == player) {
        Note(Deed::Captive, "生擒" + ruler, player, ruler);
        Annals::Instance().Note("获" + ruler);
    }
}

// Between two other kings this is told as the fall of a realm, and the annals stay silent.
void NoteSubmission(const std::string& ruler, const std::string& to) {
    const bool isToPlayer = to == World::Current().CurrentKing;
    if (!isToPlayer) return Note(Deed::RealmFalls, RealmOf(ruler) + "举国降" + RealmOf(to), to, ruler);
    Annals::Instance().Note(RealmOf(ruler) + "来降");
    Note(Deed::Submission, RealmOf(ruler) + "举国来降", to, ruler);
}
