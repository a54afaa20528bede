#include "engine/Frame.h"

#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/Tween.h"
#include "engine/Workers.h"

#include <algorithm>

namespace {

bool g_isQuitting = false;

} // namespace

void Frame::Step(float seconds, const Stages& stages) {
    Time::Advance(std::min(seconds, LongestStepSeconds));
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
        Step(0);
        Workers::WaitForAll();
    } while (!Scene::Roots().empty());
    Time::Reset();
    g_isQuitting = false;
}
