#pragma once
#include "engine/Object.h"
#include "engine/draw/Color.h"

// Shows the scene on the whole canvas, looking along its object's z axis. Its object must not be scaled.
// Canvas points count from the upper left corner, y downwards; viewport points from 0 to 1, from the lower left.
class Camera : public Component {
public:
    // The active one that was made last; the scene is drawn through it.
    static Camera* Main();

    bool Orthographic = true;
    float HalfHeight = 240;       // orthographic: scene units from the middle to the upper edge
    float FieldOfView = 38;       // perspective: degrees from the lower to the upper edge
    float Near = -100, Far = 100; // what lies outside these depths is not drawn

    // depth: how far before the camera the point lies.
    Vec3 CanvasToWorld(Vec2 canvasPoint, float depth = 0) const;
    Vec2 WorldToCanvas(Vec3 world) const;
    Vec3 RayDirection(Vec2 canvasPoint) const; // of length 1
    // Where the ray through the point meets the plane y = 0; none above the horizon.
    std::optional<Vec3> CanvasToGround(Vec2 canvasPoint) const;

    static Vec2 CanvasToViewport(Vec2 canvasPoint);
    static Vec2 ViewportToCanvas(Vec2 viewportPoint);

protected:
    void Created() override;
};
