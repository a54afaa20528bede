#pragma once
#include <string>

class GeneralInfo;
struct Forecast;

// What decides a war or a battle, told before it is fought. Each text is for the player, whose side is `own`.

// One word for a chance, wherever it is told: "几无胜算", "约三成胜算", "胜券在握".
std::string WordOnChance(int percent);
// "约三成"; empty for one that rounds to nothing or to all.
std::string InTenths(int percent);
// That, and the men whom a war costs him.
std::string WordOnForecast(const Forecast& forecast);
// What the defence of his place does for whoever holds one. Empty when that is nothing.
std::string WordOnWalls(int own, int enemy);

// Percent of battles such as this one that `own` wins, as `dunmere_battles` has seen them go. walls: defence of his
// place, less that of the enemy's.
int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls);
// Of his men, those whom a victory costs him.
int PriceOfVictory(const GeneralInfo& own, const GeneralInfo& enemy);
// Whose troop kind beats the other's.
std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy);
