/*
 * Shows a value from 0 to 1 as a fill inside a frame, and with a knob lets the pointer set it.
 * Track gives the fill's range to both Draw and Dragged, so the knob's middle and the pointer
 * agree.
 */
#include "engine/view/Slider.h"

#include "engine/draw/Canvas.h"

#include <algorithm>

void Slider::SetValue(float value) {
    value = value > 0 ? std::min(value, 1.0f) : 0; // 0 of 0 is empty
    if (value == m_value) return;
    m_value = value;
    OnChanged(value);
}

Rect Slider::Track(Vec2 size) const {
    // The inset scales with the height alone: a frame picture 40 high, drawn 80 high, doubles it
    // in both directions.
    const Vec2 inset = Inset * (FramePicture ? size.y / FramePicture->Size().y : 1);
    return {inset.x, inset.y, size.x - 2 * inset.x, size.y - 2 * inset.y};
}

void Slider::Dragged(const PointerEvent& event) {
    // PointerDown calls this directly, so a disabled slider has to be stopped here.
    if (!TakesDrags()) return;
    const Rect track = Track(DrawingSize());
    const float share = (InDrawing(event.point).x - track.x) / track.width;
    SetValue(FromRight ? 1 - share : share);
}

std::optional<Vec2> Slider::NaturalSize(std::optional<float>) const {
    return FramePicture ? std::optional(FramePicture->Size()) : std::nullopt;
}

void Slider::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    const Rect track = Track(size);
    const float length = track.width * m_value;
    const Rect fill{FromRight ? track.x + track.width - length : track.x, track.y, length, track.height};
    // Without a knob it is a mere gauge and keeps its colours.
    const PictureStyle style{.flip = FromRight, .grey = KnobPicture && !Interactable};
    if (FramePicture) canvas.Draw(*FramePicture, {0, 0, size.x, size.y}, style);
    if (FillPicture && length > 1) canvas.Draw(*FillPicture, fill, style);
    if (!KnobPicture) return;
    const Vec2 knob = KnobPicture->Size(),
               corner = Vec2{FromRight ? fill.x : fill.x + length, size.y / 2} - knob * 0.5f;
    canvas.Draw(*KnobPicture, {corner.x, corner.y, knob.x, knob.y}, {.grey = style.grey});
}
