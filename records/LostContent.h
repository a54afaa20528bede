#pragma once
#include "world/World.h"

// What the campaign had, and the MOD has no more. It is saved, and comes back by the first load under a MOD that has it
// again.
struct LostContent {
    enum Kind { Weapon, Horse, Thing, Stock, Magic }; // saved as its number

    struct Piece {
        int Kind = 0;
        std::string Owner;   // a general; empty for the player's stock
        std::string Name;    // a magic's is its number
        std::string Instead; // what the general got in its place
        int Number = 0;      // how many, or the level at which the magic is known
    };

    static LostContent& Instance() { return World::Current().Part<LostContent>(); }

    std::vector<Piece> Pieces;
    // What the load has changed, one sentence each, for the player.
    Names Lost, Returned;
};
DESCRIBE(LostContent::Piece, Kind, Owner, Name, Instead, Number)
