#pragma once
#include "battle/rules/WarHandover.h"

// How a war will end. Nothing here draws from Random::Rules().

struct Forecast {
    int chance = 0; // percent, that the player wins
    int men = 0;    // of his
    int fallen = 0; // of them: four of his victories in five cost no more; where he never wins, four defeats in five
    bool isAgainstGods = false; // whom computing never beats
};
// Of the player's war, if he skips it; found by waging it many times on copies.
Forecast ForecastWar(const WarHandover& war);
// The same if he leaves each battle to the generals, but half of his victories cost more. By a formula, which
// `dunmere_battles 2000 wars` holds against such wars.
Forecast ForecastBattles(const WarHandover& war);
// By how much the one side is worth more in the field, as a logarithm: 0 between equals. walls: the defence of a place
// that the first holds; below 0 of one that the other does.
float LeadInField(const Names& own, const Names& enemy, int walls);
int ChanceInField(float lead); // in percent

// In percent.
int ChanceToWin(const Names& attackers, const Names& defenders);
// As a king reckons, with even luck, and the defenders at `caution` percent of what they are worth. The armies attack
// in turn. Answers how many men have fought when the place falls; none while it holds.
std::optional<int> CountNeeded(const std::vector<Names>& armies, const Names& defenders, int caution);
// One word for it, wherever it is told: "几无胜算", "约三成胜算", "胜券在握".
std::string WordOnChance(int percent);
// "约三成"; empty for one that rounds to nothing or to all.
std::string InTenths(int percent);
