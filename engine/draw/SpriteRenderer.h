#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw/SceneDrawing.h"

// A picture in the scene, one scene unit for each of its own, with its anchor on the object.
class SpriteRenderer : public SceneDrawable {
public:
    PicturePtr Sprite; // may be none
    Color Tint;
    bool AddsLight = false;

    // In the object's units, y upwards; empty without a picture.
    Rect Bounds() const;

    void Draw(Canvas& canvas, float blend) override;
};
