#pragma once
#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Utility {

// The tolerant reader of numbers that tables keep as text: only the first 9 characters count, and anything that is not
// a whole number gives 0.
int GetDataInt(std::string_view text);

// "2,490,000"
std::string Grouped(std::int64_t number);

// These draw from Random::Rules(). `max` is left out of an integer's range; equal bounds give `min`.
int RandomInt(int min, int max);
float RandomFloat(float min, float max);

// The remainder with the sign of `num`. Throws for 0.
int MathMod(int num, int mod);

// For scripts, whose own strings count bytes: these count UTF-16 units. A piece outside the text throws.
int GetStringLength(std::string_view text);
std::string GetSubString(std::string_view text, int start, int length);
// By code points: below 0, 0 or above 0.
int StringCompare(std::string_view p, std::string_view q);

// Trimmed; two characters are set apart, to stand as wide as four.
std::string AlignText(const std::string& text);

// The corners in any order; edges are inside, z does not count.
bool PointInRect(Vec3 p, Vec3 p1, Vec3 p2);
bool PointInPolygon(Vec2 p, const std::vector<Vec2>& polygon);

// "x,y" or "x y z". Every comma and blank separates, so "1, 2" is (1, 0, 2). Throws for a part that is no number.
Vec3 GetPoint(std::string_view text);
// "(x, y, z)"; throws for anything else.
Vec3 StringToVector3(std::string_view text);

// In the x-z plane.
Vec3 GetCirclePoint(Vec3 centre, float radius, float degrees);

} // namespace Utility
