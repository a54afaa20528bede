#pragma once
#include "world/Pointers.h"

// An army of one general alone, which is on no map.
ArmyPtr LoneArmy(const std::string& general);

// The player's champion has fought a god's general: gives him his reward or his shame, and answers the king's line.
std::string SettleGodDuel(const std::string& champion, bool hasWon);
