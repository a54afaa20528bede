#pragma once
#include "world/Pointers.h"

// An army of one general alone, which is on no map.
ArmyPtr LoneArmy(const std::string& general);

// Half of those who beat one bring it home.
inline constexpr char GodDuelPrize[] = "通天令牌";

// The player's champion has fought a god's general: gives him his reward or his shame, and answers the king's line.
std::string SettleGodDuel(const std::string& champion, bool hasWon);
