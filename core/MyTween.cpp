/*
 * Moves an object to a target within a given time and then calls back. Starting a move stores its
 * target, clock and start; Step applies one of two paces until the time is up, then lands exactly
 * on the target. The free functions work on the one mover of an object.
 */
#include "core/MyTween.h"

#include <utility>

namespace {

constexpr float LongestSlideSeconds = 1;
constexpr float SlideShare = 0.4f;        // of the way that is left, in a slide's last step
constexpr float ToleranceSeconds = 1e-5f; // sums of steps miss a whole number of steps by rounding

} // namespace

void MyTween::DoTweenMove(float seconds, Vec3 from, Vec3 to, Callback done, Clock clock) {
    Owner().SetPosition(from);
    m_time = seconds;
    m_pos = to;
    m_onComplete = std::move(done);
    m_clock = clock;
    m_startTime = Time::Now(clock);
    m_startStep = Time::StepCount();
    m_speed = seconds > 0 ? (to - from).Length() / seconds : 0;
}

void MyTween::Step() {
    // The step that began the move does not count, nor does one in which the clock stands still.
    if (m_startStep == Time::StepCount() || Time::Delta(m_clock) == 0) return;
    Object& object = Owner();
    const float elapsed = Time::Now(m_clock) - m_startTime;
    if (elapsed >= m_time - ToleranceSeconds) {
        object.MoveTo(m_pos);
        Remove();
        m_onComplete();
    } else if (m_time <= LongestSlideSeconds) {
        // The share grows with time: halfway through a slide, 0.4 * 0.5 = 0.2 of the remaining way
        // is covered.
        object.MoveTo(Lerp(object.Position(), m_pos, SlideShare * elapsed / m_time));
    } else {
        object.MoveTo(Utility::MoveTowards(object.Position(), m_pos, m_speed * Time::Delta(Clock::Game)));
    }
}

void Utility::DoTweenMove(Ref<Object> go, Vec3 from, Vec3 to, Callback done, float seconds, Clock clock) {
    go->GetOrAdd<MyTween>().DoTweenMove(seconds, from, to, std::move(done), clock);
}

void Utility::KillTween(Ref<Object> go) {
    if (MyTween* mover = go ? go->Get<MyTween>() : nullptr) mover->Remove();
}

Vec3 Utility::MoveTowards(Vec3 from, Vec3 to, float distance) {
    const float way = (to - from).Length();
    // A way of 0 is caught by the comparison before it could divide. With 10 to go and a distance
    // of 4, Lerp gets 0.4.
    return way <= distance ? to : Lerp(from, to, distance / way);
}
