/*
 * Blends, mixes, stretches and samples runs of pixels, eight at a time, and readies and resizes
 * whole pictures. Blend, Mix, Stretch and Sample pass through a function that is built twice into
 * an inlined loop, which leaves the arithmetic to Block. Its formulas take colours as already
 * multiplied by their alpha, the form FromRgba produces. Blend and Mix end exactly at `count`,
 * while Stretch and Sample write whole eights and need the slack behind `to`. For resizing,
 * Accumulate adds weighted rows into floats, and Gather then weighs those sums along the row.
 */
#include "engine/draw/Spans.h"

#include <algorithm>
#include <cstring>

// Each loop is built twice, and the processor's best form is chosen when the program starts.
#ifdef __x86_64__
#define WIDEST [[gnu::target_clones("avx2", "default")]]
#else
#define WIDEST
#endif
// Inlined code is built for the processor of the function it lands in, so each helper must vanish
// into both forms of its caller.
#define INLINE [[gnu::always_inline]] inline
#pragma clang diagnostic ignored "-Wpsabi" // vectors pass only through inlined calls

namespace {

template<class T, int N> using Vector [[gnu::vector_size(sizeof(T) * N)]] = T;

// N pixels at once. To be multiplied they are taken apart into blue with red and green with alpha, 16 bits a part.
template<int N> struct Block {
    using Pixels = Vector<std::uint32_t, N>;
    using Parts = Vector<std::uint16_t, 2 * N>;
    using Octets = Vector<std::uint8_t, 4 * N>;

    // The copy lets a run begin at any pixel, where reading through a vector pointer would demand
    // an aligned address.
    INLINE static Pixels Load(const Pixel* from) {
        Pixels pixels;
        std::memcpy(&pixels, from, sizeof pixels);
        return pixels;
    }
    INLINE static void Store(Pixel* to, Pixels pixels) { std::memcpy(to, &pixels, sizeof pixels); }

    // All four parts must be 0, since a pixel with colour but no alpha still adds light in Over.
    // For N = 1 the upper half of the single pair stays 0.
    INLINE static bool IsClear(Pixels pixels) {
        std::uint64_t pairs[(N + 1) / 2] = {}, all = 0;
        std::memcpy(pairs, &pixels, sizeof pixels);
        for (const std::uint64_t pair : pairs) all |= pair;
        return all == 0;
    }
    INLINE static Parts BlueRed(Pixels pixels) { return Parts(pixels) & 255; }
    INLINE static Parts GreenAlpha(Pixels pixels) { return Parts(pixels) >> 8; }
    // Each product is at most 255 * 256 = 65280, so it fits 16 bits and its upper byte is the
    // result.
    INLINE static Pixels Join(Parts blueRed, Parts greenAlpha) { return Pixels(blueRed >> 8 | (greenAlpha & 0xFF00)); }
    // Spreads one number per pixel over both of its 16-bit parts; it must be below 65536.
    INLINE static Parts Twice(Pixels value) { return Parts(value | value << 16); }
    // Stretches 0..255 to 0..256, so that full strength changes nothing: 255 becomes 256, and 200
    // * 256 >> 8 is 200 again. 127 stays 127, 128 becomes 129.
    INLINE static Parts To256(Parts to255) { return to255 + (to255 >> 7); }

    INLINE static Pixels Times(Pixels pixels, Pixels tint) {
        return Join(BlueRed(pixels) * To256(BlueRed(tint)), GreenAlpha(pixels) * To256(GreenAlpha(tint)));
    }
    // The two weights add up to 256, so the sum cannot overflow. Share 0 gives the first exactly,
    // 256 the second.
    INLINE static Pixels Mix(Pixels first, Pixels second, Parts share) {
        const Parts rest = 256 - share;
        return Join(BlueRed(first) * rest + BlueRed(second) * share,
                    GreenAlpha(first) * rest + GreenAlpha(second) * share);
    }
    // Adds what is above to what its alpha lets through from below. With alpha 128 the rest is
    // 127, and a white part below turns from 255 into 126. The sum saturates, because light
    // without alpha could otherwise wrap round to dark.
    INLINE static Pixels Over(Pixels above, Pixels below) {
        const Parts rest = 256 - To256(Twice(above >> 24));
        const Pixels dimmed = Join(BlueRed(below) * rest, GreenAlpha(below) * rest);
        return Pixels(__builtin_elementwise_add_sat(Octets(above), Octets(dimmed)));
    }
};

using Eight = Block<8>;
using Places = Vector<int, 8>;
constexpr Places Counting{0, 1, 2, 3, 4, 5, 6, 7};

// Calls work(Block<N>, index) until `count` pixels are done, and not one more.
template<class Work> INLINE void InBlocks(int count, Work work) {
    // After the eights at most seven pixels are left, and the low bits of `count` spell them out:
    // 15 is done as 8, 4, 2 and 1. So `count` must not be negative.
    int i = 0;
    for (; i + 8 <= count; i += 8) work(Eight(), i);
    if (count & 4) work(Block<4>(), i), i += 4;
    if (count & 2) work(Block<2>(), i), i += 2;
    if (count & 1) work(Block<1>(), i);
}

// The upper 8 of the 16 fraction bits become the share, 0 to 255: a place of 1.5 pixels, 0x18000,
// gives 128.
INLINE Eight::Parts Fraction(Places places) {
    return Eight::Twice(Eight::Pixels(places >> 8 & 255));
}

// Mixes the pixel at each index with the one to its right.
INLINE Eight::Pixels BetweenNeighbours(const Pixel* from, Places indices, Eight::Parts share) {
    // One 64-bit read fetches both neighbours, the left one in the lower half. The pixel after
    // each index must therefore be readable.
    Vector<std::uint64_t, 8> pairs;
#pragma unroll
    for (int i = 0; i < 8; ++i) {
        std::uint64_t pair;
        std::memcpy(&pair, from + unsigned(indices[i]), sizeof pair);
        pairs[i] = pair;
    }
    return Eight::Mix(__builtin_convertvector(pairs, Eight::Pixels),
                      __builtin_convertvector(pairs >> 32, Eight::Pixels), share);
}

INLINE Places Clamp(Places places, int least, int most) {
    return __builtin_elementwise_min(__builtin_elementwise_max(places, Places{} + least), Places{} + most);
}

// Much of a picture is clear, and long runs of it.
INLINE void BlendAll(Pixel* to, const Pixel* from, int count, Pixel tint) {
    // White at full strength would multiply by exactly 1, so that step is spared.
    if (tint == 0xFFFFFFFF) {
        InBlocks(
            count, [=]<class B>(B, int i) __attribute__((always_inline)) {
                const auto above = B::Load(from + i);
                // This leaves the block, not the loop. Over would have kept the pixels below as
                // they are.
                if (B::IsClear(above)) return;
                B::Store(to + i, B::Over(above, B::Load(to + i)));
            });
        return;
    }
    InBlocks(
        count, [=]<class B>(B, int i) __attribute__((always_inline)) {
            const auto above = B::Load(from + i);
            if (B::IsClear(above)) return;
            B::Store(to + i, B::Over(B::Times(above, typename B::Pixels{} + tint), B::Load(to + i)));
        });
}

INLINE void MixAll(Pixel* to, const Pixel* first, const Pixel* second, int count, std::uint16_t share) {
    InBlocks(
        count, [=]<class B>(B, int i) __attribute__((always_inline)) {
            B::Store(to + i, B::Mix(B::Load(first + i), B::Load(second + i), typename B::Parts{} + share));
        });
}

// One instruction where the processor has AVX2.
INLINE Eight::Pixels Pick(const Pixel* eight, Places indices) {
    // Just the low three bits of an index count, so 11 picks the pixel at 3. StretchAll relies on
    // this for its second eight.
    return __builtin_shufflevector(Eight::Load(eight), indices);
}

INLINE void StretchAll(Pixel* to, const Pixel* from, int count, int start, int step) {
    // The last eight may run past `count`. Its surplus places are held between the run's own ends,
    // so they cause no reads far outside `from`.
    const int last = start + (count - 1) * step, least = std::min(start, last), most = std::max(start, last);
    Places places = start + Counting * step;
    if (std::abs(step) > 2 * Spans::FixedOne) {
        for (int i = 0; i < count; i += 8, places += 8 * step) {
            const Places inside = Clamp(places, least, most);
            Eight::Store(to + i, BetweenNeighbours(from, inside >> 16, Fraction(inside)));
        }
        return;
    }
    // Eight places lie within sixteen pixels here, and picking among those is faster than fetching each.
    for (int i = 0, lowest = start + std::min(7 * step, 0); i < count; i += 8, places += 8 * step, lowest += 8 * step) {
        // For a negative step the eighth place is the lowest. In the last eight it may lie before
        // the run, hence the bound.
        const int first = std::max(lowest, least) >> 16;
        // With a step of 1.5 pixels from 0 the indices are 0, 1, 3, 4, 6, 7, 9, 10, and the last
        // two come from the second eight. Both sides of each choice are loaded, so seventeen
        // pixels from `near` on must be readable.
        const Places indices = (places >> 16) - first;
        const Pixel* near = from + first;
        const auto left = indices < 8 ? Pick(near, indices) : Pick(near + 8, indices);
        const auto right = indices < 8 ? Pick(near + 1, indices) : Pick(near + 9, indices);
        Eight::Store(to + i, Eight::Mix(left, right, Fraction(places)));
    }
}

INLINE void SampleAll(Pixel* to, const Sheet& from, int count, int x, int y, int stepX, int stepY) {
    // One short of the last column, so that a right neighbour exists: at width 100 the highest
    // index is 98. The same holds for rows.
    const int width = from.Width(), lastX = (width - 1) * Spans::FixedOne - 1;
    const int lastY = (from.Height() - 1) * Spans::FixedOne - 1;
    for (int i = 0; i < count; i += 8) {
        const Places xs = Clamp(x + (Counting + i) * stepX, 0, lastX), ys = Clamp(y + (Counting + i) * stepY, 0, lastY);
        // Rows must follow one another without gaps, as the index counts through the whole sheet.
        // The same index from Row(1) is then the pixel below.
        const Places indices = (ys >> 16) * width + (xs >> 16);
        Eight::Store(to + i, Eight::Mix(BetweenNeighbours(from.Row(0), indices, Fraction(xs)),
                                        BetweenNeighbours(from.Row(1), indices, Fraction(xs)), Fraction(ys)));
    }
}

// The loops stand in functions of their own above, because one that is built twice may pass no vectors itself.
WIDEST void BlendWidest(Pixel* to, const Pixel* from, int count, Pixel tint) {
    BlendAll(to, from, count, tint);
}

WIDEST void MixWidest(Pixel* to, const Pixel* first, const Pixel* second, int count, int share) {
    MixAll(to, first, second, count, share);
}

WIDEST void StretchWidest(Pixel* to, const Pixel* from, int count, int start, int step) {
    StretchAll(to, from, count, start, step);
}

WIDEST void SampleWidest(Pixel* to, const Sheet& from, int count, int x, int y, int stepX, int stepY) {
    SampleAll(to, from, count, x, y, stepX, stepY);
}

} // namespace

