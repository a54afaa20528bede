#include "battle_ui/rules/Outlook.h"

#include "campaign/rules/ComputedRest.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

#include <cmath>
#include <fmt/format.h>

namespace {

constexpr int DefensePerPoint = 10000, MostPoints = 10;

struct Grade {
    int from; // percent
    const char* word;
};

template<size_t Count> std::string Judge(int percent, const Grade (&grades)[Count]) {
    for (const Grade& grade : grades)
        if (percent >= grade.from) return grade.word;
    return grades[Count - 1].word;
}

std::string NameOfTroops(const std::string& force) {
    const auto row = LuaDataManager::Force.Get(force);
    return Utility::GetLanguageText(row ? row->Name : force);
}

// As a man would say it.
int Rounded(int men) {
    const int step = men >= 100 ? 10 : men >= 20 ? 5 : 1;
    return (men + step / 2) / step * step;
}

// Soldiers have it over each other only.
int TroopsEdge(const GeneralInfo& own, const GeneralInfo& enemy) {
    return own.Men() && enemy.Men() ? DataManager::GetForceAgainst(own.UseForce, enemy.UseForce) : 0;
}

// Who is nearly dead falls at the first blow, whatever else he has.
float Frailty(const GeneralInfo& general) {
    constexpr int OneBlow = 60;
    return 0.08f * std::max(OneBlow - general.CurHP(), 0);
}

} // namespace

std::string WordOnForecast(const Forecast& forecast) {
    constexpr const char* Tenths[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九"};
    const int tenths = (forecast.chance + 5) / 10;
    const std::string chance = tenths == 0    ? "几无胜算"
                               : tenths == 10 ? "胜券在握"
                                              : fmt::format("约{}成胜算", Tenths[tenths - 1]);
    if (forecast.fallen == 0) return chance + "，不折一兵";
    if (forecast.fallen >= 0.95f * forecast.men) return chance + "，兵卒几乎折尽";
    return chance + fmt::format("，折兵约{}人", Rounded(forecast.fallen));
}

std::string WordOnWalls(int own, int enemy) {
    const int points = std::min(std::max(own, enemy) / DefensePerPoint, MostPoints);
    return points > 0 ? fmt::format("{}军凭城，每击多伤{}点", own > enemy ? "我" : "敌", points) : "";
}

// The weights are a logistic fit to 2000 battles of random pairs, half of them sieges; `dunmere_battles 1000` tests
// them.
int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls) {
    const float lead = 0.25f * std::clamp(own.Strength - enemy.Strength, -20, 20) +
                       0.05f * std::clamp(own.Intellect - enemy.Intellect, -40, 40) +
                       0.018f * (own.CurHP() - enemy.CurHP()) + 0.067f * (own.Men() - enemy.Men()) +
                       0.046f * TroopsEdge(own, enemy) + 0.47f * walls / DefensePerPoint + Frailty(enemy) -
                       Frailty(own);
    return int(std::lround(100 / (1 + std::exp(-lead))));
}

std::string WordOnChance(int percent) {
    return Judge(percent, {{93, "胜券在握"}, {62, "我将占优"}, {39, "势均力敌"}, {16, "敌将占优"}, {0, "凶多吉少"}});
}

std::string WordOnWar(int percent) {
    return Judge(percent, {{85, "我军必胜"}, {62, "我军占优"}, {39, "胜负难料"}, {16, "敌军占优"}, {0, "难有胜算"}});
}

// In 1500 battles a certain victory cost half the men, any other one four fifths; `dunmere_battles 1000` tests it.
int PriceOfVictory(const GeneralInfo& own, int percent) {
    return Rounded(own.Men() * (percent == 100 ? 11 : 16) / 20);
}

std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy) {
    if (enemy.Men() == 0) return own.Men() == 0 ? "敌将也无兵" : "敌将无兵";
    if (own.Men() == 0) return "敌将有兵相随";
    const int edge = TroopsEdge(own, enemy);
    if (edge == 0) return "兵种不分高下";
    const std::string ours = "我" + NameOfTroops(own.UseForce), theirs = "敌" + NameOfTroops(enemy.UseForce);
    return edge > 0 ? ours + "克" + theirs : theirs + "克" + ours;
}
