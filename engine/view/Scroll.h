#pragma once
#include "engine/Handler.h"
#include "engine/view/Widget.h"

class ScrollBar;

// A window that cuts off what lies outside. Its content follows wheel, drag and bar, and glides on when it is thrown.
// The content's position is 0 at its beginning; y grows as it scrolls down, x falls as it scrolls across. Code may
// set that position, or the content's size: the window follows in the same step.
class Scroll : public Widget {
public:
    bool Across = false;
    Ref<Object> Content;      // may be none
    Ref<ScrollBar> Bar;       // may be none
    Handler<Vec2> OnScrolled; // with the content's position, whoever moved it

    // In the content's units: how far it has scrolled, how far it can, and how much of it is in view.
    float Offset() const;
    float MostOffset() const;
    float WindowLength() const;
    // Stands there at once, within its range, and reports.
    void SetOffset(float offset);
    // Scrolls so far, or to its end; frames between two steps show the way.
    void MoveBy(float length);
    // As little as brings that part of the canvas into its window.
    void Reveal(Rect onCanvas);
    // 0 to 1, as it is drawn between two steps.
    float DrawnShare(float blend) const;
    // For the bar: like SetOffset, but frames between two steps show the way.
    void MoveToShare(float share);
    void StopGliding() { m_glide = 0; }

    bool TakesDrags() const override { return MostOffset() > 0; }
    void DragBegan(const PointerEvent& event) override;
    void Dragged(const PointerEvent& event) override;
    void DragEnded(const PointerEvent& event) override;
    bool TakesWheel() const override { return MostOffset() > 0; }
    void Wheeled(Vec2 notches) override;

protected:
    void Created() override;
    void Step() override;
    void LateStep() override;
    void ActiveChanged(bool) override { StopGliding(); }

private:
    float Along(Vec2 way) const { return Across ? -way.x : way.y; }
    Vec3 PositionAt(float offset) const;
    void MoveTo(float offset);
    void Report();

    Vec2 m_reported;
    float m_glide = 0;     // the way that is left, in the content's units
    float m_glideRate = 0; // a second; the way that is left shrinks by e in the inverse of it
    float m_dragSpeed = 0; // content's units a second
};
