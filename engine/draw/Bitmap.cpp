/*
 * Turns PNG and JPG files into RGBA bytes and writes such bytes as PNG. DecodePng reads the header
 * first, to know the size, then tries the quick decoder and falls back on libpng's row reader if
 * that declines. JPG goes through TurboJPEG. New bitmaps get their memory from Unfilled, which
 * checks the size before it allocates. Damaged files end in an exception, with the library's own
 * reason where there is one.
 */
#include "engine/draw/Bitmap.h"

#include "engine/HugePages.h"
#include "engine/Packed.h"
#include "engine/draw/PictureSize.h"
#include "engine/draw/Sheet.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <fmt/core.h>
#include <libdeflate.h>
#include <memory>
#include <png.h>
#include <stdexcept>
#include <turbojpeg.h>

namespace {

// At 4 bytes a pixel this is 256 MiB. A picture of the longest side, 16384, may thus be 4096
// pixels the other way.
constexpr std::int64_t MostPixels = 8192 * 8192;

std::uint8_t ToByte(float part) {
    // Clamped first, so that the cast stays in range; the half rounds to the nearest, as 0.5 gives
    // 128.
    return std::uint8_t(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
}

[[noreturn]] void ThrowDamaged(const char* reason) {
    throw std::runtime_error(fmt::format("图片已损坏（{}）", reason));
}

// What there is in a PNG of RGBA, or of a palette's colours, in 8 bits and not interlaced.
struct PlainPng {
    int bytesAPixel = 0;
    std::string_view colors, alphas, packedRows;
};

// Empty for any other PNG, and for one that holds more.
PlainPng FindPlainPng(std::string_view file) {
    using namespace std::string_view_literals;
    // The signature takes 8 bytes and the header chunk 12 + 13, together 33. Its width and height
    // end at 24, where depth, colour type, compression, filter and interlacing follow, a byte
    // each.
    constexpr size_t Format = 24, FirstChunk = 33, AroundChunk = 12; // its length, type and checksum
    PlainPng png;
    const auto next = [&](std::string_view type) {
        // On another type the view does not move, so a file without tRNS simply goes on to the
        // next call.
        if (file.size() < AroundChunk || file.substr(4, 4) != type) return ""sv;
        const size_t length = png_get_uint_32(reinterpret_cast<png_const_bytep>(file.data()));
        // Compared by subtraction, after the size test above, so that a huge length can't wrap
        // around and pass.
        if (length > file.size() - AroundChunk) return ""sv;
        const std::string_view data = file.substr(8, length);
        file.remove_prefix(AroundChunk + length);
        return data;
    };
    if (file.size() < FirstChunk) return {};
    const std::string_view format = file.substr(Format, 5);
    // The suffix keeps the zero bytes, at which a plain literal would end.
    png.bytesAPixel = format == "\x08\x03\0\0\0"sv ? 1 : format == "\x08\x06\0\0\0"sv ? 4 : 0;
    if (png.bytesAPixel == 0) return {};
    file.remove_prefix(FirstChunk);
    if (png.bytesAPixel == 1) {
        png.colors = next("PLTE");
        png.alphas = next("tRNS");
    }
    png.packedRows = next("IDAT");
    // Exactly the empty last chunk must remain. A second IDAT, or a chunk of another kind before
    // the first, leaves more, and the file goes to libpng.
    return file.size() == AroundChunk ? png : PlainPng();
}

Bytes BigEndian(std::uint32_t number) {
    return {char(number >> 24), char(number >> 16), char(number >> 8), char(number)};
}

Bytes PngChunk(const Bytes& typeAndData) {
    // A PNG chunk's length leaves out the 4 bytes of its type, but its checksum includes them.
    return BigEndian(typeAndData.size() - 4) + typeAndData +
           BigEndian(libdeflate_crc32(0, typeAndData.data(), typeAndData.size()));
}

using Rgba = std::array<std::uint8_t, 4>;

std::array<Rgba, 256> PaletteOf(const PlainPng& png) {
    std::array<Rgba, 256> palette{};
    // Colours that the file doesn't list stay clear black, so any byte is a valid index. Alphas
    // may be fewer than colours, and the rest are opaque.
    for (size_t i = 0; i < std::min(png.colors.size() / 3, palette.size()); ++i) {
        std::memcpy(&palette[i], &png.colors[i * 3], 3);
        palette[i][3] = i < png.alphas.size() ? png.alphas[i] : 255;
    }
    return palette;
}

// Several times as fast as libpng, for files as the game itself makes them: plain, each row filtered by the one above
// or not at all. False for any other, damaged ones included.
bool DecodePlainPng(std::string_view file, Bitmap& bitmap) {
    const PlainPng png = FindPlainPng(file);
    if (png.packedRows.empty()) return false;
    const std::array<Rgba, 256> palette = PaletteOf(png);
    // The rows are unpacked into the far end of the bitmap, whose pixels then overwrite them from the front.
    const size_t width = bitmap.width, stride = 1 + width * png.bytesAPixel, size = bitmap.rgba.size();
    // Unfilled has reserved this extra byte for each row, so nothing moves here.
    bitmap.rgba.resize(size + bitmap.height);
    // The pixels never overtake the packed rows. For RGBA, 2 wide and 3 high, the rows start at 0,
    // 9 and 18, while the pixels are written to 0, 8 and 16.
    std::uint8_t *out = bitmap.rgba.data(), *row = out + bitmap.rgba.size() - stride * bitmap.height;
    bool isPlain = Inflate(png.packedRows, row, stride * bitmap.height);
    // Holds the finished row above, zeros for the first one. It is also needed because a row and
    // its pixels can overlap.
    std::vector<std::uint8_t> line(stride - 1);
    for (int y = 0; isPlain && y < bitmap.height; ++y, row += stride, out += width * 4) {
        isPlain = row[0] == PNG_FILTER_VALUE_UP || row[0] == PNG_FILTER_VALUE_NONE;
        // With zeros above, the addition below yields the row as it is.
        if (row[0] == PNG_FILTER_VALUE_NONE) std::ranges::fill(line, 0);
        // Bytes wrap around, as the filter demands: 250 + 10 gives 4.
        std::transform(row + 1, row + stride, line.begin(), line.begin(), std::plus<std::uint8_t>());
        if (png.bytesAPixel == 4)
            std::ranges::copy(line, out);
        else
            for (size_t x = 0; x < width; ++x) std::memcpy(out + x * 4, &palette[line[x]], 4);
    }
    // Also after a failure, so that the next decoder finds the bitmap at its proper size.
    bitmap.rgba.resize(size);
    return isPlain;
}

struct Png : png_image {
    Png() : png_image{.version = PNG_IMAGE_VERSION} {}
    ~Png() { png_image_free(this); }
};

void ReadPngBytes(png_structp reader, png_bytep out, size_t count) {
    auto& rest = *static_cast<std::string_view*>(png_get_io_ptr(reader));
    // png_error doesn't come back: it ends in OnPngError, which jumps.
    if (count > rest.size()) png_error(reader, "read beyond end of data");
    rest.remove_prefix(rest.copy(reinterpret_cast<char*>(out), count));
}

void OnPngError(png_structp reader, png_const_charp message) {
    auto& png = *static_cast<Png*>(png_get_error_ptr(reader));
    std::snprintf(png.message, sizeof png.message, "%s", message);
    // Lands at the setjmp in DecodeAnyPng. An error handler of libpng must not return.
    png_longjmp(reader, 1);
}

// Not by libpng's simplified reader, which gives wrong pixels for interlaced files of 16 bits. A failure leaves its
// reason in `header`.
bool DecodeAnyPng(std::string_view file, Bitmap& bitmap, Png& header) {
    // The jump ends in the function that owns this struct, so its destructor runs on failure too.
    struct Reading {
        png_structp reader;
        png_infop info = png_create_info_struct(reader);
        ~Reading() { png_destroy_read_struct(&reader, &info, nullptr); }
    } reading{png_create_read_struct(PNG_LIBPNG_VER_STRING, &header, OnPngError, [](png_structp, png_const_charp) {})};
    const png_structp reader = reading.reader;
    // One test is enough for both: without a reader, libpng makes no info either.
    if (!reading.info) return false;
    if (setjmp(png_jmpbuf(reader))) return false;
    png_set_read_fn(reader, &file, ReadPngBytes);
    png_read_info(reader, reading.info);
    // From here on, each kind of PNG is turned into 4 bytes a pixel, the layout of the bitmap:
    // palettes and small greys are expanded, 16 bits scaled down, grey spread to three colours,
    // and a missing alpha set to 255.
    png_set_expand(reader);
    png_set_scale_16(reader);
    png_set_gray_to_rgb(reader);
    png_set_add_alpha(reader, 255, PNG_FILLER_AFTER);
    png_set_alpha_mode(reader, PNG_ALPHA_PNG, PNG_DEFAULT_sRGB);
    // Must come before png_read_update_info, which fixes the row format.
    const int passes = png_set_interlace_handling(reader);
    png_read_update_info(reader, reading.info);
    // An interlaced file takes several passes over the same rows, each adding pixels to those
    // already there, so the rows must stay as they are in between.
    for (int pass = 0; pass < passes; ++pass)
        for (size_t y = 0; y < size_t(bitmap.height); ++y)
            png_read_row(reader, &bitmap.rgba[y * bitmap.width * 4], nullptr);
    return true;
}

// Reads the header on construction and keeps the decoder, so that PictureSize can stop there and
// DecodeJpg can go on to the pixels.
struct Jpg {
    std::string_view file;
    std::unique_ptr<void, int (*)(tjhandle)> decoder{tjInitDecompress(), tjDestroy};
    int width = 0, height = 0;

    explicit Jpg(std::string_view file) : file(file) {
        int sampling = 0, colors = 0;
        Check(tjDecompressHeader3(decoder.get(), Bytes(), file.size(), &width, &height, &sampling, &colors));
        if (width <= 0 || height <= 0) ThrowDamaged("JPG");
    }
    const unsigned char* Bytes() const { return reinterpret_cast<const unsigned char*>(file.data()); }
    // Warnings are let through, and what could be decoded is kept. That is why the size is tested
    // separately.
    void Check(int result) const {
        if (result != 0 && tjGetErrorCode(decoder.get()) == TJERR_FATAL) ThrowDamaged(tjGetErrorStr2(decoder.get()));
    }
};

bool IsJpg(std::string_view file) {
    return file.starts_with("\xFF\xD8");
}

Bitmap DecodeJpg(std::string_view file) {
    const Jpg jpg(file);
    Bitmap bitmap(jpg.width, jpg.height);
    // The 0 stands for rows without gaps. The last flag makes a progressive file with an excessive
    // number of scans fail instead of keeping the decoder busy.
    jpg.Check(tjDecompress2(jpg.decoder.get(), jpg.Bytes(), file.size(), bitmap.rgba.data(), jpg.width, 0, jpg.height,
                            TJPF_RGBA, TJFLAG_LIMITSCANS));
    return bitmap;
}

} // namespace

Vec2 PictureSize(std::string_view file) {
    if (IsJpg(file)) {
        const Jpg jpg(file);
        return {float(jpg.width), float(jpg.height)};
    }
    Png png;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) ThrowDamaged(png.message);
    return {float(png.width), float(png.height)};
}

