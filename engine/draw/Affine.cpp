/*
 * Builds, inverts and measures plane transforms, mostly by chaining simple ones with the product,
 * which applies its right side first.
 */
#include "engine/draw/Affine.h"

#include <algorithm>

Affine Affine::Turn(float degrees) {
    const float radians = Radians(degrees);
    float cosine = std::cos(radians), sine = std::sin(radians);
    if (std::fmod(degrees, 90.0f) == 0) { // exact, so that half a turn is still upright
        cosine = std::round(cosine);
        sine = std::round(sine);
    }
    return {{cosine, sine}, {-sine, cosine}};
}

Affine Affine::Between(Rect from, Rect to) {
    // From x 10, width 20 to x 0, width 40, the point 15 becomes 5 and then 10.
    return Move({to.x, to.y}) * Scale({to.width / from.width, to.height / from.height}) * Move({-from.x, -from.y});
}

Affine Affine::Inverse() const {
    const float area = Area();
    const Affine back{Vec2{down.y, -across.y} * (1 / area), Vec2{-down.x, across.x} * (1 / area)};
    return back * Move(origin * -1);
}

Rect Affine::Bounds(Rect box) const {
    const Vec2 corner = (*this)({box.x, box.y}), a = across * box.width, d = down * box.height;
    // Only a negative edge moves the corner, so a mirrored box keeps a positive size.
    return {corner.x + std::min(a.x, 0.0f) + std::min(d.x, 0.0f), corner.y + std::min(a.y, 0.0f) + std::min(d.y, 0.0f),
            std::abs(a.x) + std::abs(d.x), std::abs(a.y) + std::abs(d.y)};
}
