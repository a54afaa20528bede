/*
 * Decides wars without playing them. SidesOf turns names into Fighters and FightOut wages them to
 * the end: the forecasts do so many times on copies, FightForPlayer once, writing each battle back
 * to the real generals through SettleBattle. Left is the enemy and right the player throughout,
 * and positive walls favour the player. ComputeRest wraps that single run and then settles the
 * war's result and its losers.
 */
#include "campaign/rules/ComputedRest.h"

#include "campaign/rules/BattleOdds.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/WarResults.h"
#include "campaign/rules/Wounded.h"
#include "core/Random.h"
#include "world/GamePublic.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

constexpr int Trials = 200;
// No two battles cost the same: one takes hardly any of the usual toll, another nearly twice as much. Whoever passes
// them over is spared such extremes.
constexpr int FoughtSpread = 90, PassedSpread = 40; // percent
constexpr float SavedOnTheField = 0.2f;             // of a beaten general's men

// Computing never beats them at home.
bool IsAgainstGods(const WarHandover& war) {
    return war.WarType == WarHandover::AttackCity && GamePublic::Instance().IsGod(City(war.LeftCity).King());
}

int WallsOf(const WarHandover& war) {
    // Defence 30 against 50 gives -20.
    return war.GetCityDefense(Side::Right) - war.GetCityDefense(Side::Left);
}

Names WhoMayFight(const WarHandover& war, Side side) {
    Names names;
    for (const GeneralPtr& general : GeneralsOf(war, side))
        if (general->IsActive) names.push_back(general->Name);
    return names;
}

PerSide<Names> WhoMayFight(const WarHandover& war) {
    return {WhoMayFight(war, Side::Left), WhoMayFight(war, Side::Right)};
}

// Names that are not registered are dropped, so a side may come out smaller than its list.
std::vector<Fighter> FightersOf(const Names& names, int plan) {
    std::vector<Fighter> fighters;
    for (const std::string& name : names)
        if (const GeneralPtr general = DataManager::Instance().GetGeneralInfo(name))
            fighters.emplace_back(*general, plan);
    return fighters;
}

float MenOfOne(const std::vector<Fighter>& fighters) {
    float men = 0;
    for (const Fighter& fighter : fighters) men += fighter.men;
    // The divisor is at least 1, so an empty side has an average of 0.
    return men / std::max<size_t>(fighters.size(), 1);
}

// Who is overrun finds no time to call up men, and the others not always.
PerSide<std::vector<Fighter>> SidesOf(const PerSide<Names>& generals, const PerSide<int>& plans) {
    constexpr float InTime = 0.7f;
    PerSide<std::vector<Fighter>> sides{FightersOf(generals.left, plans.left), FightersOf(generals.right, plans.right)};
    for (Side side : BothSides) {
        const float against = std::max(MenOfOne(sides[Other(side)]), 1.0f);
        // Who has 150 men against an average of 300 calls up 100 * 0.7 * 0.5 = 35 instead of 100;
        // with equal numbers or more it is 70. Only `summoned` changes, so the first side's pass
        // does not disturb the second's.
        for (Fighter& one : sides[side]) one.summoned = int(one.summoned * InTime * std::min(one.men / against, 1.0f));
    }
    return sides;
}

// Of so many wars.
Forecast PriceOf(std::vector<float> fallen) {
    // `at` reads positions in the sorted list, which must not be empty: of 200 wars it takes
    // places 9 and 195, counted from 0.
    std::ranges::sort(fallen);
    const auto at = [&](int percent) { return int(std::lround(fallen[(fallen.size() - 1) * percent / 100])); };
    const float sum = std::accumulate(fallen.begin(), fallen.end(), 0.0f);
    return {.fallen = int(std::lround(sum / fallen.size())), .least = at(5), .most = at(98)};
}

Forecast WageOnCopies(const WarHandover& war, const PerSide<Names>& generals, float saved) {
    const PerSide<std::vector<Fighter>> before = SidesOf(generals, PlansOf(war));
    float men = 0;
    for (const Fighter& own : before.right) men += own.men;
    // A fixed seed, so the same position always gets the same forecast.
    Random lots(1);
    PerSide<std::vector<float>> fallen; // by the winner
    for (int trial = 0; trial < Trials; ++trial) {
        PerSide<std::vector<Fighter>> sides = before;
        float menLeft = 0;
        // A share saved marks battles fought on the field, which vary more than those passed over.
        FightOut(sides, WallsOf(war), saved > 0 ? FoughtSpread : PassedSpread, lots,
                 [&](const Fighter&, const Fighter& loser, bool isVictory) {
                     // Of a beaten general's 300 men, 60 count as left at a share of 0.2.
                     if (!isVictory) menLeft += loser.men * saved;
                 });
        for (const Fighter& own : sides.right) menLeft += own.men;
        fallen[sides.left.empty() ? Side::Right : Side::Left].push_back(std::max(men - menLeft, 0.0f));
    }
    const bool isOneBattle = before.left.size() == 1 && before.right.size() == 1;
    // The price is taken from the wars he wins; the lost ones serve only if there are no others.
    Forecast forecast = PriceOf(fallen.right.empty() ? fallen.left : fallen.right);
    forecast.men = int(men);
    // A single pair has a chance that can be computed directly. Otherwise wins are counted and
    // rounded down: 137 of 200 give 68.
    forecast.chance = isOneBattle
                          ? int(std::lround(100 * ChanceInBattle(before.right[0], before.left[0], WallsOf(war))))
                          : 100 * int(fallen.right.size()) / Trials;
    return forecast;
}

