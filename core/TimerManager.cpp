/*
 * Runs delayed and repeated calls from one component that is made on first use. Step counts each
 * timer down on its own clock, and Tick makes the call and decides whether the timer stays. Waits
 * for frames or for the end of one are jobs, so Stop and UnInitialize do not reach them.
 */
#include "core/TimerManager.h"

#include "engine/Job.h"

#include <algorithm>

namespace {

// Sums of steps miss a whole number of steps by rounding.
constexpr float ToleranceSeconds = 1e-5f;

// False when the timer is over.
bool Tick(Timer& timer) {
    if (timer.call.IsOrphan()) return false;
    if (timer.addedInStep == Time::StepCount()) return true; // this step's time had passed before it
    if (!timer.isPause) timer.time -= Time::Delta(timer.beScale ? Clock::Game : Clock::Real);
    if (timer.time > ToleranceSeconds) return true;
    if (!timer.call()) return false;
    // A period of 1 second that ends 0.02 late starts the next with 0.98 left.
    timer.time += timer.duration; // lateness is carried over, so periods do not drift
    // A loop of 3 counts down to 2, 1 and 0, which makes three calls; 0 ends after the first.
    return timer.loop < 0 || (timer.loop > 0 && --timer.loop > 0);
}

Job CallAtEndOfFrame(Callback call) {
    co_await EndOfFrame();
    call();
}

Job CallAfterFrames(int frames, Callback call) {
    for (; frames > 0; --frames) co_await NextFrame();
    call();
}

} // namespace

TimerManager& TimerManager::Instance() {
    static Ref<TimerManager> instance;
    if (!instance) instance = Object::Create("_TimerManager").AddComponent<TimerManager>();
    return *instance;
}

TimerManager::TimerPtr TimerManager::AddTimer(float duration, int loop, bool beScale, Callback call) {
    return m_listTimer.emplace_back(
        new Timer{duration, duration, loop, beScale, false, std::move(call), Time::StepCount()});
}

void TimerManager::WaitForEndOfFrame(Callback call) {
    StartJob(this, CallAtEndOfFrame(std::move(call)));
}

void TimerManager::Yield(int frames, Callback call) {
    StartJob(this, CallAfterFrames(frames, std::move(call)));
}

void TimerManager::Stop(const TimerPtr& timer) {
    // Leaves a gap instead of erasing, since a timer's call may stop timers while Step walks the
    // list by index.
    std::replace(m_listTimer.begin(), m_listTimer.end(), timer, TimerPtr());
}

void TimerManager::Pause(const TimerPtr& timer) {
    if (timer) timer->Pause();
}

void TimerManager::Resume(const TimerPtr& timer) {
    if (timer) timer->Resume();
}

void TimerManager::UnInitialize() {
    std::fill(m_listTimer.begin(), m_listTimer.end(), nullptr);
}

// The youngest first.
void TimerManager::Step() {
    // Timers added by a call land behind the index and wait for the next walk. The copied pointer
    // keeps a timer alive when its own call stops it.
    for (size_t i = m_listTimer.size(); i-- > 0;)
        if (TimerPtr timer = m_listTimer[i]; timer && !Tick(*timer)) m_listTimer[i] = nullptr;
    std::erase(m_listTimer, nullptr);
}
