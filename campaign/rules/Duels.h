#pragma once
#include "world/Pointers.h"

// A war that nobody fights is computed as a chain of duels.

// What a general is worth in one, before luck.
int DuelPower(const GeneralInfo& general);
bool IsHealthy(const GeneralInfo& general);

// The loser is beaten down and perhaps taken; the winner learns, and pays for the loser's score. Nothing in a
// tournament.
void SettleDuel(GeneralInfo& winner, GeneralInfo& loser, int loserScore);

// Each winner stays to meet the next of the other side; a tie is the defender's. Tells whether the attackers have won.
// Captives stay in the lists, marked as prisoners, until the war is settled.
bool FightDuels(const Names& attackers, const Names& defenders);
