#pragma once
#include "engine/Geometry.h"

#include <optional>

// Lets the player pull the field along with the pointer.
class DragPan {
public:
    // How far the camera is to move in this step.
    std::optional<Vec3> Step();

private:
    std::optional<Vec2> m_grip; // in the viewport
    bool m_isMoving = false;
};
