#pragma once
#include "engine/figure/BodyRenderer.h"

struct Dress;

// The horse of a fallen trooper, which gallops off the field. It waits unseen until then.
class SolidersHorse : public BodyRenderer {
public:
    using BodyRenderer::BodyRenderer;
    static SolidersHorse& Make(Object& parent, const ::Dress& dress, float scale);

    // direction: along x, 1 or -1.
    void Bolt(Vec3 from, int direction);

private:
    void Step() override;

    float m_startX = 0;
};
