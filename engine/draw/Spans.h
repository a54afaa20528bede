#pragma once
#include "engine/draw/Sheet.h"

// The inner loops of drawing in software, each over one run of pixels.
namespace Spans {

// Places between pixels count in 1/65536 of a pixel.
constexpr int FixedOne = 1 << 16;
// Stretch and Sample work in blocks: they may touch this many pixels beyond the ends of `to` and `from`.
constexpr int Slack = 17;

// Lays `from`, multiplied by `tint`, over `to`.
void Blend(Pixel* to, const Pixel* from, int count, Pixel tint);
// share: of `second`, 0 to 256.
void Mix(Pixel* to, const Pixel* first, const Pixel* second, int count, int share);
// Reads `from` at start, start + step, ..., between neighbours.
void Stretch(Pixel* to, const Pixel* from, int count, int start, int step);
// Reads the sheet along any line, between four neighbours; beyond its edges these go on.
void Sample(Pixel* to, const Sheet& from, int count, int x, int y, int stepX, int stepY);

// In place, from a Bitmap's form. Tells whether all are opaque.
bool FromRgba(Pixel* pixels, int count);

// For resizing. sums: four for each pixel.
void Accumulate(float* sums, const Pixel* from, int count, float share);
void Gather(Pixel* to, int count, const float* sums, const int* first, const float* shares, int taps);

} // namespace Spans
