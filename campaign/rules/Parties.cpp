#include "campaign/rules/Parties.h"

#include "campaign/rules/Challenge.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Scouting.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

namespace {

constexpr int DoubtfulBelow = 35; // percent, that a party takes its target
constexpr int WorthTelling = 50;  // of a friendship that a march would end

int MenOf(const Names& generals) {
    int men = 0;
    for (const std::string& name : generals) men += General(name).Men();
    return men;
}

int ChanceAt(const CityInfo& city, const ArmyInfo& army) {
    return ChanceToWin(army.Generals, city.Generals);
}

std::string DoubtsOfHope(const ArmyInfo& army, const CityInfo& target) {
    if (target.King().empty() || target.King() == World::Current().CurrentKing) return "";
    if (MenOf(army.Generals) == 0) return "军中无一兵一卒。";
    const int chance = ChanceAt(target, army);
    return chance < DoubtfulBelow ? "此去" + WordOnChance(chance) + "。" : "";
}

std::string DoubtsOfWay(const ArmyInfo& army, const Names& placesInTheWay) {
    if (MenOf(army.Generals) == 0) return "途中有战，军中却无一兵一卒。";
    Names names;
    for (const std::string& place : placesInTheWay) names.push_back(Utility::GetLanguageText(place));
    return fmt::format("此去途经{}，须先一战，{}，得胜则驻守其地。", Join(names, "、"),
                       WordOnChance(ChanceAt(City(placesInTheWay.front()), army)));
}

std::string DoubtsOfGate(const std::string& target, const Names& generals) {
    const auto gate = LuaDataManager::Fuben.Get(target);
    const auto opensIt = [&](const std::string& name) { return OpensGate(General(name), *gate); };
    if (!gate || std::ranges::any_of(generals, opensIt)) return "";
    return "入" + gate->City + "须主将携" + gate->Thing + "，军中无人携带。" + WordOnKey(*gate);
}

// What such a march would do between the two kings is the scripts' rule.
std::string DoubtsOfScripts(const std::string& target) {
    const Values answer = LuaFunctionHelper::CallHook("Leagues.Doubts", {target});
    return answer.empty() ? "" : answer.front().Text();
}

std::string WhatHolds(const CityInfo& city, const ArmyInfo& army) {
    const std::string& player = World::Current().CurrentKing;
    if (city.King() == player) return "";
    if (city.King().empty()) return GamePublic::Instance().CheckIsFuben(city.Name) ? SeenFromOutside(city) : "";
    const KingPtr king = DataManager::Instance().Kings.ValueOr(city.King());
    const int closeness = king ? king->GetCloseness(player) : 0;
    return WordOnChance(ChanceAt(city, army)) + "：" + LeadersSeen(city) +
           (closeness >= WorthTelling ? fmt::format("，友好{}，攻则成仇", closeness) : "");
}

} // namespace

std::string TellOfParty(const std::string& major, const Names& generals) {
    const std::string others = generals.size() == 1 ? "" : "等" + std::to_string(generals.size()) + "将";
    return Utility::GetLanguageText(major) + others + "率兵" + std::to_string(MenOf(generals));
}

std::string WhatAwaits(const ArmyInfo& army, const CityInfo& city) {
    const Names placesInTheWay = PlacesInTheWay(army, city.Name);
    if (placesInTheWay.empty()) return WhatHolds(city, army);
    const CityInfo& first = City(placesInTheWay.front());
    return "须先取" + Utility::GetLanguageText(first.Name) + "，" + WhatHolds(first, army);
}

std::string DoubtsAbout(const ArmyInfo& army, const std::string& target) {
    const CityInfo& city = City(target);
    const Names placesInTheWay = PlacesInTheWay(army, target);
    std::string doubts = placesInTheWay.empty() ? DoubtsOfHope(army, city) : DoubtsOfWay(army, placesInTheWay);
    if (King(World::Current().CurrentKing).CheckIsAlliance(city.King()))
        doubts += Utility::GetLanguageText(target) + "是盟国之地，攻之则盟约作废。";
    return doubts + DoubtsOfGate(target, army.Generals) + DoubtsOfScripts(target);
}
