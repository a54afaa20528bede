#pragma once
#include "engine/Geometry.h"

#include <string>

// The picture of the world map, whose size is the size of the map.
namespace WorldMapPicture {

// The resource's name: the era's own map if there is one, else the common one.
std::string NameFor(int era);
// In map units, without decoding it; the size in GlobalConfig when there is no such picture.
Vec2 SizeFor(int era);
// Makes that the MapSizeX and MapSizeY of GlobalConfig.
void AdoptSize(int era);

} // namespace WorldMapPicture