Bitmap Bitmap::Unfilled(int width, int height) {
    // A side of 0 is allowed and gives an empty bitmap. The product is taken in 64 bits.
    if (std::min(width, height) < 0 || std::max(width, height) > LongestSide ||
        std::int64_t(width) * height > MostPixels)
        throw std::runtime_error(fmt::format("图片太大（{} × {}）", width, height));
    const size_t bytes = size_t(width) * height * 4;
    Bitmap bitmap;
    bitmap.width = width;
    bitmap.height = height;
    bitmap.rgba.reserve(bytes + height); // a byte more for each row: see DecodePlainPng
    // Comes after the reserve, which settles the address, and before any pixel is written.
    UseHugePages(bitmap.rgba.data(), bytes);
    bitmap.rgba.resize(bytes);
    return bitmap;
}

Bitmap::Bitmap(int width, int height, Color fill) : Bitmap(Unfilled(width, height)) {
    // Needed in spite of the zeros, since resize leaves new bytes unset.
    if (fill == Palette::Clear) {
        std::ranges::fill(rgba, 0);
        return;
    }
    const std::uint8_t pixel[] = {ToByte(fill.r), ToByte(fill.g), ToByte(fill.b), ToByte(fill.a)};
    for (size_t at = 0; at < rgba.size(); at += 4) std::memcpy(&rgba[at], pixel, 4);
}

