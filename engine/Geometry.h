/*
 * Small value types for points and rectangles, compared exactly, whose operators return new values
 * and leave their operands as they were.
 */
#pragma once
#include <cmath>

struct Vec2 {
    float x = 0, y = 0;

    bool operator==(const Vec2&) const = default;
    Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
    Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
    float Length() const { return std::sqrt(x * x + y * y); }
};

// x right, y up, z away from the viewer.
struct Vec3 {
    float x = 0, y = 0, z = 0;

    bool operator==(const Vec3&) const = default;
    Vec3 operator+(Vec3 other) const { return {x + other.x, y + other.y, z + other.z}; }
    Vec3 operator-(Vec3 other) const { return {x - other.x, y - other.y, z - other.z}; }
    Vec3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    Vec2 XY() const { return {x, y}; }
};

// x and y are the smallest coordinates, whichever way the axes point.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    bool operator==(const Rect&) const = default;
    bool Contains(Vec2 point) const {
        // The smaller edges belong to the rectangle, the larger ones do not: of two that touch,
        // only one holds a point on the common edge, and one without width holds none.
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
    Vec2 Middle() const { return {x + width / 2, y + height / 2}; }
};

// Without width or height where they do not meet.
inline Rect Overlap(Rect a, Rect b) {
    const float x = std::fmax(a.x, b.x), y = std::fmax(a.y, b.y);
    // fdim gives 0 where the difference would be negative: for x from 0 to 10 and from 15 to 20,
    // it takes 10 minus 15 and the width is 0.
    return {x, y, std::fdim(std::fmin(a.x + a.width, b.x + b.width), x),
            std::fdim(std::fmin(a.y + a.height, b.y + b.height), y)};
}

template<class T> T Lerp(T from, T to, float share) {
    // The share is not clamped: from 0 to 10, 1.5 gives 15.
    return from + (to - from) * share;
}

constexpr float Radians(float degrees) {
    return degrees * (3.14159265f / 180);
}
