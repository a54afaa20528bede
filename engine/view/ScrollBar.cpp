/*
 * Turns presses and drags along the track into a value from 0 to 1 and draws the thumb to match.
 * With a Scroll as parent, looked up in Created, value and thumb size come from it and SetValue
 * moves it; otherwise m_value and ThumbSize count. PointerDown must come before Dragged, since it
 * sets the grip that drags subtract.
 */
#include "engine/view/ScrollBar.h"

#include "engine/draw/Canvas.h"
#include "engine/view/Scroll.h"

#include <algorithm>

namespace {

constexpr float ShortestThumb = 44; // canvas units: nothing clickable is smaller

} // namespace

void ScrollBar::Created() {
    Widget::Created();
    m_track = Picture::Get(TrackPicture);
    m_thumb = Picture::Get(ThumbPicture);
    if (Owner().Parent()) m_scroll = Owner().Parent()->Get<Scroll>();
}

float ScrollBar::Value() const {
    return m_scroll ? m_scroll->DrawnShare(1) : m_value;
}

void ScrollBar::SetValue(float value) {
    // NaN fails the comparison and becomes 0.
    value = value > 0 ? std::min(value, 1.0f) : 0;
    if (value == Value()) return;
    m_value = value;
    if (m_scroll) m_scroll->MoveToShare(value);
    OnChanged(value);
}

float ScrollBar::ThumbShare() const {
    if (!m_scroll) return ThumbSize;
    const float window = m_scroll->WindowLength(), beyond = m_scroll->MostOffset();
    // A window of 200 with 600 beyond it gives a quarter.
    return beyond > 0 ? window / (window + beyond) : 1;
}

float ScrollBar::ThumbLength(float track) const {
    // On a track of 400 a share of 0.05 would give 20, which is raised to 44; on a track of 60 the
    // minimum is only 30.
    return std::max(track * ThumbShare(), std::min(ShortestThumb, track / 2));
}

// Beside the thumb, a press brings its middle to the pointer.
void ScrollBar::PointerDown(const PointerEvent& event) {
    const float track = Along(DrawingSize()), thumb = ThumbLength(track);
    m_grip = Along(InDrawing(event.point)) - Value() * (track - thumb);
    if (m_grip >= 0 && m_grip <= thumb) return;
    m_grip = thumb / 2;
    Dragged(event);
}

void ScrollBar::Dragged(const PointerEvent& event) {
    const float track = Along(DrawingSize());
    SetValue((Along(InDrawing(event.point)) - m_grip) / (track - ThumbLength(track)));
}

void ScrollBar::Draw(Canvas& canvas, Vec2 size, ControlState, float blend) {
    if (ThumbShare() >= 1) return;
    if (Across) { // the pictures stand upright
        // After this quarter turn, down in the picture runs to the right, so the code below serves
        // both directions.
        canvas.Transform({.across = {0, -1}, .down = {1, 0}, .origin = {0, size.y}});
        size = {size.y, size.x};
    }
    const float thumb = ThumbLength(size.y), value = m_scroll ? m_scroll->DrawnShare(blend) : m_value;
    canvas.Draw(*m_track, {0, 0, size.x, size.y});
    canvas.Draw(*m_thumb, {0, value * (size.y - thumb), size.x, thumb});
}
