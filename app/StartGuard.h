#pragma once
#include "engine/Job.h"

// A MOD may keep the first screen away, or deaf, or end the program. So a start with one is noted in the preferences
// until the player could press a button, and the start that finds such a note does without that MOD.
namespace StartGuard {

// Before the MOD is opened. Answers what the player should read when the last start has failed; else nothing.
std::string Begin();
// While film and poem play: who sees them and closes the window has not fled from the MOD.
Job ExcuseLeaving();
// From the first screen on, until the player has acted on it.
Job Watch();

} // namespace StartGuard
