#pragma once
#include "world/World.h"

// An attack that the player has beaten off.
struct Repulse {
    int Year = 0;
    std::string City, King;
};
DESCRIBE(Repulse, Year, City, King)

// Who has lately been beaten before the player's walls, and where.
class Repulses {
public:
    static constexpr int Never = 99;

    static Repulses& Instance() { return World::Current().Part<Repulses>(); }

    std::vector<Repulse> Known; // the oldest first

    void Note(const std::string& city, const std::string& king);
    // Since the last one at that place, or of that king; `Never` if there is none.
    int YearsSince(const std::string& cityOrKing) const;
    std::string LastCity(const std::string& king) const;
    void Forget(const std::string& king);
};
DESCRIBE(Repulses, Instance, Known, Note, YearsSince, LastCity, Forget)
