#include "engine/draw/Bitmap.h"

#include "engine/draw/Sheet.h"

#include <algorithm>
#include <cstring>
#include <fmt/core.h>
#include <libdeflate.h>
#include <memory>
#include <sys/mman.h>
#include <png.h>
#include <stdexcept>
#include <turbojpeg.h>

namespace {

constexpr std::int64_t MostPixels = 8192 * 8192;

std::uint8_t ToByte(float part) {
    return std::uint8_t(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
}

[[noreturn]] void ThrowDamaged(const char* reason) {
    throw std::runtime_error(fmt::format("图片已损坏（{}）", reason));
}

// In huge pages where the system has them: else most of the time of decoding goes into page faults.
std::vector<std::uint8_t> Zeros(size_t count) {
    constexpr size_t HugePage = 2 << 20;
    std::vector<std::uint8_t> bytes;
    bytes.reserve(count);
    void* start = bytes.data();
    if (size_t room = count; std::align(HugePage, HugePage, start, room))
        madvise(start, room / HugePage * HugePage, MADV_HUGEPAGE);
    bytes.resize(count);
    return bytes;
}

// The packed rows of a PNG that holds nothing else, in 8 bits of RGB or RGBA and not interlaced; else empty.
std::string_view PlainPngRows(std::string_view file, int& bytesAPixel) {
    using namespace std::string_view_literals;
    constexpr size_t Format = 24, RowsChunk = 33, Rows = 41, CheckAndEnd = 16; // offsets, and the bytes after the rows
    if (file.size() < Rows + CheckAndEnd || file.substr(RowsChunk + 4, 4) != "IDAT") return {};
    const std::string_view format = file.substr(Format, 5);
    bytesAPixel = format == "\x08\x02\0\0\0"sv ? 3 : format == "\x08\x06\0\0\0"sv ? 4 : 0;
    const size_t length = png_get_uint_32(reinterpret_cast<png_const_bytep>(file.data() + RowsChunk));
    return bytesAPixel && length == file.size() - Rows - CheckAndEnd ? file.substr(Rows, length) : "";
}

// Three times as fast as libpng, for files as the game's own are baked: plain, each row filtered by the one above or
// not at all. False for any other, damaged ones included.
bool DecodePlainPng(std::string_view file, Bitmap& bitmap) {
    int bytesAPixel = 0;
    const std::string_view packed = PlainPngRows(file, bytesAPixel);
    if (packed.empty()) return false;
    const size_t stride = 1 + size_t(bitmap.width) * bytesAPixel;
    auto rows = Zeros(stride * (bitmap.height + 1) + 1); // a row of zeros above; a byte to read past the last pixel
    const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> inflater(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    if (libdeflate_zlib_decompress(inflater.get(), packed.data(), packed.size(), &rows[stride], stride * bitmap.height,
                                   nullptr) != LIBDEFLATE_SUCCESS)
        return false;
    const int width = bitmap.width;
    for (int y = 0; y < bitmap.height; ++y) {
        std::uint8_t *row = &rows[stride * (y + 1) + 1], *out = &bitmap.rgba[size_t(y) * width * 4];
        if (row[-1] == PNG_FILTER_VALUE_UP)
            std::transform(row, row + stride - 1, row - stride, row, std::plus<std::uint8_t>());
        else if (row[-1] != PNG_FILTER_VALUE_NONE)
            return false;
        if (bytesAPixel == 4) std::memcpy(out, row, stride - 1);
        for (int x = 0; bytesAPixel == 3 && x < width; ++x) {
            std::memcpy(out + x * 4, row + x * 3, 4);
            out[x * 4 + 3] = 255;
        }
    }
    return true;
}

struct Png : png_image {
    Png() : png_image{.version = PNG_IMAGE_VERSION} {}
    ~Png() { png_image_free(this); }
};

Bitmap DecodePng(std::string_view file) {
    Png png;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) ThrowDamaged(png.message);
    Bitmap bitmap(png.width, png.height);
    if (DecodePlainPng(file, bitmap)) return bitmap;
    png.format = PNG_FORMAT_RGBA;
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    if (!png_image_finish_read(&png, nullptr, bitmap.rgba.data(), 0, nullptr)) ThrowDamaged(png.message);
    return bitmap;
}

Bitmap DecodeJpg(std::string_view file) {
    const std::unique_ptr<void, int (*)(tjhandle)> decoder(tjInitDecompress(), tjDestroy);
    const auto* bytes = reinterpret_cast<const unsigned char*>(file.data());
    int width = 0, height = 0, sampling = 0, colors = 0;
    const auto check = [&](int result) {
        if (result != 0 && tjGetErrorCode(decoder.get()) == TJERR_FATAL) ThrowDamaged(tjGetErrorStr2(decoder.get()));
    };
    check(tjDecompressHeader3(decoder.get(), bytes, file.size(), &width, &height, &sampling, &colors));
    if (width <= 0 || height <= 0) ThrowDamaged("JPG");
    Bitmap bitmap(width, height);
    check(tjDecompress2(decoder.get(), bytes, file.size(), bitmap.rgba.data(), width, 0, height, TJPF_RGBA,
                        TJFLAG_LIMITSCANS));
    return bitmap;
}

} // namespace

Bitmap::Bitmap(int width, int height, Color fill) : width(width), height(height) {
    if (std::min(width, height) < 0 || std::max(width, height) > LongestSide ||
        std::int64_t(width) * height > MostPixels)
        throw std::runtime_error(fmt::format("图片太大（{} × {}）", width, height));
    rgba = Zeros(size_t(width) * height * 4);
    if (fill == Palette::Clear) return;
    const std::uint8_t pixel[] = {ToByte(fill.r), ToByte(fill.g), ToByte(fill.b), ToByte(fill.a)};
    for (size_t at = 0; at < rgba.size(); at += 4) std::memcpy(&rgba[at], pixel, 4);
}

Bitmap Bitmap::Decode(std::string_view file) {
    if (file.starts_with("\x89PNG")) return DecodePng(file);
    if (file.starts_with("\xFF\xD8")) return DecodeJpg(file);
    throw std::runtime_error("不是 PNG 或 JPG 图片");
}

Bytes Bitmap::EncodePng() const {
    Png png;
    png.width = width;
    png.height = height;
    png.format = PNG_FORMAT_RGBA;
    Bytes file(PNG_IMAGE_PNG_SIZE_MAX(png), '\0');
    size_t size = file.size();
    if (!png_image_write_to_memory(&png, file.data(), &size, false, rgba.data(), 0, nullptr))
        throw std::runtime_error(fmt::format("无法写出 PNG（{}）", png.message));
    return file.substr(0, size);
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
