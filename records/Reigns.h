#pragma once
#include <string>

// How the player's last two campaigns in this MOD have ended.
namespace Reigns {

// The current one, at its end.
void Note(bool hasWon);
// "前271年，赵武灵王一统天下。", the latest first; may be empty.
std::string Last();

} // namespace Reigns
