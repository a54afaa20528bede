#pragma once

// Game is scaled, and stands still in a pause. Real never does: it is the interface's. Unpaused counts real seconds,
// but stands still with the game: for what the game's speed must not shorten, and a pause must not let happen. All
// advance only from step to step, so a test that drives the steps drives them too.
enum class Clock { Game, Unpaused, Real };

namespace Time {

double Now(Clock clock);  // seconds since the start
float Delta(Clock clock); // seconds that the present step lasts; 0 while it stands still

float Scale();
void SetScale(float scale); // 0: the game stands still; holds from the next step on
void Hold(bool isHeld);     // it stands still at any scale, whoever sets that meanwhile

long StepCount();

// For the frame.
void Advance(float realSeconds);
void Reset();

} // namespace Time
