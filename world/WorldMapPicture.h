#pragma once
#include "engine/Geometry.h"

#include <string>

// The picture of the world map, whose size is the size of the map.
namespace WorldMapPicture {

// Under which a MOD keeps the map of that era alone; for 0, the common one.
std::string OwnName(int era);
// The resource's name: the era's own map if there is one, else the common one.
std::string NameFor(int era);
// Whether that is the game's own picture, or a MOD's copy of it.
bool IsBuiltIn(int era);
// Whether this chart of the ground is the game's own, while the map is a MOD's and too unlike in size to be a
// repainting.
bool IsOfAnotherLand(const std::string& chart, int era);
// In whole map units, without decoding it; the size in GlobalConfig when there is no such picture.
Vec2 SizeFor(int era);

} // namespace WorldMapPicture
