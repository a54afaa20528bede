#pragma once
#include "engine/Geometry.h"

// Chance that is the same at each look at a map: a number for every place of a grid.
namespace Noise {

// From 0 to 1.
inline float Hash(int x, int y) {
    unsigned bits = x * 374761393u + y * 668265263u;
    bits = (bits ^ (bits >> 13)) * 1274126177u;
    return ((bits ^ (bits >> 16)) & 0xFFFF) / 65535.0f;
}

// Smooth, from -0.5 to 0.5. Neither may be below 0.
inline float At(float x, float y) {
    const int column = int(x), row = int(y);
    const auto eased = [](float share) { return share * share * (3 - 2 * share); };
    const float across = eased(x - column), down = eased(y - row);
    return Lerp(Lerp(Hash(column, row), Hash(column + 1, row), across),
                Lerp(Hash(column, row + 1), Hash(column + 1, row + 1), across), down) -
           0.5f;
}

} // namespace Noise
