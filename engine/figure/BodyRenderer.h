#pragma once
#include "engine/draw/SceneDrawing.h"
#include "engine/figure/Body.h"

// A body in the scene, with its feet on the object, moving by the game's clock. A negative x scale turns it left.
class BodyRenderer : public SceneDrawable, public Body {
public:
    using Body::Body;

    float Speed = 1;
    Color Tint;

    void Draw(Canvas& canvas, float blend) override;

protected:
    void Step() override;

    float m_stepped = 0; // seconds of the clip in the last step
};
