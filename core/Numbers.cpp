/*
 * Small helpers for numbers, text and points, without state of their own; the random ones advance
 * the generator of Random::Rules(). Lengths and pieces of text are measured through TakeCharacter,
 * a whole character at a time, so a cut cannot fall inside one. Both readers of points pass their
 * parts through Coordinate, which throws for anything but a finite number.
 */
#include "core/Numbers.h"

#include "core/Random.h"
#include "engine/Strings.h"

#include <algorithm>
#include <numbers>
#include <stdexcept>

namespace {

// Characters above 0xFFFF need a surrogate pair in UTF-16.
int UnitsOf(char32_t character) {
    return character > 0xFFFF ? 2 : 1;
}

// Takes whole characters off the front until that many UTF-16 units are gone, or the text is.
std::string_view TakeUnits(std::string_view& text, int units) {
    // `text` shrinks as characters are taken, and the difference in size is the piece. One unit
    // asked of a two-unit character takes all of it.
    const std::string_view whole = text;
    while (units > 0 && !text.empty()) units -= UnitsOf(TakeCharacter(text));
    return whole.substr(0, whole.size() - text.size());
}

float Coordinate(std::string_view part, std::string_view whole) {
    const auto number = ParseNumber<float>(part);
    // The check for finiteness keeps infinity and NaN out of positions.
    if (number && std::isfinite(*number)) return *number;
    throw std::runtime_error("\"" + std::string(part) + "\" in the point \"" + std::string(whole) + "\" is no number");
}

} // namespace

int Utility::GetDataInt(std::string_view text) {
    // Nine digits stay below the limit of an int, so "12345678901" gives 123456789 instead of
    // overflowing.
    constexpr size_t DigitsThatFit = 9;
    return ParseNumber<int>(text.substr(0, DigitsThatFit)).value_or(0);
}

std::string Utility::Grouped(std::int64_t number) {
    std::string text = std::to_string(number);
    const int first = number < 0 ? 1 : 0;
    // `place` walks left from the end: 2490000 gets a comma at 4, then at 1. Stopping at `first`
    // keeps "-123" from becoming "-,123".
    for (int place = int(text.size()) - 3; place > first; place -= 3) text.insert(place, ",");
    return text;
}

int Utility::RandomInt(int min, int max) {
    return Random::Rules().Range(min, max);
}

float Utility::RandomFloat(float min, float max) {
    return Random::Rules().Between(min, max);
}

int Utility::MathMod(int num, int mod) {
    if (mod == 0) throw std::runtime_error("MathMod: division by zero");
    return mod == -1 ? 0 : num % mod; // the lowest integer by -1 would trap
}

int Utility::GetStringLength(std::string_view text) {
    int units = 0;
    while (!text.empty()) units += UnitsOf(TakeCharacter(text));
    return units;
}

std::string Utility::GetSubString(std::string_view text, int start, int length) {
    // Subtracting `start` instead of adding it to `length` avoids an overflow for huge values.
    if (start < 0 || length < 0 || length > GetStringLength(text) - start)
        throw std::out_of_range("GetSubString: the piece lies outside \"" + std::string(text) + "\"");
    TakeUnits(text, start);
    return std::string(TakeUnits(text, length));
}

int Utility::StringCompare(std::string_view p, std::string_view q) {
    // UTF-8 bytes sort in the order of their code points, so comparing bytes is enough. The clamp
    // reduces the result to -1, 0 or 1.
    return std::clamp(p.compare(q), -1, 1);
}

bool Utility::PointInRect(Vec3 p, Vec3 p1, Vec3 p2) {
    const auto between = [](float value, float a, float b) {
        return value >= std::min(a, b) && value <= std::max(a, b);
    };
    return between(p.x, p1.x, p2.x) && between(p.y, p1.y, p2.y);
}

bool Utility::PointInPolygon(Vec2 p, const std::vector<Vec2>& polygon) {
    // Flips at each edge that a ray from p towards +x crosses; an odd number means inside. In a
    // square from (0, 0) to (4, 4), the point (1, 2) has edges at x = 0 and x = 4 on its level,
    // and only the second lies to its right. An empty polygon contains nothing.
    bool inside = false;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        // Only the lower end belongs to an edge, so that a corner counts once and a level edge never.
        if (p.y < std::min(a.y, b.y) || p.y >= std::max(a.y, b.y)) continue;
        // The skipped level edges would divide by zero here.
        const double crossing = a.x + (double{p.y} - a.y) * (double{b.x} - a.x) / (double{b.y} - a.y);
        if (crossing > p.x) inside = !inside;
    }
    return inside;
}

Vec3 Utility::GetPoint(std::string_view text) {
    const auto parts = Split(ReplaceAll(text, " ", ","), ',');
    if (parts.size() < 2) return {};
    // A missing or empty part is 0, so "3,4" gives (3, 4, 0).
    const auto part = [&](size_t i) { return i < parts.size() && !parts[i].empty() ? Coordinate(parts[i], text) : 0; };
    return {part(0), part(1), part(2)};
}

Vec3 Utility::StringToVector3(std::string_view text) {
    // The length is tested first because size() - 2 would wrap round for a shorter text.
    const auto parts = Split(text.size() < 2 ? "" : text.substr(1, text.size() - 2), ',');
    if (parts.size() < 3) throw std::runtime_error("\"" + std::string(text) + "\" is not of the form (x, y, z)");
    return {Coordinate(parts[0], text), Coordinate(parts[1], text), Coordinate(parts[2], text)};
}

Vec3 Utility::GetCirclePoint(Vec3 centre, float radius, float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    // 0 degrees lies towards +x, 90 towards +z.
    return centre + Vec3{std::cos(angle), 0, std::sin(angle)} * radius;
}

std::string Utility::AlignText(const std::string& text) {
    // Counts characters, not bytes, so two Chinese characters are two here and not six.
    const std::u32string characters = ToCharacters(Trim(text));
    return ToUtf8(characters.size() == 2 ? characters.substr(0, 1) + U"    " + characters[1] : characters);
}
