/*
 * Turns colour names and hex codes from text into colours. Color::Parse sends what starts with #
 * to ParseHex and looks up the rest in a table, which Color::Names lists too, so a new entry is
 * known to both at once.
 */
#include "engine/draw/Color.h"

#include <charconv>

namespace {

// Searched from the top with exact, case-sensitive comparison, so of two equal names the first
// would win.
constexpr std::pair<std::string_view, Color> NamedColors[] = {
    {"lacquer0", Palette::Lacquer0},
    {"lacquer1", Color::Hex(0x1E1512)},
    {"lacquer2", Palette::Lacquer2},
    {"lacquer3", Color::Hex(0x41302A)},
    {"bronze0", Color::Hex(0x5E4424)},
    {"bronze1", Color::Hex(0x9A7440)},
    {"bronze2", Palette::Bronze2},
    {"bronze3", Color::Hex(0xEBCF97)},
    {"silk0", Palette::Silk0},
    {"silk1", Color::Hex(0xEBDDBF)},
    {"silk2", Color::Hex(0xD9C59E)},
    {"silk3", Color::Hex(0xB99F74)},
    {"ink0", Palette::Ink0},
    {"ink1", Palette::Ink1},
    {"ink2", Palette::Ink2},
    {"ink3", Palette::Ink3},
    {"cinnabar", Palette::Cinnabar},
    {"cinnabarD", Color::Hex(0x7E241B)},
    {"cinnabarL", Palette::CinnabarL},
    {"jade", Color::Hex(0x3F7D6B)},
    {"jadeD", Color::Hex(0x24564A)},
    {"jadeL", Color::Hex(0x7DB9A2)},
    {"azure", Color::Hex(0x3C6C93)},
    {"azureL", Color::Hex(0x8DB4D0)},
    {"gold", Color::Hex(0xE0B04A)},
    {"danger", Color::Hex(0xD2452F)},
    {"hp", Color::Hex(0xC4452F)},
    {"mp", Color::Hex(0x3F7FA8)},
    {"morale", Color::Hex(0xD9A33A)},
    // The plain names of colour tags, in tones that suit the palette.
    {"white", Palette::White},
    {"black", Palette::Black},
    {"grey", Palette::DisabledText},
    {"gray", Palette::DisabledText},
    {"red", Color::Hex(0xD2452F)},
    {"orange", Color::Hex(0xE8862E)},
    {"yellow", Color::Hex(0xF2C84B)},
    {"green", Color::Hex(0x4FAF72)},
    {"cyan", Color::Hex(0x5CC4CC)},
    {"blue", Color::Hex(0x4A8AC4)},
    {"purple", Color::Hex(0xA468C0)},
};

std::optional<Color> ParseHex(std::string_view digits) {
    std::uint32_t value = 0;
    const char* end = digits.data() + digits.size();
    // Parsing has to reach the end, so "12G456" fails at the G. Empty text passes here and fails
    // on its length; so do overlong numbers, which leave value at 0.
    if (std::from_chars(digits.data(), end, value, 16).ptr != end) return std::nullopt;
    if (digits.size() == 6) return Color::Hex(value);
    // "FF000080" gives the colour 0xFF0000 and the alpha 128 / 255, about 0.5.
    if (digits.size() == 8) return Color::Hex(value >> 8, (value & 255) / 255.0f);
    return std::nullopt;
}

} // namespace

std::optional<Color> Color::Parse(std::string_view text) {
    if (text.starts_with('#')) return ParseHex(text.substr(1));
    for (const auto& [name, color] : NamedColors)
        if (name == text) return color;
    // A miss is left to the caller, who can offer Names instead.
    return std::nullopt;
}

std::vector<std::string> Color::Names() {
    std::vector<std::string> names;
    for (const auto& named : NamedColors) names.emplace_back(named.first);
    return names;
}
