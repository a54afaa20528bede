#pragma once
#include "engine/Files.h"
#include "engine/Geometry.h"

// Turns a player's SHP, PNG or JPG file into the body of a pack entry. Safe to call from workers.
namespace ShpHandler {

constexpr int LongestSidePixels = 4096;

// A ModPicture, cut down to what is visible and shrunk to the longest side; `isCompressed` leaves 16 bits of colour.
// The anchor is the SHP's own, or "x,y,_,_" (from the top) in the second line of the file `path + ".info.txt"`, else
// the middle. Throws for a file that is missing or no picture.
// With a `size`, in units, nothing is cut off and the picture is shown so large; it then stands on its `foot`, from the
// lower left corner, or lies around its middle.
Bytes Convert(const std::string& path, bool isCompressed, Vec2 size = {}, Vec2 foot = {});

} // namespace ShpHandler
