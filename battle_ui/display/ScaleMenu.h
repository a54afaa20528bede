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
        const bool hasJustOpened = IsOpen && Time::Now(Clock::Real) - m_openedTime < SurpriseSeconds;
        if (!IsMoving() && !hasJustOpened) IsOpen = !IsOpen;
    }
    // Whoever is about to open it then does not close it.
    void OpenByItself(bool isOpen) {
        IsOpen = isOpen;
        m_openedTime = Time::Now(Clock::Real);
    }
    void Step(Object& root) {
        const float way = Time::Delta(Clock::Real) / Seconds;
        m_scale = std::clamp(m_scale + (IsOpen ? way : -way), 0.0f, 1.0f);
        const auto cubed = [](float share) { return share * share * share; };
        const float scale = IsOpen ? 1 - cubed(1 - m_scale) : cubed(m_scale); // quick at first
        root.Scale = {scale, scale, scale};
        const bool isInPlace = IsOpen && scale > NearlyFull; // until then its buttons move under the hand
        root.GetOrAdd<Box>().Hears = isInPlace || !IsMoving() ? Hearing::Hears : Hearing::Deaf;
    }

private:
    static constexpr float Seconds = 0.25f, SurpriseSeconds = 3, NearlyFull = 0.8f;

    double m_openedTime = 0; // when it last opened by itself
    float m_scale = 0;
};
