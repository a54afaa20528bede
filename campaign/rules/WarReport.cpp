#include "campaign/rules/WarReport.h"

#include "campaign/rules/Duels.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"
#include "world/chronicle/Accounts.h"

#include <fmt/format.h>

namespace {

using Fate = WarReport::Fate;
using Party = WarReport::Party;

GeneralPtr Known(const std::string& name) {
    return DataManager::Instance().Generals.ValueOr(name);
}

Party LedBy(const GeneralPtr& leader) {
    const KingPtr force = leader ? DataManager::Instance().Kings.ValueOr(leader->King()) : nullptr;
    return {.leader = leader, .flag = force ? force->FlagNum : -1};
}

bool IsTaken(const GeneralPtr& general) {
    return general && !general->Prisoner().empty() && Known(general->Name); // a guard is gone after his war
}

// The winner's are free again when the war is over.
Fate FateOf(const GeneralInfo& general, bool isTaken, bool isBeaten, bool hasWon) {
    if (isTaken) return hasWon ? Fate::Freed : Fate::Taken;
    if (isBeaten) return hasWon ? Fate::Wounded : Fate::Fled;
    return IsHealthy(general) ? Fate::Fit : Fate::Wounded;
}

void PutWorstFirst(std::vector<WarReport::Fighter>& fighters) {
    std::ranges::stable_sort(fighters, std::greater(), &WarReport::Fighter::fate);
}

const std::vector<WarReport::Fighter>& LosersOf(const WarReport& report) {
    return report.parties[report.hasWon ? Side::Left : Side::Right].fighters;
}

std::string NamesOfTaken(const WarReport& report) {
    Names taken;
    for (const auto& [general, fate] : LosersOf(report))
        if (fate == Fate::Taken) taken.push_back(Utility::GetLanguageText(general->Name));
    return Join(taken, "、");
}

// A side may have lost its last man and still hold out.
std::string WhyWon(const Party& own, const Party& enemy) {
    return enemy.generalsLeft ? "敌军退去" : fmt::format("敌将尽败，我军尚有{}将", own.generalsLeft);
}

std::string WhyLost(const Party& own, const Party& enemy) {
    if (own.generalsLeft) return fmt::format("我军尚有{}将，未分胜负便已退兵", own.generalsLeft);
    return fmt::format("我将尽败，敌军尚有{}将", enemy.generalsLeft) +
           (enemy.menLeft ? fmt::format("{}兵", enemy.menLeft) : "，兵卒虽尽，仍在死战");
}

std::string Named(const std::string& cause) {
    const auto force = LuaDataManager::Force.Get(cause);
    return Utility::GetLanguageText(force ? force->Name : cause);
}

std::string Heaviest(const std::map<std::string, int>& losses) {
    const auto heaviest = std::ranges::max_element(losses, {}, &std::pair<const std::string, int>::second);
    return heaviest == losses.end() || heaviest->second == 0 ? "" : heaviest->first;
}

// "18兵亡于「驷介」，9兵亡于齐技击，余5兵亡于他故；主将伤于匡章". fallen: of his men, whom the words add up to.
std::string WordOnCause(Losses losses, int men, int fallen, bool hasFallen) {
    constexpr size_t MostNamed = 2;
    constexpr int HeavyParts = 4; // of the men
    int rest = fallen;
    Names words;
    while (words.size() < MostNamed && fallen * HeavyParts >= men) {
        const std::string cause = Heaviest(losses.men);
        const int count = cause.empty() ? 0 : std::exchange(losses.men[cause], 0);
        if (count == 0 || (!words.empty() && count * HeavyParts < fallen)) break;
        words.push_back(std::to_string(count) + (cause == Losses::Flight ? "兵逃散" : "兵亡于" + Named(cause)));
        rest -= count;
    }
    if (!words.empty() && rest > 0) words.push_back(fmt::format("余{}兵亡于他故", rest));
    const std::string blow = hasFallen ? Heaviest(losses.health) : "";
    return Join(words, "，") + (blow.empty() ? "" : (words.empty() ? "" : "；") + ("主将伤于" + Named(blow)));
}

// Whom the player has held in a place that falls: "，狱中Pang归敌".
std::string PrisonersLost(const WarHandover& war) {
    constexpr size_t MostNamed = 3;
    Names held;
    if (war.WarType != WarHandover::CityBeAttacked) return "";
    for (const auto& [name, general] : DataManager::Instance().Generals)
        if (general->City() == war.RightCity && general->Prisoner() == World::Current().CurrentKing)
            held.push_back(Utility::GetLanguageText(name));
    const std::string others = held.size() > MostNamed ? fmt::format("等{}人", held.size()) : "";
    held.resize(std::min(held.size(), MostNamed));
    return held.empty() ? "" : "，狱中" + Join(held, "、") + others + "归敌";
}

} // namespace

