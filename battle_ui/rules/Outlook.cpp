#include "battle_ui/rules/Outlook.h"

#include "campaign/rules/BattleOdds.h"
#include "campaign/rules/ComputedRest.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

#include <cmath>
#include <fmt/format.h>

namespace {

constexpr int MostPoints = 10;

std::string NameOfTroops(const std::string& force) {
    const auto row = LuaDataManager::Force.Get(force);
    return Utility::GetLanguageText(row ? row->Name : force);
}

// As a man would say it.
int Rounded(int men) {
    const int step = men >= 100 ? 10 : men >= 20 ? 5 : 1;
    return (men + step / 2) / step * step;
}

} // namespace

std::string InTenths(int percent) {
    constexpr const char* Tenths[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九"};
    const int tenths = (percent + 5) / 10;
    return tenths < 1 || tenths > 9 ? "" : fmt::format("约{}成", Tenths[tenths - 1]);
}

std::string WordOnChance(int percent) {
    const std::string tenths = InTenths(percent);
    return !tenths.empty() ? tenths + "胜算" : percent < 50 ? "几无胜算" : "胜券在握";
}

std::string WordOnForecast(const Forecast& forecast) {
    const std::string chance = WordOnChance(forecast.chance);
    if (forecast.fallen == 0) return chance + "，不折一兵";
    if (forecast.fallen >= 0.95f * forecast.men)
        return chance + (forecast.chance >= 50 ? "，但兵卒几乎折尽" : "，兵卒几乎折尽");
    return chance + fmt::format("，折兵约{}人", Rounded(forecast.fallen));
}

std::string WordOnWalls(int own, int enemy) {
    const int points = std::min(std::max(own, enemy) / DefensePerPoint, MostPoints);
    return points > 0 ? fmt::format("{}军凭城，每击多伤{}点", own > enemy ? "我" : "敌", points) : "";
}

int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls) {
    return int(std::lround(100 * ChanceInBattle(Fighter(own), Fighter(enemy), walls)));
}

int PriceOfVictory(const GeneralInfo& own, const GeneralInfo& enemy) {
    return Rounded(std::max(int(std::lround(MenLost(Fighter(own), Fighter(enemy), true))), 0));
}

std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy) {
    if (enemy.Men() == 0) return own.Men() == 0 ? "敌将也无兵" : "敌将无兵";
    if (own.Men() == 0) return "敌将有兵相随";
    const int edge = DataManager::GetForceAgainst(own.UseForce, enemy.UseForce);
    if (edge == 0) return "兵种不分高下";
    const std::string ours = "我" + NameOfTroops(own.UseForce), theirs = "敌" + NameOfTroops(enemy.UseForce);
    return edge > 0 ? ours + "克" + theirs : theirs + "克" + ours;
}
