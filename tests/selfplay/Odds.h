#pragma once
#include "campaign/rules/Duels.h"

#include <vector>

// How a computed war would end, found by waging it many times on copies.
using Duelists = std::vector<Duelist>;

Duelists DuelistsOf(const Names& generals);
int PowerOf(const Duelists& duelists);
// In percent. The defenders count so much of their strength. The draws are its own: asking changes nothing in the game.
int ChanceToWin(const Duelists& attackers, const Duelists& defenders, int strengthPercent = 100);
// The same for the player's own wars. walls: defence of his place, less that of the enemy's.
int ChanceForPlayer(const Names& own, const Names& enemies, int walls);
// Either side would lose if the other were a quarter stronger.
bool IsEven(const Duelists& attackers, const Duelists& defenders);
