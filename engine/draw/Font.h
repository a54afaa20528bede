#pragma once
#include "engine/draw/Atlas.h"

// The game's typeface, regular and bold. Its files are mapped, not read, and opened when the first letter is needed.
namespace Font {

// Where Regular.ttf and Bold.ttf are looked for instead of in "fonts" beside the program and among the installed
// fonts; empty: there again. Without them letters are boxes, and the log says so once.
void UseFolder(std::string folder);

// From one pen to the next, as a share of the size.
float Advance(char32_t code, bool bold);

struct GlyphKey {
    char32_t code;
    int quarterPixels; // its size
    int shiftQuarters; // of a pixel, to the right: 0 to 3
    bool bold;
    bool outline; // the rim that lies beneath the letter

    bool operator==(const GlyphKey&) const = default;
};

constexpr float LargestGlyphPixels = 320;

// White, with its origin at the pen. It holds until the next call.
const Atlas::Entry& Glyph(GlyphKey key);

} // namespace Font
