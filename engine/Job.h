#pragma once
#include "engine/Clock.h"
#include "engine/Ref.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

struct JobState;

// A routine that runs in steps and ends with its owner. Take parameters by value; a lambda with captures must not be
// a Job.
//
//   Job Panel::Blink(int times) {
//       while (times--) {
//           Owner().SetActive(!Owner().Active());
//           co_await Seconds(0.5f, Clock::Real);
//       }
//       co_await SlideOut(); // another Job, to its end; what it throws arrives here
//   }
//   StartJob(this, Blink(4));
class [[nodiscard]] Job {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    struct promise_type {
        JobState* state = nullptr;
        std::coroutine_handle<> caller = std::noop_coroutine();
        std::exception_ptr failure;

        struct Return : std::suspend_always {
            std::coroutine_handle<> await_suspend(Handle job) noexcept { return job.promise().caller; }
        };
        Job get_return_object() { return Job(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() { return {}; }
        Return final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };

    Job(Job&& other) noexcept : m_handle(std::exchange(other.m_handle, {})) {}
    ~Job() {
        if (m_handle) m_handle.destroy();
    }

    bool await_ready() const { return false; }
    Handle await_suspend(Handle caller);
    void await_resume() const;

private:
    friend struct JobState;
    explicit Job(Handle handle) : m_handle(handle) {}

    Handle m_handle;
};

// What a job awaits.
struct Pause : std::suspend_always {
    enum class Until { Time, EndOfFrame, WorkDone } until = Until::Time;
    float seconds = 0;
    Clock clock = Clock::Real;
    std::function<void()> work;
    std::exception_ptr failure;

    void await_suspend(Job::Handle job);
    void await_resume() const;
};

Pause NextFrame();
// Never ends in a step in which that clock stands still. For 0 seconds it is the next one in which it runs.
Pause Seconds(float seconds, Clock clock);
Pause EndOfFrame(); // after drawing
// Runs the work beside the main thread (see Workers.h) and goes on at the end of the frame in which it is done. What
// it throws arrives in the job. It may use the job's locals, which outlive it even when the owner dies, but never
// `this`: the owner does not wait for it.
Pause InWorker(std::function<void()> work);

// A job that was started.
class RunningJob {
public:
    RunningJob() = default;
    explicit RunningJob(std::weak_ptr<JobState> state) : m_state(std::move(state)) {}
    bool IsRunning() const;
    void Stop();

private:
    std::weak_ptr<JobState> m_state;
};

// The first step runs inside this call. An exception ends the job and is logged.
RunningJob StartJob(Ref<Mortal> owner, Job job);
// For tests: all steps now, without pauses and with the work on this thread. What it throws arrives at the caller.
void RunAtOnce(Job job);

// For the frame.
namespace Jobs {
void ResumeDue();
void ResumeAtEndOfFrame();
void StopAll();
} // namespace Jobs
