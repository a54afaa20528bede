#pragma once
#include "engine/Geometry.h"
#include "engine/draw/Bitmap.h"

// A picture in the SHP format: lines of runs of RGB 565 pixels.
//
//   20 bytes | int32 width, height, anchor x, anchor y | height x int32 offset of the line, from the top
//   line: (int16 x, int16 count, count x uint16 pixel) until an x that holds the byte FF
struct ShpReader {
    Bitmap Pixels;
    int AnchorX = 0, AnchorY = 0; // from the upper left corner

    // Runs are cut off at the picture's edges. Throws DamagedData for a size or a line that cannot be.
    explicit ShpReader(std::string_view file);

    // As a share of the size, from the lower left corner. An anchor of (0, 0) means the middle.
    Vec2 GetPrivot() const;
};
