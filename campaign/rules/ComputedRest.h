#pragma once
#include "battle/rules/WarHandover.h"

// A war of the player's that he hands over, before its first battle or after any: those who may still fight meet in
// duels.

struct Forecast {
    int chance = 0;          // percent, that he wins
    int men = 0, fallen = 0; // of his; the average
};
// How that would end, found by waging it many times on copies. It draws nothing from Random::Rules().
Forecast ForecastRest(const WarHandover& war);
// The war then has its last result, and can be left.
void ComputeRest(WarHandover& war);
