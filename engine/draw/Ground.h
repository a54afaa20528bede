#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw/SceneDrawing.h"

// A level floor at its object's height, endless to both sides, beneath all else. It is drawn row by row, so the camera
// may look down but not aside. Neither the object's turn nor its scale counts.
class Ground : public SceneDrawable {
public:
    Ground() { SortingOrder = -100'000; }

    // Repeats, one scene unit for each of its own. One copy has the middle of its upper edge on the far edge.
    PicturePtr Tile;
    float NearEdge = -560, FarEdge = 200; // z, from the object
    Color NearTint, FarTint;

    void DrawThrough(const Projection& camera, const Placement& place, Canvas& canvas, float blend) override;
};
