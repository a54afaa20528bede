/*
 * Keeps the real time and pointer place of one tap and measures the present ones against both
 * limits.
 */
#include "ui/toolkit/DoubleTap.h"

#include "engine/Clock.h"
#include "engine/input/Input.h"

void DoubleTap::NoteFirst() {
    m_time = Time::Now(Clock::Real);
    m_place = Input::Pointer();
}

bool DoubleTap::IsSecond() const {
    constexpr float MostSeconds = 0.35f, MostUnits = 8;
    return Time::Now(Clock::Real) - m_time < MostSeconds && (Input::Pointer() - m_place).Length() < MostUnits;
}
