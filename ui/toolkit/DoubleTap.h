#pragma once
#include "engine/Geometry.h"

// For what a tap puts under the pointer: whether the next one is only the second half of a double tap.
class DoubleTap {
public:
    void NoteFirst();
    bool IsSecond() const; // at the same place, right after the first

private:
    double m_time = -1;
    Vec2 m_place;
};
