#pragma once
#include "engine/Describe.h"
#include "engine/Handler.h"
#include "engine/Object.h"

#include <memory>

struct Timer {
    float duration = 0;   // seconds
    float time = 0;       // seconds left of this period
    int loop = -1;        // periods left; 0 counts as 1, below 0 is for ever
    bool beScale = false; // on the game's clock, else on the real one
    bool isPause = false;
    Callback call; // the timer ends with its owner
    long addedInStep = 0;

    void Pause() { isPause = true; }
    void Resume() { isPause = false; }
};
DESCRIBE(Timer, duration, time, loop, beScale, isPause, Pause, Resume)

// Delayed and repeated calls. It outlives every screen, so it also owns the jobs that must:
// StartJob(TimerManager::Instance(), ...).
class TimerManager : public Component {
public:
    using TimerPtr = std::shared_ptr<Timer>;
    static TimerManager& Instance();

    // Fires at most once a frame, first in the frame after this one. One whose call throws is removed.
    TimerPtr AddTimer(float duration, int loop, bool beScale, Callback call);
    // Once, on the real clock.
    TimerPtr WaitForSeconds(float seconds, Callback call) { return AddTimer(seconds, 0, false, std::move(call)); }
    void WaitForEndOfFrame(Callback call);
    // Calls at once for 0 frames.
    void Yield(int frames, Callback call);

    void Stop(const TimerPtr& timer);
    void Pause(const TimerPtr& timer);
    void Resume(const TimerPtr& timer);
    // Drops all timers; a timer's own call may do that.
    void UnInitialize();

private:
    void Created() override { StepFirst(); }
    void Step() override;

    std::vector<TimerPtr> m_listTimer; // a stopped one leaves a gap until the end of the next walk
};
DESCRIBE(TimerManager, Instance, AddTimer, WaitForSeconds, WaitForEndOfFrame, Yield, Stop, Pause, Resume, UnInitialize)
