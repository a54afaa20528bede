#pragma once
#include <string>

class GeneralInfo;

// What decides a war or a battle, told before it is fought. Each text is for the player, whose side is `own`.

// own: his percent of both sides' power.
std::string WordOnPower(int own);
// What the defence of his place does for whoever holds one. Empty when that is nothing.
std::string WordOnWalls(int own, int enemy);

// Percent of battles such as this one that `own` wins, as `dunmere_battles` has seen them go. walls: defence of his
// place, less that of the enemy's.
int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls);
std::string WordOnChance(int percent);
// Whose troop kind beats the other's.
std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy);
