#pragma once
#include "engine/draw/Picture.h"
#include "engine/view/Elements.h"
#include "engine/view/Widget.h"

// The whole field, 142 by 28 of its own units: a dot for each soldier, a flag for each general, a frame for the camera.
// A press or a drag takes the camera there.
class BattleMinimap : public Widget {
public:
    Ref<Object> m_MinimapFrame;

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;
    bool TakesPointer() const override { return true; }
    bool TakesDrags() const override { return true; }
    void PointerDown(const PointerEvent& event) override { Dragged(event); }
    void Dragged(const PointerEvent& event) override;

private:
    void Started() override;
    void LateStep() override;

    float m_frameWidth = 0; // in a great battle
    PicturePtr m_flag = Picture::Get("icon/flying-flag");
};
ELEMENTS(BattleMinimap, m_MinimapFrame)

// Who is winning: a bar in the colours of both sides, parted as their men are, or in a duel their health.
class BattleBalance : public Widget {
public:
    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;
};