Bitmap Bitmap::DecodePng(std::string_view file) {
    Png png;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) ThrowDamaged(png.message);
    Bitmap bitmap = Unfilled(png.width, png.height);
    // False is no error yet: libpng tries next and overwrites whatever was left in the pixels.
    if (DecodePlainPng(file, bitmap)) return bitmap;
    if (!DecodeAnyPng(file, bitmap, png)) ThrowDamaged(png.message);
    return bitmap;
}

Bitmap Bitmap::Decode(std::string_view file) {
    if (file.starts_with("\x89PNG")) return DecodePng(file);
    if (IsJpg(file)) return DecodeJpg(file);
    throw std::runtime_error("不是 PNG 或 JPG 图片");
}

// In the plain form, which is also written several times as fast as libpng's.
Bytes Bitmap::EncodePng() const {
    using namespace std::string_literals;
    constexpr int Level = 6;
    if (rgba.empty()) throw std::runtime_error("无法写出空的 PNG");
    const size_t stride = size_t(width) * 4;
    // Puts the filter's number everywhere; the pixels then overwrite all but the first byte of
    // each row.
    Bytes rows((stride + 1) * height, PNG_FILTER_VALUE_UP);
    // Nothing lies above the first row, so its differences are the bytes themselves.
    std::copy_n(rgba.data(), stride, &rows[1]);
    for (size_t y = 1; y < size_t(height); ++y) {
        const std::uint8_t* row = &rgba[y * stride];
        // Wraps around like the sum in DecodePlainPng: 4 - 250 gives 10, and 250 + 10 gives 4
        // again.
        std::transform(row, row + stride, row - stride, &rows[y * (stride + 1) + 1], std::minus<std::uint8_t>());
    }
    return "\x89PNG\r\n\x1A\n" + PngChunk("IHDR" + BigEndian(width) + BigEndian(height) + "\x08\x06\0\0\0"s) +
           PngChunk("IDAT" + Deflate(rows, Level)) + PngChunk("IEND");
}

Color Bitmap::At(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height) return Palette::Clear;
    const std::uint8_t* pixel = &rgba[(size_t(y) * width + x) * 4];
    return Color::Hex(pixel[0] << 16 | pixel[1] << 8 | pixel[2], pixel[3] / 255.0f);
}

void Bitmap::Set(int x, int y, Color color) {
    if (x < 0 || y < 0 || x >= width || y >= height) return;
    std::uint8_t* pixel = &rgba[(size_t(y) * width + x) * 4];
    for (float part : {color.r, color.g, color.b, color.a}) *pixel++ = ToByte(part);
}

Bitmap Bitmap::Resized(int newWidth, int newHeight) const {
    return Sheet(*this).Resized(newWidth, newHeight).ToBitmap();
}
