#include "engine/Frame.h"

#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/Shared.h"
#include "engine/Tween.h"
#include "engine/Workers.h"

#include <algorithm>

namespace {

bool g_isQuitting = false;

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
    Workers::DeliverFinished();
    Jobs::ResumeAtEndOfFrame();
    Scene::StartComponents(); // frames are drawn between the steps too
    Scene::FreeDestroyed();
    FreeKept();
}

} // namespace

void Frame::Step(const Stages& stages) {
    Advance(StepSeconds, stages);
}

int Frame::Pace::TakeDue(double now) {
    const int due = int((now - m_lastStep) / StepSeconds);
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
        Advance(0, {});
        Workers::WaitForAll();
    } while (!Scene::Roots().empty());
    Time::Reset();
    g_isQuitting = false;
}
