/*
 * Holds pictures as premultiplied pixels and derives new ones from them. Resizing, recolouring,
 * rimming and cutting leave their source as it is; the recolouring and rimming methods take a copy
 * with Cut and change that in place. Paste writes into an existing sheet and keeps its opacity,
 * changed part and edition in step. Bitmaps with plain alpha are converted on the way in and out.
 */
#include "engine/draw/Sheet.h"

#include "engine/draw/Spans.h"

#include <algorithm>
#include <atomic>
#include <cstring>

namespace {

// How much each old pixel gives to each new one, along one axis.
struct Shares {
    int taps;                  // old pixels for one new one
    std::vector<int> first;    // by new pixel
    std::vector<float> shares; // `taps` for each new pixel

    // From 5 pixels to 2, step is 2.5 and taps is 3 + 1, as a window that starts inside a pixel
    // can touch one more. The second window is 2.5 to 5; its first tap is pulled back from 2 to 1
    // to stay inside, and the shares become 0, 0.2, 0.4, 0.4.
    Shares(int oldLength, int newLength) {
        const double step = double(oldLength) / newLength, reach = std::max(step, 1.0);
        taps = std::min(oldLength, int(std::ceil(reach)) + (oldLength % newLength != 0));
        first.reserve(newLength);
        shares.reserve(size_t(newLength) * taps);
        for (int i = 0; i < newLength; ++i) {
            const double from = std::max((i + 0.5) * step - reach / 2, 0.0);
            const double to = std::min((i + 0.5) * step + reach / 2, double(oldLength));
            first.push_back(std::min(int(from), oldLength - taps));
            // Dividing by to - from lets the shares add up to 1 even where an edge cut the window.
            for (int old = first[i]; old < first[i] + taps; ++old)
                shares.push_back(std::max(std::min(to, old + 1.0) - std::max(from, double(old)), 0.0) / (to - from));
        }
    }
};

// Averages four bytes at once, rounding up: 3 and 6 give 7 - 2 = 5. The mask drops the bits that
// the shift moves into the next lower byte.
Pixel Mean(Pixel a, Pixel b) {
    return (a | b) - ((a ^ b) >> 1 & 0x7F7F7F7F);
}

// The usual case, and many times faster: each side is kept or halved. False for any other.
bool TryHalving(const Sheet& from, Sheet& to) {
    const int width = to.Width(), across = from.Width() / width, down = from.Height() / to.Height();
    // When enlarging, across or down is 0 and fails the product test; 101 to 50 fails too, as 2 *
    // 50 is not 101.
    if (across > 2 || down > 2 || across * width != from.Width() || down * to.Height() != from.Height()) return false;
    for (int y = 0; y < to.Height(); ++y) {
        const Pixel *upper = from.Row(y * down), *lower = from.Row(y * down + down - 1);
        Pixel* row = to.Row(y);
        if (across == 1)
            for (int x = 0; x < width; ++x) row[x] = Mean(upper[x], lower[x]);
        else
            for (size_t x = 0; x < size_t(width); ++x)
                row[x] = Mean(Mean(upper[2 * x], lower[2 * x]), Mean(upper[2 * x + 1], lower[2 * x + 1]));
    }
    return true;
}

Pixel Unmultiplied(Pixel pixel) {
    const Pixel alpha = pixel >> 24;
    if (alpha == 0 || alpha == 255) return pixel;
    const auto part = [&](int shift) { return std::min(((pixel >> shift & 255) * 255 + alpha / 2) / alpha, 255u); };
    return alpha << 24 | part(16) << 16 | part(8) << 8 | part(0);
}

} // namespace

// A middle on the left or top edge counts, one on the right or bottom does not, so boxes that
// share an edge share no pixel. From 0.6 to 2.6 gives 1 to 3.
PixelBox PixelBox::Inside(Rect box) {
    // Far beyond any screen, but safe to subtract; what is no number gives an empty box.
    const auto edge = [](float at) { return at > -1e8f ? int(std::ceil(std::min(at, 1e8f) - 0.5f)) : -100'000'000; };
    return {edge(box.x), edge(box.y), edge(box.x + box.width), edge(box.y + box.height)};
}

