#pragma once
#include "world/Pointers.h"

// What a war leaves behind, whether it was fought or computed. Those whom its duels or battles have made prisoners
// still stand in their lists; the winner's go free.

// The player gets spoils for holding a city only when he has fought for it.
void SettleSiege(ArmyInfo& army, CityInfo& city, bool hasArmyWon, bool wasFought);
void SettleEncounter(ArmyInfo& winner, ArmyInfo& loser);

// The player tells whom another king had held when they become his: no report of a war knows of them. His own men the
// scripts set free.
void TellOfHeldMen(const Names& prisoners, const std::string& captor);

void RestoreFully(const Names& generals);
