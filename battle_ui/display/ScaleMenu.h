#pragma once
#include "engine/Clock.h"
#include "engine/Object.h"

#include <optional>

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
    // A tap that came while it grew reaches the button that has come to stand there.
    void Step(Object& root);

private:
    static constexpr float Seconds = 0.25f, SurpriseSeconds = 3;

    double m_openedTime = 0; // when it last opened by itself
    float m_scale = 0;
    std::optional<Vec2> m_earlyTap;
};
