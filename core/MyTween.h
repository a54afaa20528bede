#pragma once
#include "engine/Clock.h"
#include "engine/Handler.h"
#include "engine/Object.h"

// Moves its object to a place, calls back and removes itself. Up to a second it closes in on the target, as panels do;
// a longer move keeps an even pace on the game's clock.
class MyTween : public Component {
public:
    // Replaces a move that is under way, whose `done` is not called.
    void DoTweenMove(float seconds, Vec3 from, Vec3 to, Callback done, Clock clock);

private:
    void Step() override;

    float m_time = 0, m_speed = 0;
    double m_startTime = 0;
    long m_startStep = 0;
    Clock m_clock = Clock::Real; // by which it ends
    Vec3 m_pos;
    Callback m_onComplete;
};

namespace Utility {

constexpr float SlideSeconds = 0.5f;

void DoTweenMove(Ref<Object> go, Vec3 from, Vec3 to, Callback done = {}, float seconds = SlideSeconds,
                 Clock clock = Clock::Real);
// Stops the move where it is, without its call.
void KillTween(Ref<Object> go);

// At most so far, and exactly there when it is nearer.
Vec3 MoveTowards(Vec3 from, Vec3 to, float distance);

} // namespace Utility
