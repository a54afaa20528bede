#include "battle_ui/rules/Outlook.h"

#include "battle/rules/Orders.h"
#include "battle/rules/Summons.h"
#include "campaign/rules/ComputedRest.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

#include <cmath>
#include <fmt/format.h>

namespace {

constexpr int DefensePerPoint = 10000, MostPoints = 10;

std::string NameOfTroops(const std::string& force) {
    const auto row = LuaDataManager::Force.Get(force);
    return Utility::GetLanguageText(row ? row->Name : force);
}

// As a man would say it.
int Rounded(int men) {
    const int step = men >= 100 ? 10 : men >= 20 ? 5 : 1;
    return (men + step / 2) / step * step;
}

// A general as he goes into a battle.
struct Fighter {
    const GeneralInfo* who;
    float hp, men, mp;
    int summoned = 0, price = 1; // men whom one of his magics brings, and its MP

    explicit Fighter(const GeneralInfo& general)
        : who(&general), hp(general.CurHP()), men(general.Men()), mp(general.CurMP()) {
        for (int id : general.GetSkills())
            if (const auto magic = LuaDataManager::Magic.Get(std::to_string(id)); magic && MostSummoned(*magic) > 0)
                summoned = MostSummoned(*magic), price = std::max(Utility::GetDataInt(magic->MP), 1);
    }
    int Calls() const { return std::min(int(mp) / price, MostCalls); }
    // Whom he calls up in one battle. Not each call finds its moment, or ranks to fill.
    float Reserve() const { return 0.5f * Calls() * summoned; }
    void EndBattle(float menLost, float lifeLeft) {
        men -= menLost;
        hp *= lifeLeft;
        mp -= Calls() * price;
    }

private:
    static constexpr int MostCalls = 2;
};

// Soldiers have it over each other only.
int TroopsEdge(const Fighter& own, const Fighter& enemy) {
    const bool bothLead = own.men >= 1 && enemy.men >= 1;
    return bothLead ? DataManager::GetForceAgainst(own.who->UseForce, enemy.who->UseForce) : 0;
}

// 0 to 1, for the player's. The weights here and below are fits to 7000 battles of whole wars that fought themselves,
// every other one among worn men; `dunmere_battles 300 wars` tests them.
float Chance(const Fighter& own, const Fighter& enemy, int walls) {
    const bool canShoot = LeadsBowmen(*own.who) && own.men >= 1 && enemy.men >= 1; // the computer lets his charge
    const float lead = 0.119f * std::clamp(own.who->Strength - enemy.who->Strength, -20, 20) +
                       0.014f * std::clamp(own.who->Intellect - enemy.who->Intellect, -40, 40) +
                       2.09f * std::log((own.hp + 10) / (enemy.hp + 10)) +
                       2.06f * std::log((own.men + own.Reserve() + 2) / (enemy.men + enemy.Reserve() + 2)) +
                       0.032f * TroopsEdge(own, enemy) + 0.17f * walls / DefensePerPoint + 1.58f * canShoot;
    return 1 / (1 + std::exp(-lead));
}

// Of the winner's, less those whom he has called up. Only the player's bowmen stay out of the melee.
float MenLost(const Fighter& winner, const Fighter& loser, bool isPlayers) {
    const float enemies = loser.men + loser.Reserve() + 1, care = isPlayers && LeadsBowmen(*winner.who) ? 0.65f : 1;
    const float fallen = 0.8f * care * winner.men * enemies / (enemies + winner.men / 10);
    const float missing = winner.who->SoldierMax + winner.who->KnightMax - winner.men;
    return fallen - std::min(winner.Reserve(), missing + fallen);
}

float ShareOfLifeLost(float chanceToWin) {
    const float ease = std::max(chanceToWin - 0.7f, 0.0f) / 0.3f;
    return 0.5f - 0.45f * ease * ease;
}

constexpr float KeptByTheBeaten = 0.2f; // of their men

// Until one side has nobody left. Answers how many men the player has then.
float FightOut(PerSide<std::vector<Fighter>>& sides, int walls, Random& lots) {
    float strays = 0;
    while (!sides.left.empty() && !sides.right.empty()) {
        const auto enemy = sides.left.begin() + lots.Range(0, int(sides.left.size()));
        const auto chance = [&](const Fighter& own) { return Chance(own, *enemy, walls); };
        const auto own = std::ranges::max_element(sides.right, {}, chance);
        const float ours = chance(*own);
        const bool hasWon = lots.Range(0, 1000) < 1000 * ours;
        Fighter &winner = hasWon ? *own : *enemy, &loser = hasWon ? *enemy : *own;
        winner.EndBattle(MenLost(winner, loser, hasWon), 1 - ShareOfLifeLost(hasWon ? ours : 1 - ours));
        if (hasWon) {
            sides.left.erase(enemy);
        } else {
            strays += own->men * KeptByTheBeaten;
            sides.right.erase(own);
        }
    }
    for (const Fighter& own : sides.right) strays += own.men;
    return strays;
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

Forecast ForecastBattles(const WarHandover& war) {
    constexpr int Trials = 200;
    PerSide<std::vector<Fighter>> before;
    for (Side side : BothSides)
        for (const GeneralPtr& general : GeneralsOf(war, side))
            if (general->IsActive) before[side].emplace_back(*general);
    const int walls = war.GetCityDefense(Side::Right) - war.GetCityDefense(Side::Left),
              men = war.GetSoldierNum(Side::Right);
    Random lots(1);
    int won = 0;
    float menLeft = 0;
    for (int trial = 0; trial < Trials; ++trial) {
        PerSide<std::vector<Fighter>> sides = before;
        menLeft += FightOut(sides, walls, lots);
        won += sides.left.empty();
    }
    return {100 * won / Trials, men, std::max(men - int(std::lround(menLeft / Trials)), 0)};
}

std::string WordOnWalls(int own, int enemy) {
    const int points = std::min(std::max(own, enemy) / DefensePerPoint, MostPoints);
    return points > 0 ? fmt::format("{}军凭城，每击多伤{}点", own > enemy ? "我" : "敌", points) : "";
}

int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls) {
    return int(std::lround(100 * Chance(Fighter(own), Fighter(enemy), walls)));
}

int PriceOfVictory(const GeneralInfo& own, const GeneralInfo& enemy) {
    return Rounded(std::max(int(std::lround(MenLost(Fighter(own), Fighter(enemy), true))), 0));
}

std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy) {
    if (enemy.Men() == 0) return own.Men() == 0 ? "敌将也无兵" : "敌将无兵";
    if (own.Men() == 0) return "敌将有兵相随";
    const int edge = TroopsEdge(Fighter(own), Fighter(enemy));
    if (edge == 0) return "兵种不分高下";
    const std::string ours = "我" + NameOfTroops(own.UseForce), theirs = "敌" + NameOfTroops(enemy.UseForce);
    return edge > 0 ? ours + "克" + theirs : theirs + "克" + ours;
}
