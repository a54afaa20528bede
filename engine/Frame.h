#pragma once
#include <functional>

// One step of everything, in this order: input and widget events; start calls, then frame calls of components; jobs
// that are due; tweens; late calls; layout and drawing; workers' results and end-of-frame jobs; freeing what was
// destroyed. A component that comes later in the step gets its start call before anything is drawn.
namespace Frame {

constexpr float StepSeconds = 1.0f / 30;

// What the window adds to a step; rules are tested without.
struct Stages {
    std::function<void()> input, draw;
};

// Always counts StepSeconds, however long it takes: so a stall never changes what happens.
void Step(const Stages& stages = {});

// Asks that the next step follow at once, unseen and unheard: for what nobody wants to wait for. The program still
// shows how it goes now and then.
void Hurry();
bool IsNextHurried();
bool IsHurried(); // the present step

// Keeps the steps in time with the wall's clock, whose seconds it is given.
class Pace {
public:
    static constexpr int MostStepsAtOnce = 3; // the rest of a stall is lost

    explicit Pace(double now) : m_lastStep(now - StepSeconds) {}
    // How many steps to take now.
    int TakeDue(double now);
    // How much of the time until the next step has passed, 0 to 1.
    float Blend(double now) const;
    double NextStep() const { return m_lastStep + StepSeconds; }

private:
    double m_lastStep;
};

// Asks the program to end after this step.
void Quit();
bool IsQuitting();

// Lets the workers finish, ends every object, job and tween, and sets the clocks back.
void Reset();

} // namespace Frame
