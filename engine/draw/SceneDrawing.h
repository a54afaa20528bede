#pragma once
#include "engine/Object.h"
#include "engine/draw/Instances.h"

class Camera;
class Canvas;
struct Placement;
struct Projection;

// Something that cameras see. Lower sorting orders are drawn first, within one order those at a larger z, then the
// older ones. Derive from it to draw anything in the scene.
class SceneDrawable : public Component, public Instances<SceneDrawable> {
public:
    int SortingOrder = 0;
    bool Enabled = true;

    bool IsSeenBy(const Camera& camera) const;

    // The canvas has its origin at the object and counts in the object's units, but with y downwards.
    // blend: as for Object::DrawnPosition. It must not create or destroy objects.
    virtual void Draw(Canvas&, float /* blend */) {}
    // Prepares the canvas and calls Draw. For what is too deep to be drawn at one scale.
    virtual void DrawThrough(const Projection& camera, const Placement& place, Canvas& canvas, float blend);
};

// Draws all active drawables through each active camera that sees their layer. Views are drawn after it.
void DrawScene(Canvas& canvas, float blend);
