#pragma once
#include "battle/rules/WarHandover.h"

// How wars end that are computed. Nothing here draws from Random::Rules().

struct Forecast {
    int chance = 0; // percent, that the player wins
    int men = 0;    // of his
    int fallen = 0; // of them: four of his victories in five cost no more; where he never wins, four defeats in five
    bool isAgainstGods = false;          // whom computing never beats
    int menAhead = 0, generalsAhead = 0; // of the enemy's: his men, and what his generals are worth without them
};
// Of the player's war, if he skips it; found by waging it many times on copies.
Forecast ForecastWar(const WarHandover& war);

// In percent.
int ChanceToWin(const Names& attackers, const Names& defenders);
// As a king reckons, with even luck, and the defenders at `caution` percent of what they are worth. The armies attack
// in turn. Answers how many men have fought when the place falls; none while it holds.
std::optional<int> CountNeeded(const std::vector<Names>& armies, const Names& defenders, int caution);
// One word for it, wherever it is told: "几无胜算", "约三成胜算", "胜券在握".
std::string WordOnChance(int percent);
// "约三成"; empty for one that rounds to nothing or to all.
std::string InTenths(int percent);
