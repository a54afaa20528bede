#pragma once
#include "world/World.h"

// What the loaded generals carried or the player had in stock, and the MOD has deleted since.
struct LostItems {
    static LostItems& Instance() { return World::Current().Part<LostItems>(); }

    // One sentence each, for the player: who had it, and what he has now.
    Names Told;
};
