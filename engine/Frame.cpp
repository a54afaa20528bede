/*
 * Moves the program forward by one step of fixed length, and works out from the wall clock how
 * many steps are due. Step and Reset both go through Advance, so the teardown passes the same
 * start, delivery and freeing calls as a normal step.
 */
#include "engine/Frame.h"

#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/Shared.h"
#include "engine/Tween.h"
#include "engine/Workers.h"

#include <algorithm>
#include <utility>

namespace {

bool g_isQuitting = false, g_isHurried = false, g_isNextHurried = false;

void Advance(float seconds, const Frame::Stages& stages) {
    Time::Advance(seconds);
    if (stages.input) Guarded("input", stages.input);
    Scene::StartComponents();
    Scene::StepComponents();
    Jobs::ResumeDue();
    StepTweens();
    Scene::LateStepComponents();
    Scene::StartComponents();
    if (stages.draw) Guarded("drawing", stages.draw);
    // Before the end-of-frame jobs: a job that goes on here and then awaits EndOfFrame still gets
    // there in this step.
    Workers::DeliverFinished();
    Jobs::ResumeAtEndOfFrame();
    Scene::StartComponents(); // frames are drawn between the steps too
    Scene::FreeDestroyed();
    FreeKept();
}

} // namespace

void Frame::Step(const Stages& stages) {
    // Hurry during one step marks the following one only, which has to ask again to prolong it.
    g_isHurried = std::exchange(g_isNextHurried, false);
    Advance(StepSeconds, stages);
}

void Frame::Hurry() {
    g_isNextHurried = true;
}

bool Frame::IsNextHurried() {
    return g_isNextHurried;
}

bool Frame::IsHurried() {
    return g_isHurried;
}

int Frame::Pace::TakeDue(double now) {
    const int due = int((now - m_lastStep) / StepSeconds);
    // Counts the lost steps as taken too. After 0.51 s due is 15, of which 3 are returned and 12
    // dropped; the remaining 0.01 s stays for Blend.
    m_lastStep += due * double(StepSeconds);
    return std::min(due, MostStepsAtOnce);
}

float Frame::Pace::Blend(double now) const {
    return std::clamp(float(now - m_lastStep) / StepSeconds, 0.0f, 1.0f);
}

void Frame::Quit() {
    g_isQuitting = true;
}

bool Frame::IsQuitting() {
    return g_isQuitting;
}

void Frame::Reset() {
    Workers::WaitForAll();
    do { // what ends may begin something new
        Scene::DestroyAll();
        Jobs::StopAll();
        StopAllTweens();
        // StopAll only marks the jobs; this step of no length drops them and frees the destroyed
        // objects.
        Advance(0, {});
        Workers::WaitForAll();
    } while (!Scene::Roots().empty());
    Time::Reset();
    g_isQuitting = g_isHurried = g_isNextHurried = false;
}
