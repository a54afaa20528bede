/*
 * Draws fills and sheets onto a frame, limited to m_area. Each call clips its target, works out
 * row by row which sheet pixels it needs, mixes them into a row on the stack and hands that to
 * Put, through which the frame is written. Pictures shown pixel for pixel skip the mixing. Places
 * on a sheet are walked in fixed point with 16 bits of fraction.
 */
#include "engine/draw/SoftwarePainter.h"

#include "engine/draw/Spans.h"

#include <algorithm>
#include <cstring>

namespace {

// Rows are built on the stack in buffers of this size, so neither a run of the frame nor one of
// the sheet may be longer.
constexpr int RowRoom = Bitmap::LongestSide + 2 * Spans::Slack;

int ToFixed(float place) {
    return int(std::lrintf(place * Spans::FixedOne));
}

// Where a run of the frame's pixels reads a sheet along one axis; the middle of the sheet's first pixel is 0.
struct Walk {
    int start, step;

    // With 8 sheet pixels over 4, step is 2 and start 0.5, half-way between the first two middles,
    // so both count equally.
    Walk(float from, float length, int count)
        : start(ToFixed(from + length / count / 2 - 0.5f)), step(ToFixed(length / count)) {}
    int At(int i) const { return start + i * step; }
    bool IsPixelForPixel(int count, int sheetLength) const {
        return step == Spans::FixedOne && start % step == 0 && start >= 0 && start / step + count <= sheetLength;
    }
};

// The pixels first..last of the sheet at a height between two rows; beyond its edges these go on.
void ReadRow(Pixel* row, const Sheet& sheet, int first, int last, int fixedY) {
    // At the last row the share is 0, so the row below the sheet is never read.
    const int y = std::clamp(fixedY, 0, (sheet.Height() - 1) * Spans::FixedOne), share = y >> 8 & 255;
    const int from = std::max(first, 0), to = std::min(last, sheet.Width() - 1);
    const Pixel* upper = sheet.Row(y >> 16) + from;
    Spans::Mix(row + (from - first), upper, share ? upper + sheet.Width() : upper, to - from + 1, share);
    // The caller lets the run stick out by at most one pixel on each side, so one repeat is
    // enough.
    if (first < from) row[0] = row[1];
    if (last > to) row[last - first] = row[last - first - 1];
}

// The rows of a small picture in an atlas lie too far apart for the processor to foresee.
void AskForRow(const Sheet& sheet, int first, int last, int y) {
    constexpr int CacheLinePixels = 16, WidestToAskFor = 256;
    if (y < 0 || y >= sheet.Height() || last - first > WidestToAskFor) return;
    // Stopping at `last` reaches the cache line of the final pixel, also when the run starts in
    // the middle of a line.
    for (int x = std::max(first, 0); x < last + CacheLinePixels; x += CacheLinePixels)
        __builtin_prefetch(sheet.Row(y) + std::min(x, last));
}

// Narrows from..to to the steps i for which start + i * step lies in low..high.
void Narrow(float start, float step, float low, float high, float& from, float& to) {
    if (std::abs(step) < 1e-6f) {
        if (start < low || start >= high) to = from;
        return;
    }
    // A negative step swaps the limits: from 10 by -2 into 0..6 gives 5 and 2, hence steps 2 to 5.
    const float a = (low - start) / step, b = (high - start) / step;
    from = std::max(from, std::min(a, b));
    to = std::min(to, std::max(a, b));
}

} // namespace

void SoftwarePainter::Put(const Pixel* row, int x, int y, int count, Pixel tint, bool isOpaque) {
    Pixel* to = m_frame + size_t(y) * m_stride + x;
    if (isOpaque && tint == 0xFFFFFFFF)
        std::memcpy(to, row, count * sizeof(Pixel));
    else
        Spans::Blend(to, row, count, tint);
}

void SoftwarePainter::Fill(PixelBox target, Pixel color) {
    const PixelBox part = target.Within(m_area);
    if (part.IsEmpty()) return;
    Pixel row[RowRoom];
    std::fill_n(row, part.Width(), color);
    for (int y = part.top; y < part.bottom; ++y) Put(row, part.left, y, part.Width(), 0xFFFFFFFF, color >> 24 == 255);
}

