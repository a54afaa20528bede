#pragma once
#include "engine/Job.h"

#include <string>

// A MOD may keep the first screens away, or deaf, or take seconds for each frame, or end the program. So a start with
// one is noted in the preferences until the player could work two screens of the game's own, and the start that finds
// such a note does without that MOD. If only buttons of the MOD answered, it may be meant so, and the player is asked;
// also when the start menu had no way to another MOD, and when he holds Shift. The window's title, where no MOD can
// write, tells him of that key.
namespace StartGuard {

// Before the MOD is opened. `notice` is what the player should read about it; mostly empty.
Job Begin(std::string& notice);
// While film and poem play: who sees them and closes the window has not fled from the MOD.
Job ExcuseLeaving();
// From the first screen on, until the player has acted on it and on another one.
void Watch();
// The window's, with the MOD in use.
std::string Title();

} // namespace StartGuard
