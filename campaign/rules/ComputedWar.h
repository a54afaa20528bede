#pragma once
#include "battle/rules/WarHandover.h"

// A war of the player's that he hands over, before its first battle or after any: those who may still fight meet in
// duels.

struct Forecast {
    int chance = 0;             // percent, that he wins
    int men = 0, fallen = 0;    // of his, if he wins; the average. Of all wars where he never does
    bool isAgainstGods = false; // whom computing never beats
};
// How that would end, found by waging it many times on copies. It draws nothing from Random::Rules().
Forecast ForecastRest(const WarHandover& war);
// The war then has its last result, and can be left.
void ComputeRest(WarHandover& war);
// The same for one battle. Its loser is out of the war.
void ComputeBattle(WarHandover& war, const std::string& enemy, const std::string& own);

// In percent.
int ChanceToWin(const Names& attackers, const Names& defenders);
// One word for it, wherever it is told: "几无胜算", "约三成胜算", "胜券在握".
std::string WordOnChance(int percent);
// "约三成"; empty for one that rounds to nothing or to all.
std::string InTenths(int percent);