PixelBox PixelBox::Within(PixelBox other) const {
    return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
            std::min(bottom, other.bottom)};
}

PixelBox PixelBox::Joined(PixelBox other) const {
    if (IsEmpty()) return other;
    if (other.IsEmpty()) return *this;
    return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
            std::max(bottom, other.bottom)};
}

Sheet::Sheet(int width, int height) : m_pixels(std::make_shared<Bitmap>(width, height)) {}

Sheet::Sheet(Bitmap bitmap) : m_pixels(std::make_shared<Bitmap>(std::move(bitmap))) {
    m_isOpaque = Spans::FromRgba(Row(0), Width() * Height());
}

std::uint64_t Sheet::NextEdition() {
    static std::atomic<std::uint64_t> editions;
    return ++editions;
}

Color Sheet::At(int x, int y) const {
    if (x < 0 || y < 0 || x >= Width() || y >= Height()) return Palette::Clear;
    const Pixel pixel = Unmultiplied(Row(y)[x]);
    return Color::Hex(pixel, (pixel >> 24) / 255.0f);
}

// The new sheet has its own edition and Changed, so a Paste through one alters the pixels of both
// but the records of just that one.
Sheet Sheet::Shared() const {
    Sheet shared;
    shared.m_pixels = m_pixels;
    shared.m_isOpaque = m_isOpaque;
    return shared;
}

Sheet Sheet::Resized(int width, int height) const {
    Sheet resized(width, height);
    if (Box().IsEmpty() || resized.Box().IsEmpty()) return resized;
    resized.m_isOpaque = m_isOpaque;
    if (TryHalving(*this, resized)) return resized;
    const Shares across(Width(), width), down(Height(), height);
    std::vector<float> sums(size_t(Width()) * 4);
    for (int y = 0; y < height; ++y) {
        std::fill(sums.begin(), sums.end(), 0.0f);
        for (int tap = 0; tap < down.taps; ++tap)
            if (const float share = down.shares[y * down.taps + tap])
                Spans::Accumulate(sums.data(), Row(down.first[y] + tap), Width(), share);
        Spans::Gather(resized.Row(y), width, sums.data(), across.first.data(), across.shares.data(), across.taps);
    }
    return resized;
}

Sheet Sheet::Greyed() const {
    Sheet grey = Cut(Box());
    for (Pixel *pixel = grey.Row(0), *end = grey.Row(Height()); pixel != end; ++pixel) {
        const Pixel alpha = *pixel >> 24;
        // The weights add up to 256, so the shift by 9 also halves the brightness. Opaque white
        // gives 127 and ends as 147, 145, 142.
        const Pixel half = ((*pixel >> 16 & 255) * 54 + (*pixel >> 8 & 255) * 183 + (*pixel & 255) * 19) >> 9;
        const auto warm = [&](Pixel lift) { return half + alpha * lift / 255; };
        *pixel = alpha << 24 | warm(20) << 16 | warm(18) << 8 | warm(15);
    }
    return grey;
}

