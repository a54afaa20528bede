#pragma once
#include <string>

class Object;
struct Surroundings;

// What the game adds to the picture of the place that is fought for: flags, its name over the gate, and what the siege
// has done to it so far. folder: of the scenery.
void DressWalls(Object& foreground, const std::string& folder, const Surroundings& around);
