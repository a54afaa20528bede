/*
 * Turns the state of a battle or a war into figures and Chinese sentences for the player, who is
 * the right side throughout. ReportOfBattle and ReportOfWar build a Party for each side through
 * PartyOf, then derive outcome, reason and cause from the two. TellBriefly, TollOf and
 * HasCostDearly read a finished report. Fates come from the prisoner marks and IsActive flags of
 * the generals themselves, so a war has to be reported before its settlement clears those marks.
 */
#include "campaign/rules/WarReport.h"

#include "campaign/rules/Duels.h"
#include "campaign/rules/War.h"
#include "engine/Strings.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"
#include "world/World.h"

#include <fmt/format.h>

namespace {

using Fate = WarReport::Fate;
using Party = WarReport::Party;

GeneralPtr Known(const std::string& name) {
    return DataManager::Instance().Generals.ValueOr(name);
}

bool IsTaken(const GeneralInfo& general) {
    return !general.Prisoner().empty() && !Utility::IsNamedAsGuard(general.Name); // who is gone after the war
}

// isSaved: his side has won the war, so that all come home.
Fate FateOf(const GeneralInfo& general, bool isSaved) {
    // The order of the tests counts: a captive is told as taken even if he is inactive or wounded
    // too. With isSaved, Taken becomes Freed and Fled becomes Wounded, so a side that has won the
    // war misses nobody.
    if (IsTaken(general)) return isSaved ? Fate::Freed : Fate::Taken;
    if (!general.IsActive) return isSaved ? Fate::Wounded : Fate::Fled;
    if (!IsHealthy(general)) return Fate::Wounded;
    return IsHurt(general) ? Fate::Scratched : Fate::Fit;
}

Party PartyOf(const WarHandover& war, Side side, const GeneralPtr& leader, bool isSaved) {
    const KingPtr force = leader ? DataManager::Instance().Kings.ValueOr(leader->King()) : nullptr;
    Party party{.leader = leader, .flag = force ? force->FlagNum : -1};
    for (const GeneralPtr& general : GeneralsOf(war, side))
        party.fighters.push_back({general, FateOf(*general, isSaved)});
    // Compares by the order of the enum, so moving a value in Fate changes whom the report lists
    // first.
    std::ranges::stable_sort(party.fighters, std::greater(), &WarReport::Fighter::fate);
    return party;
}

Party PartyOfWar(const WarHandover& war, Side side) {
    Party party = PartyOf(war, side, Known(war.GetMajorName(side)), side == war.Winner());
    for (const auto& [general, fate] : party.fighters) {
        ++party.generals;
        // On the winner's side this counts everybody, as FateOf gives it neither Fled nor Taken.
        party.generalsLeft += fate != Fate::Fled && fate != Fate::Taken;
        // Men of generals who fled or were taken count here as well.
        party.menLeft += general->Men();
    }
    party.called = war.CalledInWar[side];
    // Works back to the strength at the start, so that Fallen() gives MenFallen again. With 300
    // left, 150 fallen and 50 called, men is 400, and 400 + 50 - 300 is 150.
    party.men = party.menLeft + war.MenFallen[side] - party.called;
    return party;
}

const std::vector<WarReport::Fighter>& LosersOf(const WarReport& report) {
    return report.parties[report.hasWon ? Side::Left : Side::Right].fighters;
}

std::string NamesOfTaken(const WarReport& report) {
    Names taken;
    for (const auto& [general, fate] : LosersOf(report))
        if (fate == Fate::Taken) taken.push_back(general->Name);
    return Join(taken, "、");
}

// A side may have lost its last man and still hold out.
std::string WhyWon(const Party& own, const Party& enemy) {
    return enemy.generalsLeft ? "敌军退去" : fmt::format("敌将尽败，我军尚有{}将", own.generalsLeft);
}

std::string WhyLost(const Party& own, const Party& enemy) {
    // Generals left on a lost side mean that the player withdrew; otherwise the text tells what
    // the enemy still has.
    if (own.generalsLeft) return fmt::format("我军尚有{}将，未分胜负便已退兵", own.generalsLeft);
    return fmt::format("我将尽败，敌军尚有{}将", enemy.generalsLeft) +
           (enemy.menLeft ? fmt::format("{}兵", enemy.menLeft) : "，兵卒虽尽，仍在死战");
}

// Those that have cost anything, the heaviest first.
std::vector<std::pair<std::string, int>> Heaviest(const std::map<std::string, int>& losses) {
    std::vector<std::pair<std::string, int>> heaviest(losses.begin(), losses.end());
    std::erase_if(heaviest, [](const auto& loss) { return loss.second <= 0; });
    // Equal losses stay in the map's order, by name.
    std::ranges::stable_sort(heaviest, std::greater(), &std::pair<std::string, int>::second);
    return heaviest;
}

// "中反间：肥义忠诚98→48、李兑忠诚60→35".
std::string WordOnDoubts(const std::map<std::string, int>& loyaltyBefore) {
    Names words;
    for (const auto& [name, before] : loyaltyBefore)
        if (const GeneralPtr general = Known(name); general && general->Loyal() < before)
            words.push_back(fmt::format("{}忠诚{}→{}", name, before, general->Loyal()));
    return words.empty() ? "" : "中反间：" + Join(words, "、");
}

// "兵亡于「驷介」96、齐技击41、匡章20、弩手等9，逃散5".
std::string WordOnMen(std::map<std::string, int> losses, size_t mostNamed) {
    // Flight is told in a clause of its own. Setting it to 0 makes Heaviest drop it from the
    // causes.
    const int fled = std::exchange(losses[Losses::Flight], 0);
    auto felled = Heaviest(losses);
    const bool hasMore = felled.size() > mostNamed;
    // Folds the smallest losses into the last one named, so the total stays right; mostNamed must
    // be at least 1. With four named, 96, 41, 20, 6, 3 becomes 96, 41, 20, 9, and the 9 gets "等".
    // That last sum may exceed the one before it.
    for (; felled.size() > mostNamed; felled.pop_back()) felled[mostNamed - 1].second += felled.back().second;
    Names words;
    for (const auto& loss : felled)
        words.push_back(Utility::NameOfTroops(loss.first) + (hasMore && &loss == &felled.back() ? "等" : "") +
                        std::to_string(loss.second));
    return (words.empty() ? "" : "兵亡于" + Join(words, "、")) +
           (fled > 0 ? fmt::format("{}逃散{}", words.empty() ? "兵" : "，", fled) : "");
}

// Magics and special attacks, which wit decides, stand in 「」.
bool IsMagic(const std::string& cause) {
    return cause.starts_with("「");
}

std::string WordOnInstantKill(const std::string& cause) {
    return fmt::format("{}逊敌将，中{}一击致命", IsMagic(cause) ? "智" : "武", cause);
}

// Of his generals' loyalty, of his men, where many have fallen, and of the general: "兵逃散20；败于匡章".
std::string WordOnCause(const Losses& losses, const Party& party, bool hasFallen) {
    constexpr int HeavyParts = 4; // of the men
    Names words{WordOnDoubts(losses.loyalty)};
    // An empty first entry means that nobody's loyalty has dropped, which leaves room for four
    // causes instead of one.
    const size_t mostNamed = words.front().empty() ? 4 : 1; // one line holds it all
    // A quarter of the men is enough: of 400, 100 fallen are told and 99 are not. Men called in
    // meanwhile don't raise the threshold.
    if (party.Fallen() * HeavyParts >= party.men) words.push_back(WordOnMen(losses.men, mostNamed));
    if (hasFallen && losses.wasFelledAtOnce)
        words.push_back(WordOnInstantKill(losses.felledBy));
    else if (hasFallen && !losses.felledBy.empty())
        words.push_back("败于" + Utility::NameOfTroops(losses.felledBy));
    // Parts with nothing to say are empty strings, and would leave stray "；" in the joined line.
    std::erase(words, "");
    return Join(words, "；");
}

} // namespace

