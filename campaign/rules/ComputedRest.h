#pragma once
#include "battle/rules/WarHandover.h"

// A war of the player's that he hands over, before its first battle or after any: it goes as it would if its battles
// fought themselves.

struct Forecast {
    int chance = 0;             // percent, that he wins
    int men = 0, fallen = 0;    // of his, if he wins; the average. Of all wars where he never does
    int least = 0, most = 0;    // nine in ten of them cost him so many
    bool isAgainstGods = false; // who fall only on the field
};
// How either way would end, found by waging the war many times on copies. They draw nothing from Random::Rules().
// Who is beaten on the field saves some of his men.
Forecast ForecastRest(const WarHandover& war);
Forecast ForecastBattles(const WarHandover& war);
Forecast ForecastBattle(const WarHandover& war, const std::string& enemy, const std::string& own); // only this one

// The war then has its last result, and can be left.
void ComputeRest(WarHandover& war);
// The chance in percent that the player's generals beat these, who bring so much of their men.
int ChanceForPlayer(const Names& own, const Names& enemies, int walls, int menPercent = 100);
// Of the player's, with its strategist.
struct Party {
    Names generals;
    std::string wise;
};
// The chance in percent that it takes the place, as it will be told when it stands before it.
int ChanceToTake(const Party& party, const CityInfo& city);
// Tells whether the player's generals have won. walls: defence of his place, less that of the enemy's. plans: of the
// two strategists. Captives stay in the lists, marked as prisoners, until the war is settled. lost: takes note of the
// player's dead.
bool FightForPlayer(const Names& own, const Names& enemies, int walls, PerSide<int> plans = {}, Losses* lost = nullptr);

// 0 for nobody.
int PlanOf(const std::string& strategist);
PerSide<int> PlansOf(const WarHandover& war);
