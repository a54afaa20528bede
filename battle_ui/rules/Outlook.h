#pragma once
#include <string>

class GeneralInfo;
struct Forecast;

// What decides a war or a battle, told before it is fought. Each text is for the player, whose side is `own`.

// What a war comes to when it is computed: his chance, and the men whom it costs him.
std::string WordOnForecast(const Forecast& forecast);
// What the defence of his place does for whoever holds one. Empty when that is nothing.
std::string WordOnWalls(int own, int enemy);

// Percent of battles such as this one that `own` wins, as `dunmere_battles` has seen them go. walls: defence of his
// place, less that of the enemy's.
int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls);
std::string WordOnChance(int percent);
// The same for a row of battles.
std::string WordOnWar(int percent);
// Of his men, those whom such a victory costs him.
int PriceOfVictory(const GeneralInfo& own, int percent);
// Whose troop kind beats the other's.
std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy);
