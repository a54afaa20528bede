#pragma once
#include "engine/Handler.h"
#include "engine/view/Widget.h"

// A track with a thumb that can be dragged. While the thumb fills the track, it is not drawn and takes no clicks.
class ScrollBar : public Widget {
public:
    bool Across = false;
    float ThumbSize = 1;      // a share of the track
    Handler<float> OnChanged; // by the player or by SetValue

    float Value() const { return m_value; } // 0 at the top or left, to 1
    void SetValue(float value);

private:
    float m_value = 0;
};
