#pragma once
#include "engine/draw/SpriteRenderer.h"

#include <array>

// A few arrows that fly one behind another, in arcs, as far as the parent has come. The picture heads right.
class ArrowFlight : public SpriteRenderer {
public:
    // units: of the scene, until they come down; unit: of the scene, in this object's own.
    void Loose(float units, float unit);

    void Draw(Canvas& canvas, float blend) override;

private:
    struct Shaft {
        float behind = 0, height = 0; // scene units; of the arc's middle
    };

    std::array<Shaft, 5> m_shafts;
    float m_startX = 0, m_range = 1, m_unit = 1;
};
