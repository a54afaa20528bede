/*
 * Turns what the pointer does into one of four states and draws the change between two looks as a
 * short fade. The pointer methods call BeginFade before they touch a flag, because it stores the
 * look of that moment; Draw then sets that stored look against the current one until the time is
 * up.
 */
#include "engine/view/Control.h"

#include "engine/Frame.h"
#include "engine/Tween.h"

#include <algorithm>

namespace {

constexpr float PointerFadeSeconds = 0.08f;

} // namespace

ControlState Control::State() const {
    if (!Interactable) return ControlState::Disabled;
    if (PinnedState) return *PinnedState;
    // A press held while the pointer is elsewhere shows as Normal, and as Pressed again once it is
    // back.
    if (!m_isHovered) return ControlState::Normal;
    return m_isPressed ? ControlState::Pressed : ControlState::Highlighted;
}

void Control::SetHovered(bool hovered) {
    BeginFade(PointerFadeSeconds);
    m_isHovered = hovered;
    OnHover(hovered);
}

void Control::PointerEntered() {
    SetHovered(true);
}

void Control::PointerLeft() {
    SetHovered(false);
}

void Control::PointerDown(const PointerEvent&) {
    BeginFade(PointerFadeSeconds);
    m_isPressed = true;
}

void Control::PointerUp(const PointerEvent&) {
    BeginFade(PointerFadeSeconds);
    m_isPressed = false;
}

void Control::BeginFade(float seconds) {
    m_fading = CurrentLook();
    m_fadeBegan = Time::Now(Clock::Real) - Frame::StepSeconds; // so that the very next frame shows the change
    m_fadeSeconds = seconds;
}

void Control::Draw(Canvas& canvas, Vec2 size, ControlState, float blend) {
    const Look look = CurrentLook();
    const float seconds = float(Time::Now(Clock::Real) - m_fadeBegan) + blend * Frame::StepSeconds;
    if (seconds >= m_fadeSeconds || (look.picture == m_fading.picture && look.plate == m_fading.plate))
        return DrawLook(canvas, size, look);
    // One of the two is always whole, so that nothing shines through on the way.
    const float share = Eased(Ease::OutQuad, seconds / m_fadeSeconds);
    // At a share of 0.25 the old look is at 1 and the new at 0.5; at 0.75 it is the reverse.
    DrawLook(canvas, size, m_fading, std::min(1.0f, 2 - 2 * share));
    DrawLook(canvas, size, look, std::min(1.0f, 2 * share));
}
