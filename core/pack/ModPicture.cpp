/*
 * Turns a PNG into the form that is stored and back. The first 16 bytes, the same in each PNG
 * accepted here, give way to four 32-bit numbers for anchor and size, and are put back when the
 * picture is read. Decode therefore needs only the start of a body to tell size and anchor, and
 * leaves the rest to a function that is called later.
 */
#include "core/pack/ModPicture.h"

#include "core/pack/ByteReader.h"

#include <arpa/inet.h>

using namespace std::string_view_literals;

namespace {

constexpr auto PngHead = "\x89PNG\r\n\x1A\n\0\0\0\x0DIHDR"sv;
constexpr auto TransparentPixel = "\x00\x00\x00\x01\x00\x00\x00\x01\x08\x06\x00\x00\x00\x1F\x15\xC4\x89\x00"
                                  "\x00\x00\x0B\x49\x44\x41\x54\x78\xDA\x63\x60\x00\x02\x00\x00\x05\x00\x01"
                                  "\xE9\xFA\xDC\xD8\x00\x00\x00\x00\x49\x45\x4E\x44\xAE\x42\x60\x82"sv;
static_assert(PngHead.size() == ModPicture::HeadBytes);

std::string_view AfterPngHead(std::string_view png) {
    if (!png.starts_with(PngHead)) throw DamagedData("这不是 PNG 图片");
    return png.substr(PngHead.size());
}

Vec2 ReadPair(ByteReader& reader) {
    // Braces evaluate from left to right, so x is read before y; a call with parentheses would not
    // promise that.
    return {static_cast<float>(reader.ReadInt32()), static_cast<float>(reader.ReadInt32())};
}

} // namespace

Bytes ModPicture::Encode(std::string_view png, Vec2 size, Vec2 anchor) {
    ByteWriter body;
    // The anchor comes first, as Decode expects, and fractions are rounded: 12.5 is stored as 13.
    for (float value : {anchor.x, anchor.y, size.x, size.y}) body.WriteInt32(std::lround(value));
    body.WriteBytes(AfterPngHead(png));
    return body.Take();
}

PictureEntry ModPicture::Decode(std::string_view start, std::function<Bytes()> readBody) {
    constexpr float BlankUnits = 8;
    ByteReader head(start);
    const Vec2 anchor = ReadPair(head), size = ReadPair(head);
    // `start` must reach beyond the 16 bytes of numbers: one that ends there counts as a blank
    // picture, and a shorter one throws.
    if (size.x <= 0 || size.y <= 0 || head.AtEnd())
        return {{BlankUnits, BlankUnits}, anchor * BlankUnits, [] { return Bytes(PngHead).append(TransparentPixel); }};
    return {size, anchor, [readBody = std::move(readBody)] {
                Bytes png = readBody();
                // Head and numbers are equally long, so nothing behind them moves.
                png.replace(0, HeadBytes, PngHead);
                return png;
            }};
}

PictureEntry ModPicture::Decode(Bytes body) {
    // Shared with the function below, so the body lives as long as the entry can be read.
    const auto kept = std::make_shared<const Bytes>(std::move(body));
    return Decode(*kept, [kept] { return *kept; });
}

// By what follows the picture's width and height: bits, colour type, compression, filter and interlace.
bool ModPicture::HoldsPng(std::string_view body) {
    // Width and height take 8 bytes after the head, so the format lies at 24 to 28 and a body
    // needs at least 29 bytes.
    constexpr size_t FormatAt = HeadBytes + 8, FormatBytes = 5;
    if (body.size() < FormatAt + FormatBytes) return false;
    const std::string_view format = body.substr(FormatAt, FormatBytes);
    return "\1\2\4\x8\x10"sv.find(format[0]) != format.npos && "\0\2\3\4\6"sv.find(format[1]) != format.npos &&
           format[2] == 0 && format[3] == 0 && (format[4] == 0 || format[4] == 1);
}

Vec2 ModPicture::PngSize(std::string_view png) {
    ByteReader reader(AfterPngHead(png));
    // PNG stores the high byte first, unlike ByteReader: 00 00 01 00 is 256.
    const auto side = [&] { return static_cast<float>(ntohl(reader.Read<std::uint32_t>())); };
    return {side(), side()};
}
