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

private:
    float m_value = 1;
};
