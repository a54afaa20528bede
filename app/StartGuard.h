#pragma once
#include "engine/Job.h"

#include <string>

// A MOD may keep the first screens away, or deaf, or take seconds for each frame, or end the program. So a start with
// one is noted in the preferences until the player could work two screens of the game's own, with a way to the list of
// MODs on the start menu. The start that finds such a note asks him whether to do without that MOD, as does one for
// which he holds Shift. The window's title, where no MOD can write, tells him of that key.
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
