/*
 * Converts between world and canvas. Camera::Project gathers the eye's placement, the zoom and the
 * canvas's middle for one moment between two steps, and the Projection's methods calculate from
 * these.
 */
#include "engine/draw/Camera.h"

#include "engine/Clock.h"
#include "engine/draw/Window.h"

#include <utility>

namespace {

constexpr float NearestDepth = 10;

float Dot(Vec3 a, Vec3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}

} // namespace

float Projection::Depth(Vec3 world) const {
    return Dot(world - eye.origin, eye.forward);
}

Vec2 Projection::ToCanvas(Vec3 world) const {
    const Vec3 way = world - eye.origin;
    // Negated because y points down on the canvas.
    return middle + Vec2{Dot(way, eye.right), -Dot(way, eye.up)} * Zoom(Depth(world));
}

Vec3 Projection::ToWorld(Vec2 canvasPoint, float depth) const {
    const Vec2 off = (canvasPoint - middle) * (1 / Zoom(depth));
    return eye.ToWorld({off.x, -off.y, depth});
}

std::optional<Vec3> Projection::ToGround(Vec2 canvasPoint, float height) const {
    constexpr float Far = 1024; // any depth gives the ray; a large one gives it exactly
    const Vec3 start = ToWorld(canvasPoint, 0), ray = ToWorld(canvasPoint, Far) - start;
    // How many lengths of the ray lead to that height: from 10 down to 0 with a ray of -5 it is 2.
    // A level ray divides by 0 and fails the next test, as does ground behind the start.
    const float share = (height - start.y) / ray.y;
    if (!std::isfinite(share) || share < 0) return std::nullopt;
    return start + ray * share;
}

std::optional<Affine> Projection::PlaneToCanvas(const Placement& object) const {
    const float depth = Depth(object.origin);
    if (!isOrthographic && depth < NearestDepth) return std::nullopt;
    // The z part lets a way into the depth rise on the canvas: with the eye 2 higher and a depth
    // of 20, 1 in z counts as 0.1 upwards.
    const Vec3 up = isOrthographic ? eye.up : Vec3{0, 1, (eye.origin.y - object.origin.y) / depth};
    const auto seen = [&](Vec3 way) { return Vec2{Dot(way, eye.right), -Dot(way, up)} * Zoom(depth); };
    return Affine{seen(object.right), seen(object.up * -1), ToCanvas(object.origin)};
}

Camera* Camera::Main() {
    Camera* main = nullptr;
    ForEachActive([&](Camera& camera) {
        // Of equal orders, the one visited last wins.
        if (!main || camera.Order >= main->Order) main = &camera;
    });
    return main;
}

void Camera::ZoomTo(float halfHeight) {
    // Only the first zoom in a step notes the start, so several still blend from where the step
    // began.
    if (std::exchange(m_zoomedInStep, Time::StepCount()) != Time::StepCount()) m_zoomedFrom = HalfHeight;
    HalfHeight = halfHeight;
}

Projection Camera::Project(float blend) const {
    const Vec2 middle = Window::CanvasSize() * 0.5f;
    const bool isOnItsWay = blend < 1 && m_zoomedInStep == Time::StepCount();
    const float halfHeight = isOnItsWay ? Lerp(m_zoomedFrom, HalfHeight, blend) : HalfHeight;
    // Half the canvas over half the view: 540 pixels over 5 units make 108 a unit.
    const float zoom = middle.y / (Orthographic ? halfHeight : std::tan(Radians(FieldOfView / 2)));
    return {Placement::Of(Owner(), blend), Orthographic, zoom, middle};
}

Vec2 Camera::CanvasToViewport(Vec2 canvasPoint) {
    const Vec2 size = Window::CanvasSize();
    return {canvasPoint.x / size.x, 1 - canvasPoint.y / size.y};
}
