#pragma once
#include "world/World.h"

// A line that the player has heard, and when.
struct Tiding {
    int Year = 0, Month = 0; // month 0: at court
    std::string Line;
};
DESCRIBE(Tiding, Year, Month, Line)

// The latest of what he has been told, to be read again.
class Tidings {
public:
    static Tidings& Instance() { return World::Current().Part<Tidings>(); }

    std::vector<Tiding> Heard; // the oldest first

    void Note(const std::string& line);
    // The latest first, below its month.
    std::string Tell() const;
};
DESCRIBE(Tidings, Instance, Note)
