#pragma once
#include "world/KingInfo.h"

#include <cstdint>

// Whose court it is.
const std::string& PlayerKing();
KingInfo& PlayerForce();

// Takes it from the wallet and saves. With too little: false, and nothing changes.
bool SpendGold(std::int64_t gold);
