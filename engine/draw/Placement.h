#pragma once
#include "engine/Geometry.h"

class Object;

// Where an object's own axes lie in the world, through all its parents. Scales may be negative. An object is scaled,
// then turned about z, x and y; a turn about z is counter-clockwise, and one about x lowers the z axis.
struct Placement {
    Vec3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;

    // blend: as for Object::DrawnPosition; 1 is where the rules see it.
    static Placement Of(const Object& object, float blend = 1);
    static Placement InParent(const Object& object, float blend = 1);

    Vec3 Direction(Vec3 local) const { return right * local.x + up * local.y + forward * local.z; }
    Vec3 ToWorld(Vec3 local) const { return origin + Direction(local); }
    Vec3 ToLocal(Vec3 world) const; // not finite if a scale is 0
    // First `inner`, then this.
    Placement operator*(const Placement& inner) const {
        return {Direction(inner.right), Direction(inner.up), Direction(inner.forward), ToWorld(inner.origin)};
    }
};

Vec3 WorldPosition(const Object& object);
void SetWorldPosition(Object& object, Vec3 world);
