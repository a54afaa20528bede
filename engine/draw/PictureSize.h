#pragma once
#include "engine/Geometry.h"

#include <string_view>

// In pixels, of a PNG or JPG file, which is not decoded. Throws for anything else.
Vec2 PictureSize(std::string_view file);
