#pragma once
#include "engine/Resources.h"

// A picture as packs store it: a PNG whose first 16 bytes, which are always the same, give way to four int32: anchor x
// and y (from the lower left corner), width and height, all in units.
namespace ModPicture {

constexpr size_t HeadBytes = 16;

// Throws DamagedData for what is no PNG.
Bytes Encode(std::string_view png, Vec2 size, Vec2 anchor);

// `start` is the body's first bytes: more than the head, if there are more. `readBody` gives all of it, and is called
// only when the pixels are needed. A picture without size or pixels gives a transparent one of 8 by 8.
PictureEntry Decode(std::string_view start, std::function<Bytes()> readBody);
PictureEntry Decode(Bytes body);

// Whether that is a body as Encode makes it, with pixels.
bool HoldsPng(std::string_view body);

// In pixels. Throws DamagedData for what is no PNG.
Vec2 PngSize(std::string_view png);

} // namespace ModPicture
