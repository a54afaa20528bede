#pragma once
#include "engine/Geometry.h"

// Moves, scales, mirrors and turns in the plane: (x, y) goes to origin + across * x + down * y.
struct Affine {
    Vec2 across{1, 0}, down{0, 1}, origin;

    static Affine Move(Vec2 by) { return {.origin = by}; }
    static Affine Scale(Vec2 by) { return {{by.x, 0}, {0, by.y}}; }
    static Affine Turn(float degrees); // clockwise where y points down
    static Affine Between(Rect from, Rect to);

    Vec2 operator()(Vec2 point) const { return origin + across * point.x + down * point.y; }
    // First `inner`, then this.
    Affine operator*(const Affine& inner) const {
        return {across * inner.across.x + down * inner.across.y, across * inner.down.x + down * inner.down.y,
                (*this)(inner.origin)};
    }
    // The same change, but around this point instead of (0, 0).
    Affine Around(Vec2 point) const { return Move(point) * *this * Move(point * -1); }

    bool operator==(const Affine&) const = default;
    float Area() const { return across.x * down.y - across.y * down.x; } // of the unit square; negative: mirrored
    bool IsUpright() const { return across.y == 0 && down.x == 0; }      // not turned, though maybe mirrored
    Affine Inverse() const;                                              // needs an area
    Rect Bounds(Rect box) const;                                         // of what becomes of the box
};
