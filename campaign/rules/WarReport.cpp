#include "campaign/rules/WarReport.h"

#include "config/Language.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

namespace {

enum LanguageText { WarWon = 221, WarLost = 222 };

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

// A side may have lost its last man and still hold out.
std::string WhyWon(const Party& own, const Party& enemy) {
    return enemy.generalsLeft ? "敌军退去" : fmt::format("敌将尽败，我军尚有{}将", own.generalsLeft);
}

std::string WhyLost(const Party& own, const Party& enemy) {
    if (own.generalsLeft) return fmt::format("我军尚有{}将，未分胜负便已退兵", own.generalsLeft);
    return fmt::format("我将尽败，敌军尚有{}将", enemy.generalsLeft) +
           (enemy.menLeft ? fmt::format("{}兵", enemy.menLeft) : "，兵卒虽尽，仍在死战");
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
    }
    for (const std::string& name : {war.GeneralName(loser), war.AideName(loser)})
        if (IsTaken(Known(name))) report.taken.push_back(Known(name));
    const auto left = [&](Side side) { return std::ranges::count_if(GeneralsOf(war, side), &GeneralInfo::IsActive); };
    report.outcome = fmt::format("敌军尚有{}将，我军尚有{}将", left(Side::Left), left(Side::Right));
    return report;
}

std::string Tell(const WarReport& report) {
    Names taken;
    for (const GeneralPtr& general : report.taken) taken.push_back(Utility::GetLanguageText(general->Name));
    const std::string names = Join(taken, "、");
    return Utility::GetLanguageText(report.hasWon ? WarWon : WarLost) + "\n" + report.outcome + "。" +
           (names.empty()   ? report.hasWon ? "敌将都走脱了。" : ""
            : report.hasWon ? "生擒" + names + "。"
                            : names + "被擒。");
}

std::string TellBriefly(const WarReport& report) {
    const auto& [enemy, own] = report.parties;
    Names taken;
    for (const GeneralPtr& general : report.taken) taken.push_back(Utility::GetLanguageText(general->Name));
    const std::string names = Join(taken, "、");
    return fmt::format("{}：歼敌{}，折兵{}", report.outcome, enemy.men - enemy.menLeft, own.men - own.menLeft) +
           (names.empty() ? "。" : report.hasWon ? "，生擒" + names + "。" : "，" + names + "被擒。");
}

WarWitness::WarWitness(const WarHandover& war) : m_war(war) {
    for (Side side : BothSides) {
        m_before[side] = LedBy(Known(war.GetMajorName(side)));
        m_before[side].men = war.MenFallen[side];
        for (const GeneralPtr& general : GeneralsOf(war, side)) {
            m_before[side].men += general->Men();
            m_fighters[side].push_back({general, general->IsActive, general->DPLose});
        }
    }
}

WarReport WarWitness::Report() const {
    WarReport report{.hasWon = HasWon(), .isOfWar = true, .parties = {PartyOf(Side::Left), PartyOf(Side::Right)}};
    const auto& [enemy, own] = report.parties;
    for (const Fighter& fighter : m_fighters[report.hasWon ? Side::Left : Side::Right])
        if (IsTaken(fighter.general)) report.taken.push_back(fighter.general);
    report.outcome = FateOfCity(m_war, report.hasWon);
    if (report.outcome.empty()) report.outcome = report.hasWon ? "敌军溃退" : "我军败走";
    report.reason = report.hasWon ? WhyWon(own, enemy) : WhyLost(own, enemy);
    return report;
}

bool WarWitness::HasWon() const {
    if (m_war.WarResult != WarHandover::NoResult) return m_war.WarResult == WarHandover::Win;
    if (m_war.WarType == WarHandover::ArmyEncounters) return m_war.RightArmy->State == ArmyInfo::Victorious;
    const Side holder = m_war.WarType == WarHandover::AttackCity ? Side::Left : Side::Right;
    return m_war.CityOf(holder)->King() == World::Current().CurrentKing;
}

Party WarWitness::PartyOf(Side side) const {
    Party party = m_before[side];
    for (const auto& [general, mayFight, battlesLost] : m_fighters[side]) {
        party.menLeft += general->Men();
        ++party.generals;
        party.generalsLeft += mayFight && general->DPLose == battlesLost;
    }
    party.menLeft = std::min(party.menLeft, party.men); // gods are soon whole again
    return party;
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
