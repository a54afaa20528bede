#pragma once
#include "engine/draw/Picture.h"

#include <span>
#include <vector>

class Canvas;

// Ways across a map, each as a row of small pictures that lie along it and point forwards.
class Dashes {
public:
    explicit Dashes(PicturePtr dash) : m_picture(std::move(dash)) {}

    void Clear() { m_dashes.clear(); }
    // They are counted from its end: one that is being walked loses only its first. aside: units to the right of it.
    void Add(std::span<const Vec3> points, Color color = {}, float aside = 0);
    void Draw(Canvas& canvas) const;

private:
    struct Dash {
        Vec2 middle, way; // of length 1
        Color color;
    };

    PicturePtr m_picture;
    std::vector<Dash> m_dashes;
};
