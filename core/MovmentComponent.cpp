/*
 * Leads an object along a route, point by point. SetPathRoute stores the points and has NextPoint
 * take the first; each Move then goes one stride towards the front of the list and calls NextPoint
 * on arrival. NextPoint drops the reached point and turns the object to the next, or ends the walk
 * and calls back.
 */
#include "core/MovmentComponent.h"

#include "engine/Clock.h"
#include "engine/view/Elements.h"

#include <algorithm>
#include <numbers>

COMPONENT(MovmentComponent)

MovmentComponent& MovmentComponent::SetPathRoute(std::vector<Vec3> points) {
    m_listPoints = std::move(points);
    isMoving = !m_listPoints.empty();
    NextPoint();
    return *this;
}

MovmentComponent& MovmentComponent::SetSpeed(float unitsPerSecond) {
    m_walkSpeed = unitsPerSecond;
    return *this;
}

MovmentComponent& MovmentComponent::SetPathOverCallback(Callback callback) {
    m_onPathOver.Set(std::move(callback));
    return *this;
}

Vec3 MovmentComponent::NextPosition() const {
    return m_listPoints.empty() ? Owner().Position() : m_listPoints.front();
}

void MovmentComponent::Move() {
    constexpr float Arrived = 0.00001f;
    if (!isMoving) return;
    if (m_listPoints.empty()) {
        isMoving = false;
        return Log::Error("m_listPoints == null, name: " + Owner().Name);
    }
    const Vec3 way = NextPosition() - Owner().Position();
    const float stride = m_walkSpeed * Time::Delta(Clock::Game);
    // At 4 units a second and 0.05 s the stride is 0.2. The margin keeps the divisor above zero
    // even for a stride of 0 or less.
    if (way.Length() >= std::max(stride, 0.0f) + Arrived)
        return Owner().MoveTo(Owner().Position() + way * (stride / way.Length()));
    Owner().MoveTo(NextPosition());
    NextPoint();
}

void MovmentComponent::NextPoint() {
    if (m_listPoints.empty()) return;
    const Vec3 reached = m_listPoints.front();
    if (Owner().Position() != reached) SetPosition(reached);
    m_listPoints.erase(m_listPoints.begin());
    if (!m_listPoints.empty()) return SetDirection(reached, m_listPoints.front());
    // Cleared before the call, so that a route set by the callback stays in motion.
    isMoving = false;
    m_onPathOver();
}

void MovmentComponent::SetDirection(Vec3 start, Vec3 end) {
    const Vec3 way = end - start;
    if (way == Vec3{}) return; // a route may hold a city twice in a row
    // acos covers only 0 to 180 degrees, so a negative y is mirrored below: (0, -1) gives 90, then
    // 270. The clamp catches rounding beyond 1, which would give NaN.
    const float degrees = std::acos(std::clamp(way.x / way.Length(), -1.0f, 1.0f)) * 180 / std::numbers::pi_v<float>;
    Owner().Rotation = {0, way.y < 0 ? 360 - degrees : degrees, 0};
}