WarReport ReportOfBattle(const WarHandover& war, PerSide<int> menLeft) {
    const bool hasWon = war.Winner() == Side::Right;
    WarReport report{.hasWon = hasWon};
    for (Side side : BothSides) {
        // The war may go on after this battle, so isSaved is false even for the winner, and a
        // captive of his is told as taken.
        report.parties[side] = PartyOf(war, side, Known(war.GeneralName(side)), false);
        report.parties[side].men = war.MenBefore[side];
        report.parties[side].menLeft = menLeft[side];
        report.parties[side].called = war.MenCalled[side];
    }
    const GeneralPtr beaten = Known(war.GeneralName(Other(war.Winner())));
    if (beaten) report.outcome = beaten->Name + (IsTaken(*beaten) ? "被擒" : "败走");
    const auto left = [&](Side side) { return std::ranges::count_if(GeneralsOf(war, side), &GeneralInfo::IsActive); };
    report.reason = fmt::format("敌军尚有{}将，我军尚有{}将", left(Side::Left), left(Side::Right));
    // A general who escaped was not felled, so nobody is named as having beaten him.
    report.cause = WordOnCause(war.Lost.right, report.parties.right, !hasWon && !war.IsEscape);
    return report;
}

std::string TellBriefly(const WarReport& report) {
    // Relies on PerSide holding left before right; the left side is the enemy.
    const auto& [enemy, own] = report.parties;
    const std::string names = NamesOfTaken(report);
    Names facts;
    if (enemy.Fallen() > 0) facts.push_back(fmt::format("歼敌{}", enemy.Fallen()));
    // Own losses are told even when there are none, while an enemy without losses is passed over.
    facts.push_back(own.Fallen() > 0 ? fmt::format("折兵{}", own.Fallen()) : "未折一兵");
    if (!names.empty()) facts.push_back(report.hasWon ? "生擒" + names : names + "被擒");
    return report.outcome + "：" + Join(facts, "，") + "。";
}

