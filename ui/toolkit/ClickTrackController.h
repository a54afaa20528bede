#pragma once
#include "engine/view/Widget.h"

#include <vector>

// Fire and smoke that follow the pointer while it is held, over everything else.
class ClickTrackController : public Widget {
public:
    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;

private:
    struct Puff {
        bool isFire;
        Vec2 from, speed; // canvas units, a second
        float size;
        double born;
    };

    void Created() override;
    void Step() override;
    void Emit(bool isFire, Vec2 from);

    std::vector<Puff> m_puffs; // the oldest first
    Vec2 m_pointer;            // a step ago
};
