/*
 * Turns a picture file into an encoded ModPicture with its size and anchor. The source is decoded
 * together with an anchor counted from the top, then cropped to what is visible and shrunk by one
 * common step. The anchor goes through the same crop and step and is turned to count from the
 * bottom. A caller that gives a size skips cropping, shrinking and the source's anchor.
 */
#include "editors/import/ShpHandler.h"

#include "core/FileTools.h"
#include "core/pack/ModPicture.h"
#include "core/pack/ShpReader.h"
#include "engine/Strings.h"

#include <algorithm>
#include <array>

namespace {

constexpr int Channels = 4, AlphaChannel = 3;

struct Source {
    Bitmap pixels;
    Vec2 anchor; // from the upper left corner
};

// In pixels from the upper left corner; right and bottom lie just outside.
struct Bounds {
    int left, top, right, bottom;
};

// Rows lie from top to bottom without gaps: in a bitmap 10 wide, x 3 and y 2 give (2 * 10 + 3) * 4
// = 92. The cast comes first, so the product is not computed in int.
size_t IndexOf(const Bitmap& bitmap, int x, int y) {
    return (static_cast<size_t>(y) * bitmap.width + x) * Channels;
}

Vec2 Pair(int x, int y) {
    return {static_cast<float>(x), static_cast<float>(y)};
}

// A missing file, a missing second line or a field count other than four gives the zero anchor,
// which Convert takes as none. A number that cannot be parsed counts as 0.
Vec2 AnchorInCompanion(const std::string& picturePath) {
    const auto lines = Split(Files::Read(picturePath + ".info.txt").value_or(""), '\n');
    const auto fields = Split(lines.size() > 1 ? lines[1] : "", ',');
    if (fields.size() != 4) return {};
    return Pair(ParseNumber<int>(fields[0]).value_or(0), ParseNumber<int>(fields[1]).value_or(0));
}

Source ReadSource(const std::string& path) {
    const auto file = Files::Read(path);
    if (!file) throw std::runtime_error("没有这个文件");
    if (Utility::UpperExtension(path) != ".SHP") return {Bitmap::Decode(*file), AnchorInCompanion(path)};
    ShpReader shp(*file);
    return {std::move(shp.Pixels), Pair(shp.AnchorX, shp.AnchorY)};
}

// Of a picture that shows nothing, one clear pixel.
Bounds VisibleBounds(const Bitmap& bitmap) {
    // Starts inside out, so the first visible pixel sets all four sides. As `right` is at least 1
    // after any hit, 0 later means that none was found.
    Bounds bounds{bitmap.width, bitmap.height, 0, 0};
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x)
            if (bitmap.rgba[IndexOf(bitmap, x, y) + AlphaChannel] != 0)
                bounds = {std::min(bounds.left, x), std::min(bounds.top, y), std::max(bounds.right, x + 1), y + 1};
    return bounds.right == 0 ? Bounds{0, 0, 1, 1} : bounds;
}

// Takes every `step`th pixel, counted from the lower left corner as the anchor is.
Bitmap CutOut(const Bitmap& source, Bounds bounds, double step) {
    // Cut off to whole pixels but never to 0, so a thin line survives. A side of 1000 at a step of
    // 5000 / 4096 becomes 819.
    const auto shrunk = [&](int pixels) { return std::max(static_cast<int>(pixels / step), 1); };
    Bitmap cut(shrunk(bounds.right - bounds.left), shrunk(bounds.bottom - bounds.top));
    for (int up = 0; up < cut.height; ++up)
        for (int x = 0; x < cut.width; ++x) {
            const size_t from = IndexOf(source, bounds.left + int(x * step), bounds.bottom - 1 - int(up * step));
            std::copy_n(&source.rgba[from], Channels, &cut.rgba[IndexOf(cut, x, cut.height - 1 - up)]);
        }
    return cut;
}

// To RGB 565, or to RGBA 4444 where something is not opaque.
void ReduceColors(Bitmap& bitmap) {
    bool isOpaque = true;
    for (size_t i = AlphaChannel; i < bitmap.rgba.size(); i += Channels) isOpaque &= bitmap.rgba[i] == 0xFF;
    const auto bits = isOpaque ? std::array{5, 6, 5, 8} : std::array{4, 4, 4, 4};
    for (size_t i = 0; i < bitmap.rgba.size(); ++i) {
        // The shift binds before the &. With 5 bits the mask leaves 0xF8, so 0xAB becomes 0xA8 and
        // then 0xAD; with 8 bits the value stays as it is.
        const int kept = bits[i % Channels], high = bitmap.rgba[i] & 0xFF00 >> kept;
        bitmap.rgba[i] = high | high >> kept; // repeated below, so that white stays white
    }
}

} // namespace

Bytes ShpHandler::Convert(const std::string& path, bool isCompressed, Vec2 size, Vec2 foot) {
    auto [pixels, anchor] = ReadSource(path);
    if (size != Vec2{}) {
        if (isCompressed) ReduceColors(pixels);
        return ModPicture::Encode(pixels.EncodePng(), size, foot == Vec2{} ? size * 0.5f : foot);
    }
    if (anchor == Vec2{}) anchor = Pair(pixels.width / 2, pixels.height / 2);

    const Bounds bounds = VisibleBounds(pixels);
    const int longestSide = std::max(bounds.right - bounds.left, bounds.bottom - bounds.top);
    // At least 1, so a small picture is never enlarged.
    const double step = std::max(static_cast<double>(longestSide) / LongestSidePixels, 1.0);
    Bitmap cut = CutOut(pixels, bounds, step);
    if (isCompressed) ReduceColors(cut);

    // With visible pixels from x 10 to a bottom of 90, an anchor at (60, 80) and a step of 1
    // become (50, 10).
    const auto shrunk = [&](float pixels) { return static_cast<float>(std::trunc(pixels / step)); };
    return ModPicture::Encode(cut.EncodePng(), Pair(cut.width, cut.height),
                              {shrunk(anchor.x - bounds.left), shrunk(bounds.bottom - anchor.y)});
}
