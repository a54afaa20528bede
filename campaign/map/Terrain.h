#pragma once
#include "engine/draw/Picture.h"

// One for each third of the year; none where a MOD lacks it. Their colours are those of the table TerrainColor.
std::vector<PicturePtr> TerrainPictures();

// Of the battlefield at this point of the map in the present month, 0 to 11; any one where the picture does not tell.
int TerrainAt(Vec3 mapPoint);
