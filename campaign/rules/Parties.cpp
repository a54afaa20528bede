/*
 * Puts into short Chinese phrases what the player should know of a party: its size, what stands in
 * its way and how a fight there would go. WhatAwaits gives one brief line, DoubtsAbout gathers the
 * warnings of the helpers, and a helper with nothing to say answers "", so that its part drops
 * out. When other places block the straight way, both judge the first of them instead of the
 * target, since the fight comes there.
 */
#include "campaign/rules/Parties.h"

#include "campaign/rules/Challenge.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Takeover.h"
#include "config/LuaDataManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"

#include <cmath>
#include <fmt/format.h>

namespace {

constexpr int WorthTelling = 50; // of a friendship that a march would end
constexpr int Doubtful = 25;     // percent; below that he is warned

std::string DoubtsOfWay(const Names& placesInTheWay, Names detour) {
    constexpr size_t MostNamed = 3;
    if (placesInTheWay.empty()) return "";
    const std::string doubts = "此去途经" + Join(placesInTheWay, "、") + "，须先一战，得胜则驻守其地。";
    if (detour.empty()) return doubts;
    // Settled before the list is cut: five places become three names and 等地, while three are named
    // in full without it.
    const std::string others = detour.size() > MostNamed ? "等地" : "";
    detour.resize(std::min(detour.size(), MostNamed));
    return doubts + "绕道" + Join(detour, "、") + others + "，可免此战。";
}

std::string DoubtsOfGate(const std::string& target, const Names& generals) {
    const auto gate = LuaDataManager::Fuben.Get(target);
    const auto opensIt = [&](const std::string& name) { return OpensGate(General(name), *gate); };
    // A missing gate must be ruled out first, because the lambda dereferences it. One general who
    // opens it is enough to end the doubt.
    if (!gate || std::ranges::any_of(generals, opensIt)) return "";
    return "入" + gate->City + "须主将携" + gate->Thing + "，军中无人携带。" + WordOnKey(*gate);
}

// What a march there would do between the two kings is the scripts' rule.
std::string DoubtsOfScripts(const CityInfo& city) {
    return LuaFunctionHelper::AskHook("Leagues.Doubts", {city.Name}).Text();
}

// Against those who are there now, behind their walls.
int ChanceAgainst(const CityInfo& city, const ArmyInfo& army) {
    // The defence goes in with a minus sign because the lead is counted from the army's side.
    return ChanceInField(LeadInField(army.Generals, city.Generals, -city.Defense));
}

// Not when it follows others there: together they may do it.
std::string DoubtsOfGarrison(const ArmyInfo& army, const CityInfo& city) {
    const int chance = ChanceAgainst(city, army);
    // A chance of exactly 25 passes without a warning, 24 does not.
    if (chance >= Doubtful || FindArmyBoundFor(city)) return "";
    return "<color=#AD3628>" + city.Name + "守军强于此军，" + WordOnChance(chance) + "。</color>";
}

// How strong it is, and whom an attack there would anger; or what opens the gate.
std::string WordOnTarget(const ArmyInfo& army, const CityInfo& city) {
    if (const auto gate = LuaDataManager::Fuben.Get(city.Name)) return WordOnGate(*gate);
    const KingPtr king = DataManager::Instance().Kings.ValueOr(city.King());
    if (!king || king->Name == army.King) return "";
    const int closeness = king->GetCloseness(army.King);
    const int chance = ChanceAgainst(city, army);
    const std::string word = WordOnChance(chance);
    return (chance < Doubtful ? "<color=#F2A08A>" + word + "</color>" : word) +
           (closeness >= WorthTelling ? fmt::format("，友好{}，攻则成仇", closeness) : "");
}

} // namespace

// `generals` includes the major, so the number is that of the whole party; with one name it is
// dropped.
std::string TellOfParty(const std::string& major, const Names& generals) {
    const std::string others = generals.size() == 1 ? "" : "等" + std::to_string(generals.size()) + "将";
    return major + others + "率兵" + std::to_string(DataManager::Instance().CountMen(generals));
}

std::string TellOfStray(const ArmyInfo& army) {
    const std::string refuge = FindRefuge(army);
    return fmt::format("{}部败退，正奔{}，而其地已属他人！点其军，{}。", army.Major, army.CityTo,
                       refuge.empty() ? "可改道" : "改道" + refuge);
}

std::string WhatAwaits(const ArmyInfo& army, const CityInfo& city, const Names& detour) {
    // A given detour leads around these places, so they are not looked up and the target itself is
    // judged.
    const Names placesInTheWay = detour.empty() ? PlacesInTheWay(army, city.Name) : Names();
    const CityInfo& first = placesInTheWay.empty() ? city : City(placesInTheWay.front());
    // The number covers the stop that is already named: with two places the first is followed by
    // 等2城.
    const std::string stops = detour.size() > 1 ? fmt::format("等{}城", detour.size()) : "";
    Names words{!detour.empty()           ? "绕道" + detour.front() + stops
                : !placesInTheWay.empty() ? "须先攻取" + first.Name
                                          : "",
                WordOnTarget(army, first)};
    std::erase(words, "");
    return Join(words, "，");
}

std::string DoubtsAbout(const ArmyInfo& army, const std::string& target, const Names& detour) {
    const CityInfo& city = City(target);
    // Asked even when there is a detour, as the warning names both the places and the way around
    // them.
    const Names placesInTheWay = PlacesInTheWay(army, target);
    const CityInfo& first = placesInTheWay.empty() ? city : City(placesInTheWay.front());
    // A place without owner at the end of an open way takes no fight, so neither missing soldiers
    // nor a garrison is mentioned.
    const bool hasToFight = !placesInTheWay.empty() || !(city.King().empty() || city.King() == army.King);
    std::string doubts = DoubtsOfWay(placesInTheWay, detour);
    if (hasToFight && army.SoldierNum() == 0) doubts += "军中无一兵一卒。";
    if (King(World::Current().CurrentKing).CheckIsAlliance(city.King()))
        doubts += target + "是盟国之地，攻之则盟约作废。";
    doubts += DoubtsOfGate(target, army.Generals) + DoubtsOfScripts(first);
    // Over the detour the army comes to the target without touching the first place, so the
    // scripts are asked about the target too, unless one king owns both.
    if (!detour.empty() && first.King() != city.King()) doubts += DoubtsOfScripts(city);
    return hasToFight ? DoubtsOfGarrison(army, first) + doubts : doubts;
}
