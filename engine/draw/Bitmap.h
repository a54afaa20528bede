#pragma once
#include "engine/Files.h"
#include "engine/draw/Color.h"

// Leaves new bytes as they are: to zero the pixels of a large picture takes a third as long as to decode it.
struct UnsetBytes : std::allocator<std::uint8_t> {
    template<class> struct rebind {
        using other = UnsetBytes;
    };
    void construct(std::uint8_t* byte) { ::new (byte) std::uint8_t; }
};

// Pixels as files hold them: red, green, blue and alpha, a byte each, rows from the top. Safe to use in workers.
struct Bitmap {
    static constexpr int LongestSide = 16384;

    int width = 0, height = 0;
    std::vector<std::uint8_t, UnsetBytes> rgba;

    Bitmap() = default;
    Bitmap(int width, int height, Color fill = Palette::Clear);

    // From a PNG or JPG. Throws for anything else, for a damaged file and for one that is too large.
    static Bitmap Decode(std::string_view file);
    Bytes EncodePng() const;

    Color At(int x, int y) const; // clear outside
    void Set(int x, int y, Color color);
    Bitmap Resized(int newWidth, int newHeight) const;

private:
    static Bitmap Unfilled(int width, int height);
    static Bitmap DecodePng(std::string_view file);
};
