#pragma once
#include "core/OrderedMap.h"
#include "world/World.h"

// What came into the player's treasury and what went out (below 0), by kind, such as "赋税". Whoever moves his coin
// notes it here; the rest came or went with places, and has a kind of its own when the year is closed.
class Accounts {
public:
    static Accounts& Instance() { return World::Current().Part<Accounts>(); }

    int Year = INT_MIN, Treasury = 0; // of the open account: when it began, and with how much
    OrderedMap<std::string, int> ThisYear, LastYear;
    int Dead = 0; // men whom the open year has cost in war

    void Add(const std::string& kind, int coins);
    // Closes the open account, and opens that of the current year.
    void Begin(int treasury);
};
DESCRIBE(Accounts, Instance, Year, Treasury, ThisYear, LastYear, Dead, Add, Begin)
