#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Each part from 0 to 1. White leaves what it multiplies as it is.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Color Hex(std::uint32_t rrggbb, float alpha = 1) {
        return {(rrggbb >> 16 & 255) / 255.0f, (rrggbb >> 8 & 255) / 255.0f, (rrggbb & 255) / 255.0f, alpha};
    }
    // A name of the palette ("silk0"), a plain one ("red"), "#rrggbb" or "#rrggbbaa"; else none.
    static std::optional<Color> Parse(std::string_view text);
    static std::vector<std::string> Names(); // for "did you mean"

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    bool operator==(const Color&) const = default;
    Color operator*(Color other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    // For Lerp.
    Color operator+(Color other) const { return {r + other.r, g + other.g, b + other.b, a + other.a}; }
    Color operator-(Color other) const { return {r - other.r, g - other.g, b - other.b, a - other.a}; }
    Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
};

// The colours that code needs by name; templates reach the whole palette through Color::Parse.
namespace Palette {
constexpr Color White, Black = Color::Hex(0), Clear = Color::Hex(0, 0);
constexpr Color Lacquer0 = Color::Hex(0x120C0A), Lacquer2 = Color::Hex(0x2C1E19);
constexpr Color Bronze2 = Color::Hex(0xC89F5E), Silk0 = Color::Hex(0xF6ECD6);
constexpr Color Ink0 = Color::Hex(0x1D1613), Ink2 = Color::Hex(0x6A5442);
constexpr Color Ink1 = Color::Hex(0x3A2D25), Ink3 = Color::Hex(0x8E7660);
constexpr Color Cinnabar = Color::Hex(0xAD3628), CinnabarL = Color::Hex(0xD9604A);
constexpr Color DisabledText = Color::Hex(0xA79A8C), TextOutline = Color::Hex(0x1A100C);
} // namespace Palette
