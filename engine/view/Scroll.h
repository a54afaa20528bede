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

    // In the content's units: how far it has scrolled, and how far it can.
    float Offset() const;
    float MostOffset() const;
    // Stands there at once, within its range, and reports.
    void SetOffset(float offset);
};
