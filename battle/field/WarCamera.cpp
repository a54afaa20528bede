/*
 * Moves the view of the battle in three ways: at once, step by step, or in a timed glide. Each
 * keeps the place within bounds and passes it to LookFrom, along with the Object method that shall
 * put it there. Glides are numbered by m_glides, and only the newest may move the camera.
 */
#include "battle/field/WarCamera.h"

#include "battle/field/WarSceneView.h"
#include "engine/Tween.h"
#include "world/Options.h"

namespace {

constexpr float GlideUnitsASecond = 1300, LongestGlideSeconds = 0.3f;

Vec3 Bounded(Vec3 position, float y) {
    const auto within = [](float value, float most) { return std::fmax(-most, std::fmin(value, most)); };
    return {within(position.x, CAMERA_POS_MAX_X), y, within(position.z, CAMERA_POS_MAX_Z)};
}

} // namespace

// Read from the scene, since m_cameraPosCur still holds the old place while a glide runs.
Vec3 WarCamera::CameraPosition() const {
    return m_warScene ? m_warScene->m_cameraFloor->Position() : m_cameraPosCur;
}

void WarCamera::SetCameraPosition(Vec3 position) {
    StopFollowing();
    m_cameraPosCur = Bounded(position, 0);
    m_warScene->LookFrom(m_cameraPosCur, &Object::SetPosition);
}

void WarCamera::TrackCamera(Vec3 position) {
    m_cameraPosCur = Bounded(position, 0);
    m_warScene->LookFrom(m_cameraPosCur, &Object::MoveTo);
}

void WarCamera::StopFollowing() {
    m_seeksFight = false;
    m_restSeconds = 0;
    if (!Options::Current().IsAutoFight) m_camearFollow = 0;
}

float WarCamera::GlideSeconds(Vec3 position) const {
    return (Bounded(position, position.y) - CameraPosition()).Length() / GlideUnitsASecond;
}

void WarCamera::SetCameraMoveTo(Vec3 position, Callback onFinish) {
    // From 390 units on the limit holds, as 390 / 1300 is 0.3 s; longer ways are then covered
    // faster.
    SetCameraMoveIn(position, std::fmin(GlideSeconds(position), LongestGlideSeconds), std::move(onFinish));
}

void WarCamera::SetCameraMoveToLua(Vec3 position, Callback onFinish) {
    SetCameraMoveIn(position, GlideSeconds(position), std::move(onFinish));
}

void WarCamera::SetCameraMoveIn(Vec3 position, float seconds, Callback onFinish) {
    WarSceneView& scene = *m_warScene;
    const Vec3 from = CameraPosition(), to = Bounded(position, position.y);
    const int glide = ++m_glides;
    m_isCameraMoving = true;
    m_seeksFight = false;
    const auto apply = [=, this](float share) {
        // An older tween goes on running after a newer one has begun, but its number no longer
        // matches, so it moves nothing and in the end leaves m_isCameraMoving to the newer one.
        if (glide == m_glides) m_warScene->LookFrom(Lerp(from, to, share), &Object::MoveTo);
    };
    const auto done = [=, this] {
        if (glide == m_glides) m_cameraPosCur = to, m_isCameraMoving = false;
        onFinish();
    };
    StartTween(scene, {.seconds = seconds, .clock = GlideClock(), .apply = apply, .done = done});
}
