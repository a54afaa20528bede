#include "engine/draw/Bitmap.h"

#include "engine/draw/Sheet.h"

#include <algorithm>
#include <cstring>
#include <fmt/core.h>
#include <memory>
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

struct Png : png_image {
    Png() : png_image{.version = PNG_IMAGE_VERSION} {}
    ~Png() { png_image_free(this); }
};

Bitmap DecodePng(std::string_view file) {
    Png png;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) ThrowDamaged(png.message);
    Bitmap bitmap(png.width, png.height);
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
    rgba.resize(size_t(width) * height * 4);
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
