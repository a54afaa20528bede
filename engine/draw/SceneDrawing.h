#pragma once
#include "engine/Object.h"

class Canvas;

// Something that the camera sees. Lower sorting orders are drawn first, within one order the far ones, then in the
// order of the tree. Derive from it to draw anything in the scene, a view's elements for example.
class SceneDrawable : public Component {
public:
    int SortingOrder = 0;
    bool Enabled = true;

    // The canvas has its origin at the object and counts in the object's units, but with y downwards.
    // blend: as for Object::DrawnPosition. It must not create or destroy objects.
    virtual void Draw(Canvas& canvas, float blend) = 0;
};

// Draws all active drawables through Camera::Main(); nothing without one. Views are drawn after it.
void DrawScene(Canvas& canvas, float blend);
