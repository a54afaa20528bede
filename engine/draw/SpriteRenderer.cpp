/*
 * Draws a picture with its anchor on the object's origin, and nothing without one.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/draw/Canvas.h"

Rect SpriteRenderer::Bounds() const {
    if (!Sprite) return {};
    return {-Sprite->Anchor().x, -Sprite->Anchor().y, Sprite->Size().x, Sprite->Size().y};
}

void SpriteRenderer::Draw(Canvas& canvas, float) {
    // Bounds counts y upwards, so the box is turned over first.
    if (Sprite) canvas.Draw(*Sprite, Affine::Scale({1, -1}).Bounds(Bounds()), {.color = Tint, .add = AddsLight});
}
