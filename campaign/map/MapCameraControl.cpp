/*
 * Moves and zooms the scene camera over a map and holds it within bounds. Drags, zooms, glides and
 * changes of range all end in PutAt, which bounds the point and writes it to the world's
 * CameraOffset, where Initialize starts from. Glides are numbered by m_glides, and only the one
 * with the latest number still moves the camera. The view to come back to lies in the World, not
 * in this object.
 */
#include "campaign/map/MapCameraControl.h"

#include "config/GlobalConfig.h"
#include "engine/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "ui/toolkit/InputManager.h"
#include "world/EraInPlay.h"
#include "world/World.h"

namespace {

// Half the view's height, in map units.
constexpr float UsualSize = 240, LeastSize = 150, MostSize = 480, SizePerZoom = 100;

Camera& TheCamera() {
    return *InputManager::Instance().SceneCamera();
}

struct KeptView {
    struct View {
        Vec3 place;
        // -1 matches no glide, as m_glides starts at 0 and only grows: the view is kept, but no
        // way back has begun.
        int glide = -1; // back to it
    };
    std::optional<View> view;
    static std::optional<View>& Current() { return World::Current().Part<KeptView>().view; }
};

float Aspect() {
    return Window::CanvasSize().x / Window::CanvasSize().y;
}

} // namespace

MapCameraControl::Range MapCameraControl::CurrentRange() const {
    const Vec2 size = EraInPlay::MapSize();
    return m_range.value_or(Range{{-size.x / 2, -size.y / 2, size.x, size.y}, LeastSize, MostSize});
}

// No wider than the map, as long as that is larger than the nearest view.
float MapCameraControl::Bounded(float size) const {
    const auto [area, leastSize, mostSize] = CurrentRange();
    const int designHeight = GlobalConfig::Data.DesignScreenHeight;
    // For a design height of 600 and an area 1000 high this is 300 + 400 / 4 = 400. leastSize is
    // applied last and so wins over all upper bounds.
    const float byHeight = designHeight / 2 + (area.height - designHeight) / 4;
    return std::max(leastSize, std::min({size, mostSize, byHeight, area.height / 2, area.width / 2 / Aspect()}));
}

// A map that is smaller than the view stands in its middle.
Vec3 MapCameraControl::Bounded(Vec3 point) const {
    const auto within = [](float at, float middle, float room) {
        // Without room the lower bound would exceed the upper, which std::clamp does not allow.
        return room > 0 && std::isfinite(at) ? std::clamp(at, middle - room, middle + room) : middle;
    };
    const Rect area = CurrentRange().area;
    const float size = TheCamera().HalfHeight;
    return {within(point.x, area.Middle().x, area.width / 2 - size * Aspect()),
            within(point.y, area.Middle().y, area.height / 2 - size)};
}

void MapCameraControl::SetRange(Range range) {
    m_range = range;
    Check();
}

void MapCameraControl::Initialize() {
    m_range.reset();
    m_session = std::make_unique<Mortal>();
    TheCamera().Orthographic = true;
    // Must come before PutAt, whose bounds depend on the view's height.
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
    // The world gets the goal at once, even while the camera still moves there.
    World::Current().CameraOffset = point = Bounded(point);
    isGliding ? TheCamera().Owner().MoveTo(point) : TheCamera().Owner().SetPosition(point);
}

void MapCameraControl::Check() {
    TheCamera().HalfHeight = Bounded(TheCamera().HalfHeight);
    if (const Vec3 place = TheCamera().Owner().Position(); Bounded(place) != place) PutAt(place);
}

// The player's hand stops every glide.
void MapCameraControl::TakeOver() {
    // Running tweens go on, but their steps find a newer number and leave the camera alone.
    ++m_glides;
    ForgetView();
}

void MapCameraControl::OnMouseMove(Vec3 delta) {
    TakeOver();
    PutAt(TheCamera().Owner().Position() + delta, true);
}

void MapCameraControl::OnZoom(float delta) {
    TakeOver();
    Camera& camera = TheCamera();
    const Vec3 underPointer = camera.CanvasToWorld(Input::Pointer());
    camera.HalfHeight = Bounded(camera.HalfHeight + SizePerZoom * delta);
    // If the pointer was 120 units right of the middle, widening from 240 to 360 puts it 180
    // right, so the camera moves 60 left, as far as the bounds allow.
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

void MapCameraControl::KeepView() {
    if (m_session && !KeptView::Current()) KeptView::Current() = {TheCamera().Owner().Position()};
}

// It is kept until the camera is there: the next war may come first.
void MapCameraControl::ReturnToView() {
    auto& view = KeptView::Current();
    if (!m_session || !view || view->glide == m_glides) return;
    GlideTo(view->place, {*m_session, [this] {
                              // If another glide took over, the view stays kept, and ReturnToView
                              // can start again.
                              if (const auto& kept = KeptView::Current(); kept && kept->glide == m_glides) ForgetView();
                          }});
    // Must follow GlideTo, which raises m_glides to this glide's number.
    view->glide = m_glides;
}

void MapCameraControl::ForgetView() {
    KeptView::Current().reset();
}
