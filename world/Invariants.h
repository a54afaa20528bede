#pragma once
#include "core/Singleton.h"

#include <string>
#include <vector>

// What is wrong with the current world, one line for each fault; nothing when everyone is listed exactly where he is
// and no list holds a dead name. Changes nothing. Holds between two whole moves, not between the writers of one.
std::vector<std::string> CheckInvariants();

// Logs those after each war and year, while it is on: in the debug build, and under play scripts.
struct WorldInspector : Singleton<WorldInspector> {
    bool IsOn = __has_feature(address_sanitizer);

    void Inspect(const char* moment) const;
};
