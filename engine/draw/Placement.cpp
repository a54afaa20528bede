/*
 * Builds an object's axes from its scale, rotation and position, and chains them through the
 * parents by multiplication. ToLocal reverses such a chain, and SetWorldPosition uses the parent's
 * one to turn a world place into the position that the object has to store.
 */
#include "engine/draw/Placement.h"

#include "engine/Object.h"
#include "engine/draw/Affine.h"

namespace {

float Volume(Vec3 a, Vec3 b, Vec3 c) {
    return a.x * (b.y * c.z - b.z * c.y) + a.y * (b.z * c.x - b.x * c.z) + a.z * (b.x * c.y - b.y * c.x);
}

Placement Turned(Vec3 degrees) {
    const Vec2 x = Affine::Turn(degrees.x).across, y = Affine::Turn(degrees.y).across;
    const Vec2 z = Affine::Turn(degrees.z).across; // cosine and sine
    return Placement{.right = {y.x, 0, -y.y}, .forward = {y.y, 0, y.x}} *
           Placement{.up = {0, x.x, x.y}, .forward = {0, -x.y, x.x}} *
           Placement{.right = {z.x, z.y, 0}, .up = {-z.y, z.x, 0}};
}

} // namespace

Placement Placement::InParent(const Object& object, float blend) {
    const Placement turned = object.Rotation == Vec3{} ? Placement{} : Turned(object.Rotation);
    return {turned.right * object.Scale.x, turned.up * object.Scale.y, turned.forward * object.Scale.z,
            blend < 1 ? object.DrawnPosition(blend) : object.Position()};
}

// Recurses up to the root; the same blend goes to each parent, so all are taken at one moment.
Placement Placement::Of(const Object& object, float blend) {
    const Placement own = InParent(object, blend);
    return object.Parent() ? Of(*object.Parent(), blend) * own : own;
}

Vec3 Placement::ToLocal(Vec3 world) const {
    const Vec3 way = world - origin;
    // Cramer's rule: each part is a ratio of volumes, so the axes may be skewed, stretched or
    // mirrored.
    const float whole = Volume(right, up, forward);
    return {Volume(way, up, forward) / whole, Volume(right, way, forward) / whole, Volume(right, up, way) / whole};
}

Vec3 WorldPosition(const Object& object) {
    return Placement::Of(object).origin;
}

void SetWorldPosition(Object& object, Vec3 world) {
    object.SetPosition(object.Parent() ? Placement::Of(*object.Parent()).ToLocal(world) : world);
}