void Spans::Blend(Pixel* to, const Pixel* from, int count, Pixel tint) {
    BlendWidest(to, from, count, tint);
}

void Spans::Mix(Pixel* to, const Pixel* first, const Pixel* second, int count, int share) {
    MixWidest(to, first, second, count, share);
}

void Spans::Stretch(Pixel* to, const Pixel* from, int count, int start, int step) {
    StretchWidest(to, from, count, start, step);
}

void Spans::Sample(Pixel* to, const Sheet& from, int count, int x, int y, int stepX, int stepY) {
    SampleWidest(to, from, count, x, y, stepX, stepY);
}

bool Spans::FromRgba(Pixel* pixels, int count) {
    Pixel all = 0xFFFFFFFF;
    for (int i = 0; i < count; ++i) {
        // The upper byte stays 255 only if each alpha is 255. Then multiplying would change
        // nothing and is skipped, as it is for an empty run.
        all &= pixels[i];
        // Swaps red and blue: 0xFF112233 becomes 0xFF332211. A second call on the same pixels
        // would swap them back.
        pixels[i] = (pixels[i] & 0xFF00FF00) | (pixels[i] >> 16 & 255) | (pixels[i] & 255) << 16;
    }
    if (all >> 24 == 255) return true;
    InBlocks(count, [=]<class B>(B, int i) {
        const auto plain = B::Load(pixels + i);
        // The alpha serves as tint for the three colours and 255 for itself: alpha 0x80 gives
        // 0xFF808080.
        B::Store(pixels + i, B::Times(plain, (plain >> 24) * 0x010101 | 0xFF000000));
    });
    return false;
}

// Adds to what `sums` holds, so the caller clears it before the first row.
void Spans::Accumulate(float* sums, const Pixel* from, int count, float share) {
    const auto* parts = reinterpret_cast<const std::uint8_t*>(from);
    for (int i = 0; i < count * 4; ++i) sums[i] += parts[i] * share;
}

void Spans::Gather(Pixel* to, int count, const float* sums, const int* first, const float* shares, int taps) {
    for (int i = 0; i < count; ++i) {
        // Starting at a half makes the cut to whole numbers round: 127.6 becomes 128. `shares` is
        // read straight through, `taps` for each pixel. They must not carry a part to 256, which
        // would wrap to 0 in a byte.
        Vector<float, 4> mean{0.5f, 0.5f, 0.5f, 0.5f}, sum;
#pragma nounroll
        for (int tap = 0; tap < taps; ++tap) {
            std::memcpy(&sum, sums + (first[i] + tap) * 4, sizeof sum);
            mean += sum * *shares++;
        }
        to[i] = Pixel(__builtin_convertvector(__builtin_convertvector(mean, Vector<int, 4>), Vector<std::uint8_t, 4>));
    }
}
