#include "campaign/map/MapCameraControl.h"

#include "config/GlobalConfig.h"
#include "engine/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "ui/toolkit/InputManager.h"
#include "world/World.h"

namespace {

// Half the view's height, in map units.
constexpr float UsualSize = 240, LeastSize = 150, MostSize = 480, SizePerZoom = 100;
constexpr float GlideSeconds = 0.5f;

Camera& TheCamera() {
    return *InputManager::Instance().SceneCamera();
}

float Aspect() {
    return Window::CanvasSize().x / Window::CanvasSize().y;
}

// No wider than the map, as long as that is larger than the nearest view.
float Bounded(float size) {
    const DataGlobalConfig_CS& data = GlobalConfig::Data;
    const float byHeight = data.DesignScreenHeight / 2 + (data.MapSizeY - data.DesignScreenHeight) / 4.0f;
    const float most = std::min({MostSize, byHeight, data.MapSizeY / 2.0f, data.MapSizeX / 2.0f / Aspect()});
    return std::max(LeastSize, std::min(size, most));
}

// A map that is smaller than the view stands in its middle.
Vec3 Bounded(Vec3 point) {
    const auto within = [](float at, float room) {
        return room > 0 && std::isfinite(at) ? std::clamp(at, -room, room) : 0;
    };
    const float size = TheCamera().HalfHeight;
    return {within(point.x, GlobalConfig::Data.MapSizeX / 2.0f - size * Aspect()),
            within(point.y, GlobalConfig::Data.MapSizeY / 2.0f - size)};
}

} // namespace

void MapCameraControl::Initialize() {
    m_session = std::make_unique<Mortal>();
    TheCamera().Orthographic = true;
    TheCamera().HalfHeight = Bounded(UsualSize);
    TheCamera().Owner().Rotation = {};
    PutAt(World::Current().CameraOffset);
    InputManager::Instance().AddOnMouseMoveEvent({*m_session, [this](Vec3 delta) { OnMouseMove(delta); }});
    InputManager::Instance().AddOnMouseZoomEvent({*m_session, [this](float delta) { OnZoom(delta); }});
}

void MapCameraControl::UnInitialize() {
    if (!std::exchange(m_session, nullptr)) return;
    TheCamera().HalfHeight = UsualSize;
    TheCamera().Owner().SetPosition({});
}

void MapCameraControl::PutAt(Vec3 point, bool isGliding) {
    World::Current().CameraOffset = point = Bounded(point);
    isGliding ? TheCamera().Owner().MoveTo(point) : TheCamera().Owner().SetPosition(point);
}

void MapCameraControl::Check() {
    TheCamera().HalfHeight = Bounded(TheCamera().HalfHeight);
    if (const Vec3 place = TheCamera().Owner().Position(); Bounded(place) != place) PutAt(place);
}

void MapCameraControl::OnMouseMove(Vec3 delta) {
    PutAt(TheCamera().Owner().Position() + delta, true);
}

void MapCameraControl::OnZoom(float delta) {
    Camera& camera = TheCamera();
    const Vec3 underPointer = camera.CanvasToWorld(Input::Pointer());
    camera.HalfHeight = Bounded(camera.HalfHeight + SizePerZoom * delta);
    PutAt(camera.Owner().Position() + underPointer - camera.CanvasToWorld(Input::Pointer()));
}

void MapCameraControl::GlideTo(Vec3 point, Callback then) {
    if (!m_session) return;
    const Vec3 from = TheCamera().Owner().Position(), to = Bounded(point);
    const auto apply = [=, this, glide = ++m_glides](float share) {
        if (glide == m_glides) PutAt(from + (to - from) * share, true);
    };
    StartTween(*m_session, {.seconds = GlideSeconds, .ease = Ease::OutCubic, .apply = apply, .done = std::move(then)});
}
