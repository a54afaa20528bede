#pragma once
#include <string>

// What interrupts the campaign, from its first screen on, and the way back. Never saved: a game that is loaded goes on
// in the capital or on the map. battle/Interludes.h begins and ends it.
struct Interlude {
    enum Kind { None, EventDuel, GodDuel, CourtshipDuel, Tournament };

    Kind kind = None;
    std::string screen = "InternalAffairsState"; // which it has interrupted
    bool hasWon = false;                         // a duel that is left before its end is lost

    bool IsDuel() const { return kind != None && kind != Tournament; }
};
