#pragma once
#include "world/Pointers.h"

#include <optional>

// Why the player may want to send a marching army elsewhere.
struct Doubt {
    ArmyPtr army;
    std::string line;
};

// What has happened at the places against which his armies march: another has taken one, or so many have come to its
// help that it looks much stronger than before. To be asked once a second; tells of each change once.
std::optional<Doubt> LookAhead();
