/*
 * Keeps the started jobs in a list and resumes them when what they wait for has come. Awaiting a
 * Pause notes the innermost coroutine and the Pause in the JobState; the two walks of a frame, or
 * a worker's completion, test or resume from there. Nested jobs share the state of their caller,
 * so a whole chain is one entry in the list.
 */
#include "engine/Job.h"

#include "engine/Log.h"
#include "engine/Workers.h"

#include <vector>

struct JobState : std::enable_shared_from_this<JobState> {
    Job job;
    Ref<Mortal> owner;
    Job::Handle innermost;  // where it goes on
    Pause* pause = nullptr; // lies in the job's own frame; none while the job runs
    double dueTime = 0;
    long pausedInStep = 0;
    bool stopped = false, atOnce = false;

    JobState(Job started, Ref<Mortal> owner) : job(std::move(started)), owner(owner), innermost(job.m_handle) {
        // The coroutines find the state by this address, so it must not move while they live.
        job.m_handle.promise().state = this;
    }

    bool IsOver() const { return stopped || !owner || job.m_handle.done(); }
    bool WaitsFor(Pause::Until until) const { return pause && pause->until == until; }

    void Resume() {
        if (IsOver()) return;
        // Cleared first, since the Pause is destroyed as soon as the coroutine goes on.
        pause = nullptr;
        innermost.resume();
        // Once the outermost coroutine is done, this rethrows what ended it, so that Guarded logs
        // it.
        if (job.m_handle.done()) Guarded("job", [this] { job.await_resume(); });
    }
};

namespace {

// Sums of steps miss a whole number of steps by rounding.
constexpr double ToleranceSeconds = 1e-5;

std::vector<std::shared_ptr<JobState>> g_jobs;

void DoWork(Pause& pause) {
    try {
        pause.work();
    } catch (...) {
        pause.failure = std::current_exception();
    }
}

// Jobs that are started on the way wait for the next walk.
template<class IsDue> void ResumeEach(IsDue isDue) {
    // By index, because a resumed job may start another and so move the vector's storage.
    for (size_t i = 0, count = g_jobs.size(); i < count; ++i)
        if (isDue(*g_jobs[i])) g_jobs[i]->Resume();
}

} // namespace

Job::Handle Job::await_suspend(Handle caller) {
    // The returned handle is resumed directly. At its end the nested job hands control to the
    // caller noted here.
    m_handle.promise().state = caller.promise().state;
    m_handle.promise().caller = caller;
    return m_handle;
}

void Job::await_resume() const {
    if (m_handle.promise().failure) std::rethrow_exception(m_handle.promise().failure);
}

void Pause::await_suspend(Job::Handle job) {
    JobState& state = *job.promise().state;
    state.innermost = job;
    state.pause = this;
    state.dueTime = Time::Now(clock) + seconds;
    state.pausedInStep = Time::StepCount();
    if (until != Until::WorkDone) return;
    // Must return before shared_from_this: the state of RunAtOnce lies on the stack and has no
    // shared owner.
    if (state.atOnce) return DoWork(*this);
    // The work uses a Pause inside the coroutine's frame. The completion call holds the state, and
    // with it that frame, even when the job has been stopped and has left the list.
    Workers::Run([this] { DoWork(*this); }, [kept = state.shared_from_this()] { kept->Resume(); });
}

void Pause::await_resume() const {
    if (failure) std::rethrow_exception(failure);
}

Pause NextFrame() {
    return {};
}

Pause Seconds(float seconds, Clock clock) {
    return {.seconds = seconds, .clock = clock};
}

Pause EndOfFrame() {
    return {.until = Pause::Until::EndOfFrame};
}

Pause InWorker(std::function<void()> work) {
    return {.until = Pause::Until::WorkDone, .work = std::move(work)};
}

bool RunningJob::IsRunning() const {
    auto state = m_state.lock();
    return state && !state->IsOver();
}

void RunningJob::Stop() {
    if (auto state = m_state.lock()) state->stopped = true;
}

RunningJob StartJob(Ref<Mortal> owner, Job job) {
    auto state = std::make_shared<JobState>(std::move(job), owner);
    g_jobs.push_back(state);
    state->Resume();
    return RunningJob(state);
}

void RunAtOnce(Job job) {
    Mortal owner;
    JobState state(std::move(job), owner);
    state.atOnce = true;
    while (!state.IsOver()) state.innermost.resume();
    // The loop resumes the coroutine without Guarded, so a failure is still in the promise and is
    // thrown to the caller here.
    state.job.await_resume();
}

void Jobs::ResumeDue() {
    ResumeEach([](const JobState& job) {
        // NextFrame is due at the very time it is awaited; the step count keeps a job that paused
        // earlier in this step from going on within it.
        return job.WaitsFor(Pause::Until::Time) && job.pausedInStep < Time::StepCount() &&
               Time::Delta(job.pause->clock) > 0 && Time::Now(job.pause->clock) + ToleranceSeconds >= job.dueTime;
    });
}

void Jobs::ResumeAtEndOfFrame() {
    ResumeEach([](const JobState& job) { return job.WaitsFor(Pause::Until::EndOfFrame); });
    // Freed only after the list is whole again: the destructors of a job's locals may start jobs.
    std::vector<std::shared_ptr<JobState>> over;
    for (auto& job : g_jobs)
        if (job->IsOver()) over.push_back(std::move(job));
    std::erase(g_jobs, nullptr);
}

void Jobs::StopAll() {
    // Only marks them, so it may be called from inside a job; ResumeAtEndOfFrame lets go of them.
    for (const auto& job : g_jobs) job->stopped = true;
}
