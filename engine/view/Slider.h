#pragma once
#include "engine/Handler.h"
#include "engine/draw/Picture.h"
#include "engine/view/Widget.h"

// A gauge; with a knob the player can move it.
class Slider : public Widget {
public:
    PicturePtr FramePicture, FillPicture, KnobPicture;
    Vec2 Inset; // of the fill from the frame's ends and long edges, in the frame picture's units
    bool FromRight = false;
    bool Interactable = true;
    Handler<float> OnChanged; // by the player or by SetValue

    float Value() const { return m_value; }
    void SetValue(float value); // kept within 0 to 1

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;
    std::optional<Vec2> NaturalSize(std::optional<float> width) const override;
    bool TakesPointer() const override { return bool(KnobPicture); }
    bool TakesDrags() const override { return KnobPicture && Interactable; }
    void PointerDown(const PointerEvent& event) override { Dragged(event); }
    void Dragged(const PointerEvent& event) override;

private:
    Rect Track(Vec2 size) const;

    float m_value = 1;
};
