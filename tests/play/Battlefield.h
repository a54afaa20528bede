#pragma once
#include "engine/Object.h"

// Two armies that march, fight and fall back for ever, without any rules: the heaviest thing there is to draw.
// Made of the built-in pictures and figures, with cameras of its own. field: "Grass", "Boat", "Desert" or "Tree".
// Everything hangs below the object that is returned.
Object& ShowBattlefield(const std::string& field, int menASide);

// After this long the scene has shown everything that it will.
constexpr float BattlefieldLapSeconds = 8;
