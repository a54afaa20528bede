#pragma once
#include "world/Pointers.h"

// The choices of a city and an army alike. Whoever holds the office keeps it while he is among the generals, of whom
// there must be at least one.

// The strongest; the king displaces those before him in the list, but not a stronger man after him.
std::string ChooseCommander(const Names& generals, const std::string& present, const std::string& king);
// The first of the cleverest.
std::string ChooseStrategist(const Names& generals, const std::string& present);