WarReport ReportOfWar(const WarHandover& war) {
    const bool hasWon = war.Winner() == Side::Right;
    WarReport report{
        .hasWon = hasWon, .isOfWar = true, .parties = {PartyOfWar(war, Side::Left), PartyOfWar(war, Side::Right)}};
    const auto& [enemy, own] = report.parties;
    const auto beaten = [](const Party& party) { return party.generals - party.generalsLeft; };
    // Needs a lost attack on a place, a general still standing, and no more men or generals lost
    // than the holder; equal losses still count.
    report.hasHarried = !hasWon && war.CityOf(Side::Left) && own.generalsLeft > 0 && own.Fallen() <= enemy.Fallen() &&
                        beaten(own) <= beaten(enemy);
    report.outcome = FateOfCity(war, hasWon) + (hasWon ? "" : PrisonersLost(war));
    // Nothing has been said so far when no city was attacked, as in a war between two armies.
    if (report.outcome.empty()) report.outcome = hasWon ? "敌军溃退" : "我军败走";
    report.reason = hasWon ? WhyWon(own, enemy) : WhyLost(own, enemy);
    if (const CityPtr held = war.CityOf(Side::Left); held && !hasWon && held->Reservist > 0)
        report.reason += "；守军日日补兵，迟则复振";
    // One victor explains the defeat only where the player had a single general; with several, the
    // last to fall would stand for all.
    const bool hasFallenAlone = !hasWon && !war.IsEscape && own.generals == 1 && own.generalsLeft == 0;
    report.cause = WordOnCause(war.LostInWar.right, own, hasFallenAlone);
    return report;
}

bool IsDearVictory(int men, int menLeft) {
    // Fewer than a quarter are left: of 400 men, 99 make it dear and 100 do not. With no men to
    // begin with it is false.
    return menLeft * 4 < men;
}

bool HasCostDearly(const WarReport& report) {
    return IsDearVictory(report.parties.right.men, report.parties.right.menLeft);
}

std::string TollOf(const WarReport& report) {
    // Heavy losses go first, even when hasHarried is set as well.
    return HasCostDearly(report) ? "Dearly" : report.hasHarried ? "Lightly" : "";
}

std::string FateOfCity(const WarHandover& war, bool hasWon) {
    const CityPtr city = war.CityAttacked();
    if (!city) return "";
    // If the right side holds the city, the player defended it; otherwise he was the attacker, and
    // a win over gods gets words of its own.
    return (city->IsCapital() ? "国都" : "") + city->Name +
           (war.CityOf(Side::Right) ? hasWon ? "守住了" : "失守"
            : !hasWon               ? "未能攻下"
            : IsAgainstGods(war)    ? "乃神灵所居，不可久留" // they keep it when they are beaten
                                    : "已归我有");
}

std::string PrisonersLost(const WarHandover& war) {
    constexpr size_t MostNamed = 3;
    Names held;
    if (!war.CityOf(Side::Right)) return "";
    for (const auto& [name, general] : DataManager::Instance().Generals)
        if (general->City() == war.RightCity && general->Prisoner() == World::Current().CurrentKing)
            held.push_back(name);
    // Has to be built before the list is cut, since it tells the full number: of five held, three
    // are named, followed by "等5人".
    const std::string others = held.size() > MostNamed ? fmt::format("等{}人", held.size()) : "";
    held.resize(std::min(held.size(), MostNamed));
    return held.empty() ? "" : "，狱中" + Join(held, "、") + others + "归敌";
}