void SoftwarePainter::Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) {
    const PixelBox part = target.Within(m_area);
    if (part.IsEmpty()) return;
    // Counted over the whole target, not the part, so a pixel reads the same place however the
    // area cuts the picture.
    const Walk across(source.x, source.width, target.Width()), down(source.y, source.height, target.Height());
    const int firstRow = part.top - target.top, endRow = part.bottom - target.top;
    const int firstColumn = part.left - target.left, count = part.Width();
    if (across.IsPixelForPixel(target.Width(), sheet.Width()) &&
        down.IsPixelForPixel(target.Height(), sheet.Height())) {
        for (int i = firstRow; i < endRow; ++i)
            Put(sheet.Row(down.At(i) >> 16) + (across.At(firstColumn) >> 16), part.left, target.top + i, count, tint,
                sheet.IsOpaque());
        return;
    }
    const auto [lowest, highest] = std::minmax({across.start, across.At(target.Width() - 1)});
    if (lowest >> 16 < -1 || highest >> 16 >= sheet.Width()) return; // not on the sheet
    const auto [low, high] = std::minmax({across.At(firstColumn), across.At(firstColumn + count - 1)});
    // One more column, as each place is mixed from the pixel before it and the one after.
    const int first = low >> 16, last = (high >> 16) + 1;

    constexpr int RowsAhead = 6;
    Pixel mixed[RowRoom], stretched[RowRoom];
    for (int i = firstRow, asked = (down.At(i) >> 16) + 2; i < endRow; ++i) {
        while (asked <= (down.At(i) >> 16) + RowsAhead) AskForRow(sheet, first, last, asked++);
        ReadRow(mixed, sheet, first, last, down.At(i));
        Spans::Stretch(stretched, mixed, count, across.At(firstColumn) - first * Spans::FixedOne, across.step);
        Put(stretched, part.left, target.top + i, count, tint, sheet.IsOpaque());
    }
}

void SoftwarePainter::CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) {
    if (sheet.Width() < 2 || sheet.Height() < 2) { // sampling needs neighbours
        // Sheet and source grow by two and the placement shrinks by half, so the picture lands in
        // the same place.
        const Sheet doubled = sheet.Resized(sheet.Width() * 2, sheet.Height() * 2);
        return CopyTurned(doubled, Affine::Scale({2, 2}).Bounds(source), place * Affine::Scale({0.5f, 0.5f}), clip,
                          tint);
    }
    const Affine back = place.Inverse();
    Pixel row[RowRoom];
    const PixelBox part = clip.Within(m_area);
    for (int y = part.top; y < part.bottom; ++y) {
        const Vec2 start = back({clip.left + 0.5f, y + 0.5f});
        float from = 0, to = clip.Width();
        Narrow(start.x, back.across.x, source.x, source.x + source.width, from, to);
        Narrow(start.y, back.across.y, source.y, source.y + source.height, from, to);
        if (!(from < to)) continue;
        // With clip.left 100, part.left 164 and from 10.2, first is 11 and skipped 53: drawing
        // starts at 100 + 11 + 53 = 164.
        const int first = int(std::ceil(from)), skipped = std::max(part.left - clip.left - first, 0);
        const int count = std::min(int(std::ceil(to)), part.right - clip.left) - first - skipped;
        if (count <= 0) continue;
        const Vec2 at = start + back.across * first - Vec2{0.5f, 0.5f};
        const int stepX = ToFixed(back.across.x), stepY = ToFixed(back.across.y);
        // The skipped steps are added in fixed point, as if walked, so the rounding is the same
        // for each area.
        Spans::Sample(row, sheet, count, ToFixed(at.x) + skipped * stepX, ToFixed(at.y) + skipped * stepY, stepX,
                      stepY);
        Put(row, clip.left + first + skipped, y, count, tint, sheet.IsOpaque());
    }
}
