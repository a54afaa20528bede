#pragma once

// Two clocks, never mixed: the game's, which is scaled and may stand still, and the real one for the interface.
// Both advance only from step to step, so a test that drives the steps drives them too.
enum class Clock { Game, Real };

namespace Time {

double Now(Clock clock);  // seconds since the start
float Delta(Clock clock); // seconds that the present step lasts

float Scale();
void SetScale(float scale); // 0: the game stands still; holds from the next step on

long StepCount();

// For the frame.
void Advance(float realSeconds);
void Reset();

} // namespace Time
