/*
 * Lets a joystick act as the mouse: Move turns pushes into a new place on the canvas, and PutAt
 * feeds that place to the input as the pointer's. Created hooks up the handlers; Step then
 * releases the button and shows or hides the picture. m_picture doubles as the sign that the hand
 * is shown, and m_at is what Step compares with the real pointer to notice that the mouse took
 * over. While the hand is hidden, a push or press only shows it.
 */
#include "ui/map/HandCursor.h"

#include "engine/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/view/Views.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/KeyController.h"
#include "ui/toolkit/UIManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr const char* View = "Prefabs/UI/HandCursor";
constexpr float UnitsAStep = 20, EdgeUnits = 90;
constexpr double HoldSeconds = 0.3; // from here on a push is no short one
constexpr float LeastJump = 12;

Vec2 Clamped(Vec2 place, float edge) {
    const Vec2 size = Window::CanvasSize();
    return {std::clamp(place.x, edge, size.x - edge), std::clamp(place.y, edge, size.y - edge)};
}

// Infinite for what lies more aside than ahead.
float Distance(Vec2 off, Vec2 way) {
    // The dot product gives the way ahead, the cross product the way aside. For way (1, 0), a stop
    // at (30, 10) is 31.6 away, but one at (10, 30) is infinitely far. LeastJump also rules out
    // the stop on which the hand already stands.
    const float ahead = (off.x * way.x + off.y * way.y) / way.Length();
    const float aside = std::abs(off.x * way.y - off.y * way.x) / way.Length();
    return ahead < std::max(LeastJump, aside) ? INFINITY : off.Length();
}

} // namespace

void HandCursor::Created() {
    KeyController& keys = KeyController::Instance();
    keys.AddJoystickListener(Owner(), {this, &HandCursor::Move});
    keys.AddKeyDownListener(Owner(), GamepadKeys::A, {this, &HandCursor::Press});
    keys.AddKeyDownListener(Owner(), GamepadKeys::X, {this, [] { Input::FeedWheel(1); }});
    keys.AddKeyDownListener(Owner(), GamepadKeys::Y, {this, [] { Input::FeedWheel(-1); }});
}

void HandCursor::Step() {
    const KeyController& keys = KeyController::Instance();
    if (keys.GetHorizontal() == 0 && keys.GetVertical() == 0) m_pushedAt.reset();
    // Press only feeds the button's going down; its release is fed here, even if the hand was
    // hidden meanwhile.
    if (m_isPressed && !keys.GetKey(GamepadKeys::A)) {
        m_isPressed = false;
        Input::FeedButton(MouseButton::Left, false);
    }
    if ((Input::Pointer() - m_at).Length() > FocusRing::PointerSlack) m_isInUse = false;
    const bool isWanted = m_isInUse && Views::IsWithinReach(Owner());
    if (isWanted != IsShown()) isWanted ? Show() : Hide();
}

void HandCursor::Move(float right, float up) {
    const double now = Time::Now(Clock::Real);
    const bool isNew = !m_pushedAt;
    if (isNew) m_pushedAt = now;
    // The push already has its time by now, so the one that shows the hand does not jump as well,
    // but glides once it is held long enough.
    if (!IsShown()) return Show();
    const Vec2 way{right, -up};
    if (!Stops) return Glide(way);
    if (isNew) return Jump(way);
    if (now >= *m_pushedAt + HoldSeconds) Glide(way);
}

void HandCursor::Glide(Vec2 way) {
    const Vec2 wanted = m_at + way * UnitsAStep;
    // Gets the place before it is clamped. On a canvas 1000 wide, x 925 is clamped to 910, and
    // OnPush gets the 15 that are left over.
    Push(wanted);
    PutAt(Clamped(wanted, EdgeUnits));
}

void HandCursor::Jump(Vec2 way) {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const std::vector<Vec3> stops = Stops();
    const auto distance = [&](Vec3 stop) { return Distance(camera->WorldToCanvas(stop) - m_at, way); };
    const auto next = std::ranges::min_element(stops, {}, distance);
    // The end is reached without stops; infinity means that none lies ahead.
    if (next == stops.end() || distance(*next) == INFINITY) return;
    Push(camera->WorldToCanvas(*next));
    PutAt(Clamped(camera->WorldToCanvas(*next), 0));
}

Vec2 HandCursor::StopNear(Vec2 place) const {
    const Camera* camera = Camera::Main();
    // Without a camera the list stays empty, so the lambda below never follows the null pointer.
    const std::vector<Vec3> stops = Stops && camera ? Stops() : std::vector<Vec3>();
    const auto distance = [&](Vec3 stop) { return (camera->WorldToCanvas(stop) - place).Length(); };
    const auto nearest = std::ranges::min_element(stops, {}, distance);
    return nearest == stops.end() ? place : Clamped(camera->WorldToCanvas(*nearest), 0);
}

// The map, as far as that lies beyond the window's edge.
void HandCursor::Push(Vec2 wanted) const {
    if (const Vec2 beyond = wanted - Clamped(wanted, EdgeUnits); beyond != Vec2{}) OnPush({beyond.x, -beyond.y});
}

void HandCursor::PutAt(Vec2 place) {
    const Vec2 size = Window::CanvasSize();
    m_at = place;
    Input::FeedPointer(m_at);
    Input::HidePointer();
    FocusRing::Instance().RestAt(m_at);
    // From the canvas, with y downwards from a corner, to an origin in the middle with y upwards:
    // on 1000 by 600, (700, 100) becomes (200, 200).
    m_picture->SetPosition({m_at.x - size.x / 2, size.y / 2 - m_at.y});
}

void HandCursor::Press() {
    if (!IsShown()) return Show();
    m_isPressed = true;
    Input::FeedButton(MouseButton::Left, true);
}

// Where it is to be now, or was when something opened over the map; else near the middle.
void HandCursor::Show() {
    const Vec2 size = Window::CanvasSize();
    const auto isInWindow = [size](Vec2 place) {
        return Rect{0, 0, size.x, size.y}.Contains(place) && place != Vec2{};
    };
    const Ref<Object> view = UIManager::Instance().ShowView(View);
    if (!view) return;
    m_picture = view->Child("Hand");
    m_isInUse = true;
    const Camera* camera = Camera::Main();
    // Taken only once the view is there, and cleared, so that it serves for one return.
    const auto next = std::exchange(m_next, {});
    const Vec2 place = next && camera ? camera->WorldToCanvas(*next) : m_at;
    PutAt(!isInWindow(place) ? StopNear(size * 0.5f) : next ? StopNear(place) : place);
}

void HandCursor::Hide() {
    if (!IsShown()) return;
    UIManager::Instance().DestroyView(View);
    m_picture = {};
    if ((Input::Pointer() - m_at).Length() <= FocusRing::PointerSlack) Input::FeedLeave(); // nothing lights up below it
}
