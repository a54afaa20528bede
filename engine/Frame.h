#pragma once
#include <functional>

// One step of everything, in this order: input and widget events; start calls, then frame calls of components; jobs
// that are due; tweens; late calls; layout and drawing; workers' results and end-of-frame jobs; freeing what was
// destroyed. A component that comes later in the step gets its start call before anything is drawn.
namespace Frame {

constexpr float StepSeconds = 1.0f / 30;
constexpr float LongestStepSeconds = 0.1f; // what a step counts after a stall

// What the window adds to a step; rules are tested without.
struct Stages {
    std::function<void()> input, draw;
};

void Step(float seconds = StepSeconds, const Stages& stages = {});

// Asks the program to end after this step.
void Quit();
bool IsQuitting();

// Lets the workers finish, ends every object, job and tween, and sets the clocks back.
void Reset();

} // namespace Frame
