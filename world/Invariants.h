#pragma once
#include <string>
#include <vector>

// What is wrong with the current world, one line for each fault; nothing when everyone is listed exactly where he is
// and no list holds a dead name. Changes nothing. Holds between two whole moves, not between the writers of one.
std::vector<std::string> CheckInvariants();
