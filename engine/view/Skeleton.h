#pragma once
#include "engine/view/Widget.h"

class Body;

// An animated figure that stands in the middle of the lower edge, all of it within the box, on the real clock.
class Skeleton : public Widget {
public:
    bool Flip = false;

    // As for a Body.
    void Show(std::string_view figure, std::string_view wear, std::string_view clip = "idle");
    Body* GetBody() const { return m_body.get(); } // none before Show

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;

protected:
    void Step() override;

private:
    std::shared_ptr<Body> m_body;
    Rect m_bounds; // of its first pose, in its own units
};
