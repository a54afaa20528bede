#pragma once
#include <string>

// Half of those who beat a god's general bring it home.
inline constexpr char GodDuelPrize[] = "通天令牌";

// The player's champion has fought one: gives him his reward or his shame, and answers the king's line.
std::string SettleGodDuel(const std::string& champion, bool hasWon);
