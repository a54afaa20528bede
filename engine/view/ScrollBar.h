#pragma once
#include "engine/Handler.h"
#include "engine/draw/Picture.h"
#include "engine/view/Widget.h"

class Scroll;

// A track with a thumb that can be dragged. While the thumb fills the track, it is not drawn and takes no clicks.
// As the child of a Scroll it shows and moves that one.
class ScrollBar : public Widget {
public:
    static constexpr const char *TrackPicture = "ui/scroll-track", *ThumbPicture = "ui/scroll-thumb";

    bool Across = false;
    float ThumbSize = 1;      // a share of the track, unless a Scroll says
    Handler<float> OnChanged; // by the player or by SetValue

    float Value() const; // 0 at the top or left, to 1
    void SetValue(float value);

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;
    bool TakesPointer() const override { return ThumbShare() < 1; }
    bool TakesDrags() const override { return TakesPointer(); }
    void PointerDown(const PointerEvent& event) override;
    void Dragged(const PointerEvent& event) override;

protected:
    void Created() override;

private:
    float Along(Vec2 point) const { return Across ? point.x : point.y; }
    float ThumbShare() const;
    float ThumbLength(float track) const;

    float m_value = 0;
    float m_grip = 0; // canvas units from the thumb's beginning to the pointer
    Ref<Scroll> m_scroll;
    PicturePtr m_track, m_thumb;
};