Sheet Sheet::Dyed(Color cloth) const {
    constexpr float Teal[] = {0x1F, 0x6A, 0x70}, Lead = Teal[1] - Teal[0]; // of green and blue over red
    constexpr float LeastShare = 0.08f, FullShare = 0.25f;                 // of that in the brightness; steel has less
    const float way[] = {cloth.r * 255 - Teal[0], cloth.g * 255 - Teal[1], cloth.b * 255 - Teal[2]};
    Sheet dyed = Cut(Box());
    for (Pixel *pixel = dyed.Row(0), *end = dyed.Row(Height()); pixel != end; ++pixel) {
        const float alpha = *pixel >> 24,
                    parts[] = {float(*pixel >> 16 & 255), float(*pixel >> 8 & 255), float(*pixel & 255)};
        const float lead = std::min(parts[1], parts[2]) - parts[0];
        // Also leaves out pixels without blue, whose lead is at most 0, before the division by it.
        if (lead <= LeastShare * parts[2]) continue;
        // Fades in between the two limits, then grows with the lead: pure teal has 75 of 75 and
        // becomes the cloth colour, teal half as bright goes half the way.
        const float share = std::min(1.0f, (lead / parts[2] - LeastShare) / (FullShare - LeastShare)) * lead / Lead;
        Pixel mixed = *pixel >> 24;
        for (int i : {0, 1, 2}) mixed = mixed << 8 | Pixel(std::clamp(parts[i] + share * way[i], 0.0f, alpha));
        *pixel = mixed;
    }
    return dyed;
}

Sheet Sheet::Rimmed(Color color, int pixels) const {
    Sheet rimmed = Cut(Box());
    const int width = Width(), size = width * Height();
    std::vector<std::uint8_t> shape(size);
    std::transform(Row(0), Row(0) + size, shape.begin(), [](Pixel pixel) { return pixel >> 24; });
    for (; pixels > 0; --pixels) {
        // Each round reads a copy, or the rim would run on along the row within one round.
        const std::vector<std::uint8_t> inner = shape;
        const std::uint8_t* in = inner.data();
        std::uint8_t* out = shape.data();
        // The first and last rows are left out, and at the sides i - 1 and i + 1 lie in the
        // neighbouring rows, so the picture needs a clear margin.
        for (int i = width; i < size - width; ++i) {
            const std::uint8_t beside = std::max(in[i - 1], in[i + 1]), across = std::max(in[i - width], in[i + width]);
            out[i] = std::max(in[i], std::max(beside, across));
        }
    }
    const Pixel parts[] = {255, Pixel(color.r * 255), Pixel(color.g * 255), Pixel(color.b * 255)};
    Pixel* pixel = rimmed.Row(0);
    for (int i = 0; i < size; ++i, ++pixel) {
        // Over a pixel of alpha 128 a full rim adds 127, so the sum stays within 255 and no part
        // carries into the next.
        const Pixel share = shape[i] * (255 - (*pixel >> 24)) / 255; // what is left of the rim below it
        for (int part = 0; share > 0 && part < 4; ++part) *pixel += parts[part] * share / 255 << (24 - 8 * part);
    }
    return rimmed;
}

Sheet Sheet::Cut(PixelBox box) const {
    Sheet cut(box.Width(), box.Height());
    cut.Paste(*this, -box.left, -box.top);
    // Set after Paste, which can only clear the flag. A box that sticks out leaves clear pixels.
    cut.m_isOpaque = m_isOpaque && box.Within(Box()) == box;
    return cut;
}

// Replaces pixels without blending. With left at -3, the copy starts at column 3 of the other
// sheet. If nothing overlaps, the edition stays.
void Sheet::Paste(const Sheet& other, int left, int top) {
    const PixelBox box = PixelBox{left, top, left + other.Width(), top + other.Height()}.Within(Box());
    if (box.IsEmpty()) return;
    for (int y = box.top; y < box.bottom; ++y)
        std::memcpy(Row(y) + box.left, other.Row(y - top) + (box.left - left), box.Width() * sizeof(Pixel));
    m_isOpaque &= other.m_isOpaque;
    Changed = Changed.Joined(box);
    m_edition = NextEdition();
}

Bitmap Sheet::ToBitmap() const {
    Bitmap bitmap(Width(), Height());
    std::uint8_t* out = bitmap.rgba.data();
    for (const Pixel *pixel = Row(0), *end = Row(Height()); pixel != end; ++pixel) {
        const Pixel plain = Unmultiplied(*pixel);
        for (int shift : {16, 8, 0, 24}) *out++ = std::uint8_t(plain >> shift);
    }
    return bitmap;
}
