/*
 * Carries a hand picture over the canvas and feeds the engine pointer, wheel and left button from
 * it. Created hooks it to KeyController, and the first push or press only shows the hand. Move
 * writes m_at and Step compares the pointer with it, so a pointer that strays hides the hand; m_at
 * outlives that, and Show starts from it again.
 */
#include "ui/toolkit/HandCursor.h"

#include "engine/draw/Window.h"
#include "engine/view/Views.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/KeyController.h"
#include "ui/toolkit/UIManager.h"

namespace {

constexpr const char* View = "Prefabs/UI/HandCursor";
constexpr float UnitsAStep = 20, EdgeUnits = 90;

} // namespace

void HandCursor::Created() {
    KeyController& keys = KeyController::Instance();
    keys.AddJoystickListener(Owner(), {this, &HandCursor::Move});
    keys.AddKeyDownListener(Owner(), GamepadKeys::A, {this, &HandCursor::Press});
    keys.AddKeyDownListener(Owner(), GamepadKeys::X, {this, [] { Input::FeedWheel(1); }});
    keys.AddKeyDownListener(Owner(), GamepadKeys::Y, {this, [] { Input::FeedWheel(-1); }});
}

void HandCursor::Step() {
    // Polled whether or not the hand still shows, so the button is let go even when the hand went
    // first.
    if (m_isPressed && !KeyController::Instance().GetKey(GamepadKeys::A)) {
        m_isPressed = false;
        Input::FeedButton(MouseButton::Left, false);
    }
    const bool isElsewhere = (Input::Pointer() - m_at).Length() > FocusRing::PointerSlack;
    if (IsShown() && (isElsewhere || !Views::IsWithinReach(Owner()))) Hide();
}

void HandCursor::Move(float right, float up) {
    if (!IsShown()) return Show();
    const Vec2 size = Window::CanvasSize(), wanted = m_at + Vec2{right, -up} * UnitsAStep;
    // The canvas must measure at least 180 units each way. On one 1000 wide, a full push right
    // from 905 wants 925, stops at 910 and hands 15 to OnPush.
    m_at = {std::clamp(wanted.x, EdgeUnits, size.x - EdgeUnits), std::clamp(wanted.y, EdgeUnits, size.y - EdgeUnits)};
    if (const Vec2 beyond = wanted - m_at; beyond != Vec2{}) OnPush({beyond.x, -beyond.y});
    Input::FeedPointer(m_at);
    Input::HidePointer();
    m_picture->SetPosition({m_at.x - size.x / 2, size.y / 2 - m_at.y});
}

void HandCursor::Press() {
    if (!IsShown()) return Show();
    m_isPressed = true;
    Input::FeedButton(MouseButton::Left, true);
}

// Where it was when something opened over the map, else in the middle.
void HandCursor::Show() {
    const Vec2 size = Window::CanvasSize();
    const Ref<Object> view = UIManager::Instance().ShowView(View);
    if (!view) return;
    m_picture = view->Child("Hand");
    if (!Rect{0, 0, size.x, size.y}.Contains(m_at) || m_at == Vec2{}) m_at = size * 0.5f;
    // Places picture and pointer at once. m_picture must be set by now, or Move would call Show
    // again.
    Move(0, 0);
}

void HandCursor::Hide() {
    if (IsShown()) UIManager::Instance().DestroyView(View);
    m_picture = {};
}
