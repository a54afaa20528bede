#pragma once
#include "campaign/rules/Duels.h"

#include <vector>

// How a computed war would end, found by waging it many times on copies.
using Duelists = std::vector<Duelist>;

Duelists DuelistsOf(const Names& generals);
int PowerOf(const Duelists& duelists);
// In percent. walls: defence of his place, less that of the enemy's. The draws are its own: asking changes nothing in
// the game.
int ChanceForPlayer(const Names& own, const Names& enemies, int walls);