WarReport ReportOfBattle(const WarHandover& war, PerSide<int> menLeft) {
    const bool hasWon = war.WarResult == WarHandover::Win;
    const Side loser = hasWon ? Side::Left : Side::Right;
    WarReport report{.hasWon = hasWon};
    for (Side side : BothSides) {
        report.parties[side] = LedBy(Known(war.GeneralName(side)));
        report.parties[side].men = war.MenBefore[side];
        report.parties[side].menLeft = menLeft[side];
        report.parties[side].called = war.MenCalled[side];
        for (const GeneralPtr& general : GeneralsOf(war, side))
            report.parties[side].fighters.push_back(
                {general, FateOf(*general, IsTaken(general), !general->IsActive, false)});
        PutWorstFirst(report.parties[side].fighters);
    }
    const GeneralPtr beaten = Known(war.GeneralName(loser));
    if (beaten) report.outcome = Utility::GetLanguageText(beaten->Name) + (IsTaken(beaten) ? "被擒" : "败走");
    const auto left = [&](Side side) { return std::ranges::count_if(GeneralsOf(war, side), &GeneralInfo::IsActive); };
    report.reason = fmt::format("敌军尚有{}将，我军尚有{}将", left(Side::Left), left(Side::Right));
    report.cause =
        WordOnCause(war.Lost.right, war.MenBefore.right, war.MenBefore.right - menLeft.right, !hasWon && !war.IsEscape);
    return report;
}

std::string TellBriefly(const WarReport& report) {
    const auto& [enemy, own] = report.parties;
    const std::string names = NamesOfTaken(report);
    return fmt::format("{}：歼敌{}，折兵{}", report.outcome, enemy.men - enemy.menLeft, own.men - own.menLeft) +
           (names.empty()   ? "。"
            : report.hasWon ? "，生擒" + names + "。"
                            : "，" + names + "被擒。");
}

WarWitness::WarWitness(const WarHandover& war)
    : m_war(war), m_cityIfWon(FateOfCity(war, true)), m_cityIfLost(FateOfCity(war, false) + PrisonersLost(war)) {
    for (Side side : BothSides) {
        m_before[side] = LedBy(Known(war.GetMajorName(side)));
        m_before[side].men = war.MenFallen[side];
        for (const GeneralPtr& general : GeneralsOf(war, side)) {
            m_before[side].men += general->Men();
            m_fighters[side].push_back({general, general->IsActive, IsTaken(general), general->DPLose});
        }
    }
}

WarReport WarWitness::Report() const {
    const bool hasWon = HasWon();
    WarReport report{
        .hasWon = hasWon, .isOfWar = true, .parties = {PartyOf(Side::Left, !hasWon), PartyOf(Side::Right, hasWon)}};
    const auto& [enemy, own] = report.parties;
    if (!World::Current().IsTournament()) Accounts::Instance().Dead += own.men - own.menLeft;
    report.hasHarried = !hasWon && m_war.WarType == WarHandover::AttackCity && own.generalsLeft > 0 &&
                        own.men - own.menLeft <= enemy.men - enemy.menLeft;
    report.outcome = hasWon ? m_cityIfWon : m_cityIfLost;
    if (report.outcome.empty()) report.outcome = report.hasWon ? "敌军溃退" : "我军败走";
    report.reason = report.hasWon ? WhyWon(own, enemy) : WhyLost(own, enemy);
    report.cause = WordOnCause(m_war.LostInWar.right, own.men, own.men - own.menLeft,
                               !hasWon && !m_war.IsEscape && own.generals == 1);
    return report;
}

bool WarWitness::HasWon() const {
    if (m_war.WarResult != WarHandover::NoResult) return m_war.WarResult == WarHandover::Win;
    if (m_war.WarType == WarHandover::ArmyEncounters) return m_war.RightArmy->State == ArmyInfo::Victorious;
    const Side holder = m_war.WarType == WarHandover::AttackCity ? Side::Left : Side::Right;
    return m_war.CityOf(holder)->King() == World::Current().CurrentKing;
}

Party WarWitness::PartyOf(Side side, bool hasWon) const {
    Party party = m_before[side];
    for (const Fighter& fighter : m_fighters[side]) {
        const GeneralPtr& general = fighter.general;
        party.menLeft += general->Men();
        const bool isTaken = fighter.isTaken || IsTaken(general);
        const Fate fate = FateOf(*general, isTaken, fighter.IsBeaten(), hasWon);
        ++party.generals;
        party.generalsLeft += fate != Fate::Fled && fate != Fate::Taken;
        party.fighters.push_back({general, fate});
    }
    PutWorstFirst(party.fighters);
    party.menLeft = std::min(party.menLeft, party.men); // gods are soon whole again
    return party;
}

bool IsDearVictory(int men, int menLeft) {
    return menLeft * 4 < men;
}

std::string FateOfCity(const WarHandover& war, bool hasWon) {
    const bool isOurs = war.WarType == WarHandover::CityBeAttacked;
    if (!isOurs && war.WarType != WarHandover::AttackCity) return "";
    const std::string& name = isOurs ? war.RightCity : war.LeftCity;
    const std::string title = City(name).IsCapital() ? "国都" : "";
    const bool isGods = GamePublic::Instance().IsGod(City(name).King()); // who keep it when they are beaten
    return title + Utility::GetLanguageText(name) +
           (isOurs    ? hasWon ? "守住了" : "失守"
            : !hasWon ? "未能攻下"
            : isGods  ? "乃神灵所居，不可久留"
                      : "已归我有");
}