// Of so many wars that begin like this.
int PercentWon(const PerSide<std::vector<Fighter>>& before, int walls, int wars) {
    // Seeded alike each time, so repeated questions agree; `wars` must be above 0.
    Random lots(1);
    int won = 0;
    for (int war = 0; war < wars; ++war) {
        PerSide<std::vector<Fighter>> sides = before;
        FightOut(sides, walls, PassedSpread, lots, [](const Fighter&, const Fighter&, bool) {});
        won += sides.left.empty();
    }
    return 100 * won / wars;
}

void SettleBattle(const Fighter& winner, const Fighter& loser) {
    // The duel is settled first, then the winner is brought down to the men and health that the
    // computed battle left him.
    GeneralInfo& general = General(winner.who->Name);
    SettleDuel(general, General(loser.who->Name), 0);
    Weaken(general, int(std::lround(winner.men)), int(std::lround(winner.hp)));
    // Takes the smaller value, so settling never gives him magic back.
    general.SetCurMP(std::min(general.CurMP(), int(winner.mp))); // men called up have their price
}

} // namespace

Forecast ForecastRest(const WarHandover& war) {
    return IsAgainstGods(war) ? Forecast{.isAgainstGods = true} : WageOnCopies(war, WhoMayFight(war), 0);
}

Forecast ForecastBattles(const WarHandover& war) {
    return WageOnCopies(war, WhoMayFight(war), SavedOnTheField);
}

Forecast ForecastBattle(const WarHandover& war, const std::string& enemy, const std::string& own) {
    return WageOnCopies(war, {{enemy}, {own}}, SavedOnTheField);
}

void ComputeRest(WarHandover& war) {
    // Against gods the war is lost without a battle being computed.
    const bool hasWon =
        !IsAgainstGods(war) && FightForPlayer(WhoMayFight(war, Side::Right), WhoMayFight(war, Side::Left), WallsOf(war),
                                              PlansOf(war), &war.LostInWar.right);
    war.WarResult = hasWon ? WarHandover::Win : WarHandover::Lose;
    OverrunLosers(war);
    TakeCornered(war);
}

int ChanceForPlayer(const Names& own, const Names& enemies, int walls, int menPercent) {
    constexpr int Wars = 50;
    PerSide<std::vector<Fighter>> sides = SidesOf({WhoRidesOut(enemies), WhoRidesOut(own)}, {});
    // Scaled after SidesOf, so the percentage touches the men they bring, not those they call up:
    // 400 at 75 percent are 300.
    for (Fighter& enemy : sides.left) enemy.men = enemy.men * menPercent / 100;
    return PercentWon(sides, walls, Wars);
}

int ChanceToTake(const Party& party, const CityInfo& city) {
    // The walls are the enemy's here, hence the minus.
    return PercentWon(
        SidesOf({WhoRidesOut(city.Generals), WhoRidesOut(party.generals)}, {PlanOf(city.Wise), PlanOf(party.wise)}),
        -city.Defense, Trials);
}

bool FightForPlayer(const Names& own, const Names& enemies, int walls, PerSide<int> plans, Losses* lost) {
    PerSide<std::vector<Fighter>> sides = SidesOf({enemies, own}, plans);
    FightOut(
        sides, walls, PassedSpread, Random::Rules(), [&](const Fighter& winner, const Fighter& loser, bool isVictory) {
            const GeneralInfo &ours = *(isVictory ? winner : loser).who, &enemy = *(isVictory ? loser : winner).who;
            // Noted before SettleBattle changes him; the difference is booked under the enemy he
            // met, and adds up if they meet again.
            const int men = ours.Men();
            SettleBattle(winner, loser);
            if (lost) lost->men[enemy.Name + "部"] += men - ours.Men();
        });
    return sides.left.empty();
}

int PlanOf(const std::string& strategist) {
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(strategist);
    return general ? general->UseWiseSkill : 0;
}

PerSide<int> PlansOf(const WarHandover& war) {
    return {PlanOf(war.GetWiseName(Side::Left)), PlanOf(war.GetWiseName(Side::Right))};
}
