#pragma once
#include "engine/Object.h"
#include "engine/draw/Affine.h"
#include "engine/draw/Instances.h"
#include "engine/draw/Placement.h"

#include <optional>

// How a camera sees the world at one moment.
struct Projection {
    Placement eye;
    bool isOrthographic;
    float zoom;  // canvas units for a scene unit; in perspective, at depth 1
    Vec2 middle; // of the canvas

    float Depth(Vec3 world) const;
    float Zoom(float depth) const { return isOrthographic ? zoom : zoom / depth; }
    Vec2 ToCanvas(Vec3 world) const;
    Vec3 ToWorld(Vec2 canvasPoint, float depth) const;
    // Where the ray through the point meets the level plane at this height; none above the horizon.
    std::optional<Vec3> ToGround(Vec2 canvasPoint, float height) const;
    // From an object's x-y plane, y turned downwards, to the canvas; none behind a perspective camera. There, what
    // stands upright keeps its shape wherever it is, and what lies on the ground is flattened.
    std::optional<Affine> PlaneToCanvas(const Placement& object) const;
};

// Shows the scene on the whole canvas, looking along its object's z axis. Its object must not be scaled.
// Canvas points count from the upper left corner, y downwards; viewport points from 0 to 1, from the lower left.
class Camera : public Component, public Instances<Camera> {
public:
    // The active one that is drawn last; may be none.
    static Camera* Main();

    bool Orthographic = true;
    float HalfHeight = 240; // orthographic: scene units from the middle to the upper edge
    float FieldOfView = 38; // perspective: degrees from the lower to the upper edge
    int Order = 0;          // lower ones are drawn first: the distance behind a battlefield
    unsigned Layers = ~0u;  // a bit for each Object::Layer that it sees

    // For a zoom that glides: frames drawn before the next step show it on its way, like an object that is moved.
    void ZoomTo(float halfHeight);

    // blend: as for Object::DrawnPosition.
    Projection Project(float blend = 1) const;

    // depth: how far before the camera the point lies.
    Vec3 CanvasToWorld(Vec2 canvasPoint, float depth = 0) const { return Project().ToWorld(canvasPoint, depth); }
    Vec2 WorldToCanvas(Vec3 world) const { return Project().ToCanvas(world); }
    std::optional<Vec3> CanvasToGround(Vec2 canvasPoint) const { return Project().ToGround(canvasPoint, 0); }

    static Vec2 CanvasToViewport(Vec2 canvasPoint);

private:
    float m_zoomedFrom = 0;
    long m_zoomedInStep = -1;
};
