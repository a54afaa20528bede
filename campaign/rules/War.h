#pragma once
#include "battle/rules/WarHandover.h"

// Every war goes the same way, whoever wages it:
//   prepared  Between, and for the player's Prepare (WarPreparation.h)
//   waged     by Attack, as a row of duels; or on the field, battle by battle (BattleResults.h)
//   decided   by the last of them (IsWarOver), or by GiveUp
//   told      by the choice of generals, else by the map (MapNews::Report), from ReportOfWar (WarReport.h)
//   settled   Settle

// The player stands on the right, else whoever has come.
WarHandover Between(const ArmyPtr& army, const CityInfo& city);
WarHandover Between(const ArmyPtr& army, const ArmyPtr& enemy);
// Both sides are still there, as enemies, and nothing is decided.
bool CanBegin(const WarHandover& war);

enum class AttackOutcome {
    Settled,
    ForThePlayer, // he takes part, and may fight it or skip it
    Challenge,    // the place is the gate of one
};
// An attack ends the alliance. With `isSkip` the player's wars are computed as well.
AttackOutcome Attack(WarHandover& war, bool isSkip);
// Above the easiest level so few healthy generals turn back before so many of the player's.
bool IsOutnumbered(int attackers, int defenders);
// A city of theirs is never taken by computing.
bool IsAgainstGods(const WarHandover& war);

// The side that lost the last battle has nobody left to send.
bool IsWarOver(const WarHandover& war);
// The player leaves it lost, though he could fight on.
void GiveUp(WarHandover& war);
// What it leaves behind, once. Those whom it has made prisoners still stand in their lists until now, and the winner's
// go free.
void Settle(WarHandover& war);

// The player tells whom another king had held when they become his: no report of a war knows of them. His own men the
// scripts set free.
void TellOfHeldMen(const Names& prisoners, const std::string& captor);

void RestoreFully(const Names& generals);
