#include "engine/draw/SoftwarePainter.h"

#include "engine/draw/Spans.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr int RowRoom = Bitmap::LongestSide + 2 * Spans::Slack;

int ToFixed(float place) {
    return int(std::lrintf(place * Spans::FixedOne));
}

// Where a run of the frame's pixels reads a sheet along one axis; the middle of the sheet's first pixel is 0.
struct Walk {
    int start, step;

    Walk(float from, float length, int count)
        : start(ToFixed(from + length / count / 2 - 0.5f)), step(ToFixed(length / count)) {}
    int At(int i) const { return start + i * step; }
    bool IsPixelForPixel(int count, int sheetLength) const {
        return step == Spans::FixedOne && start % step == 0 && start >= 0 && start / step + count <= sheetLength;
    }
};

// The pixels first..last of the sheet at a height between two rows; beyond its edges these go on.
void ReadRow(Pixel* row, const Sheet& sheet, int first, int last, int fixedY) {
    const int y = std::clamp(fixedY, 0, (sheet.Height() - 1) * Spans::FixedOne), share = y >> 8 & 255;
    const int from = std::max(first, 0), to = std::min(last, sheet.Width() - 1);
    const Pixel* upper = sheet.Row(y >> 16) + from;
    Spans::Mix(row + (from - first), upper, share ? upper + sheet.Width() : upper, to - from + 1, share);
    if (first < from) row[0] = row[1];
    if (last > to) row[last - first] = row[last - first - 1];
}

// The rows of a small picture in an atlas lie too far apart for the processor to foresee.
void AskForRow(const Sheet& sheet, int first, int last, int y) {
    constexpr int CacheLinePixels = 16, WidestToAskFor = 256;
    if (y < 0 || y >= sheet.Height() || last - first > WidestToAskFor) return;
    for (int x = std::max(first, 0); x < last + CacheLinePixels; x += CacheLinePixels)
        __builtin_prefetch(sheet.Row(y) + std::min(x, last));
}

// Narrows from..to to the steps i for which start + i * step lies in low..high.
void Narrow(float start, float step, float low, float high, float& from, float& to) {
    if (std::abs(step) < 1e-6f) {
        if (start < low || start >= high) to = from;
        return;
    }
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
    Pixel row[RowRoom];
    std::fill_n(row, target.Width(), color);
    for (int y = std::max(target.top, m_top); y < std::min(target.bottom, m_bottom); ++y)
        Put(row, target.left, y, target.Width(), 0xFFFFFFFF, color >> 24 == 255);
}

void SoftwarePainter::Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) {
    const int count = target.Width();
    const Walk across(source.x, source.width, count), down(source.y, source.height, target.Height());
    const int firstRow = std::max(m_top - target.top, 0), endRow = std::min(m_bottom, target.bottom) - target.top;
    if (across.IsPixelForPixel(count, sheet.Width()) && down.IsPixelForPixel(target.Height(), sheet.Height())) {
        for (int i = firstRow; i < endRow; ++i)
            Put(sheet.Row(down.At(i) >> 16) + (across.start >> 16), target.left, target.top + i, count, tint,
                sheet.IsOpaque());
        return;
    }
    const int first = std::min(across.start, across.At(count - 1)) >> 16;
    const int last = (std::max(across.start, across.At(count - 1)) >> 16) + 1;
    if (first < -1 || last > sheet.Width()) return; // not on the sheet

    constexpr int RowsAhead = 6;
    Pixel mixed[RowRoom], stretched[RowRoom];
    for (int i = firstRow, asked = (down.At(i) >> 16) + 2; i < endRow; ++i) {
        while (asked <= (down.At(i) >> 16) + RowsAhead) AskForRow(sheet, first, last, asked++);
        ReadRow(mixed, sheet, first, last, down.At(i));
        Spans::Stretch(stretched, mixed, count, across.start - first * Spans::FixedOne, across.step);
        Put(stretched, target.left, target.top + i, count, tint, sheet.IsOpaque());
    }
}

void SoftwarePainter::CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) {
    if (sheet.Width() < 2 || sheet.Height() < 2) { // sampling needs neighbours
        const Sheet doubled = sheet.Resized(sheet.Width() * 2, sheet.Height() * 2);
        return CopyTurned(doubled, Affine::Scale({2, 2}).Bounds(source), place * Affine::Scale({0.5f, 0.5f}), clip,
                          tint);
    }
    const Affine back = place.Inverse();
    Pixel row[RowRoom];
    for (int y = std::max(clip.top, m_top); y < std::min(clip.bottom, m_bottom); ++y) {
        const Vec2 start = back({clip.left + 0.5f, y + 0.5f});
        float from = 0, to = clip.Width();
        Narrow(start.x, back.across.x, source.x, source.x + source.width, from, to);
        Narrow(start.y, back.across.y, source.y, source.y + source.height, from, to);
        if (!(from < to)) continue;
        const int first = int(std::ceil(from)), count = int(std::ceil(to)) - first;
        const Vec2 at = start + back.across * first - Vec2{0.5f, 0.5f};
        Spans::Sample(row, sheet, count, ToFixed(at.x), ToFixed(at.y), ToFixed(back.across.x), ToFixed(back.across.y));
        Put(row, clip.left + first, y, count, tint, sheet.IsOpaque());
    }
}
