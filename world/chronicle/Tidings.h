#pragma once
#include "world/World.h"

// A line that the player has heard, and when.
struct Tiding {
    int Year = 0, Month = 0; // month 0: at court
    std::string Line;
    bool IsAdvice = false; // what he can do, not what has happened
};
DESCRIBE(Tiding, Year, Month, Line, IsAdvice)

// The latest of what he has been told, to be read again.
class Tidings {
public:
    static Tidings& Instance() { return World::Current().Part<Tidings>(); }

    std::vector<Tiding> Heard; // the oldest first

    void Note(const std::string& line, bool isAdvice = false);
    // The latest first, below its month; advice by itself.
    std::string Tell() const;
};
DESCRIBE(Tidings, Instance, Note)
