#pragma once
#include "engine/Object.h"
#include "engine/draw/Instances.h"

// A box in the object's x-y plane that the pointer can hit. It follows the object's place, turn and scale.
class HitArea : public Component, public Instances<HitArea> {
public:
    Rect Box; // in the object's units, y upwards; SpriteRenderer::Bounds() fits the picture
    bool Enabled = true;

    bool Contains(Vec2 worldPoint) const;
    // Of the active ones that hold the point, the nearest (smallest z), then the youngest; may be none.
    static HitArea* At(Vec2 worldPoint);
};
