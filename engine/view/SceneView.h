#pragma once
#include "engine/draw/SceneDrawing.h"
#include "engine/view/Box.h"

// Shows a view that stands in the scene, such as the names on the map: cameras draw it as one piece in its object's
// x-y plane, one of its units to a scene unit. The pointer finds it beneath all views of the screen.
// Every outermost Box brings one along, which is idle while the view is on the screen.
class SceneView : public SceneDrawable, public Instances<SceneView> {
public:
    using Instances<SceneView>::ForEachActive;

    // Below an object that is neither an element nor in the "UI Root".
    bool IsInScene() const;
    // Its room, and the way from its origin to the canvas through the last camera that sees it. That way has no area
    // when none does.
    Spot OnCanvas() const;

    void DrawThrough(const Projection& camera, const Placement& place, Canvas& canvas, float blend) override;

private:
    Spot SpotThrough(const Projection& camera, const Placement& place) const;
};
