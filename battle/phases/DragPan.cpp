/*
 * Turns a drag with the left button into camera moves, measured from where the pointer was in the
 * step before.
 */
#include "battle/phases/DragPan.h"

#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"

#include <utility>

namespace {

constexpr Vec2 UnitsAcrossScreen{640, 480};
constexpr float SlackUnits = 5;
constexpr float Rim = 0.0625f, Foot = 0.25f; // shares of the screen where a press is meant for the commands

} // namespace

std::optional<Vec3> DragPan::Step() {
    const Press press = Input::Of(MouseButton::Left);
    if (press.wentDown || !press.held) m_grip.reset();
    if (!press.held) return std::nullopt;

    const Vec2 pointer = Camera::CanvasToViewport(Input::Pointer());
    if (press.wentDown && pointer.x >= Rim && pointer.x <= 1 - Rim && pointer.y >= Foot && !Views::HasPointer()) {
        m_grip = pointer;
        m_isMoving = false;
    }
    if (!m_grip) return std::nullopt;

    // Grip minus pointer: dragging right by 0.1 of the screen gives -64 along x, so the field
    // follows the hand.
    const Vec3 way{(m_grip->x - pointer.x) * UnitsAcrossScreen.x, 0, (m_grip->y - pointer.y) * UnitsAcrossScreen.y};
    if (!m_isMoving && way.Length() <= SlackUnits) return std::nullopt;
    m_grip = pointer;
    // The step that first exceeds the slack only renews the grip, which spares the field a jump.
    return std::exchange(m_isMoving, true) ? std::optional(way) : std::nullopt;
}
