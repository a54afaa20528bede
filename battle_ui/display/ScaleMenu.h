#pragma once
#include "engine/Clock.h"
#include "engine/Object.h"
#include "engine/view/Box.h"

#include <algorithm>

// A menu that grows out of its button. It begins closed.
class ScaleMenu {
public:
    bool IsOpen = false;

    bool IsMoving() const { return m_scale != float(IsOpen); }
    void Switch() {
        if (!IsMoving() && !HasJustOpenedByItself()) IsOpen = !IsOpen;
    }
    // Whoever is about to open it then does not close it.
    void OpenByItself(bool isOpen) {
        IsOpen = isOpen;
        m_openedTime = Time::Now(Clock::Real);
    }
    void Step(Object& root) {
        const float way = Time::Delta(Clock::Real) / Seconds;
        m_scale = std::clamp(m_scale + (IsOpen ? way : -way), 0.0f, 1.0f);
        root.Scale = {m_scale, m_scale, m_scale};
        // Its buttons would move under the hand that has just tapped; a key is none.
        const bool isDeaf = IsMoving() && !HasJustOpenedByItself();
        root.GetOrAdd<Box>().Hears = isDeaf ? Hearing::Deaf : Hearing::Hears;
    }

private:
    static constexpr float Seconds = 0.25f, SurpriseSeconds = 1.5f;

    bool HasJustOpenedByItself() const {
        return IsOpen && Time::Now(Clock::Real) - m_openedTime < SurpriseSeconds;
    }

    double m_openedTime = 0; // when it last opened by itself
    float m_scale = 0;
};
