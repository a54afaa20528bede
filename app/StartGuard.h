#pragma once
#include "engine/Job.h"

#include <string>

class Canvas;

// A MOD may keep the first screens away, or deaf, or take seconds for each frame, or end the program. So a start with
// one is noted in the preferences until the player has worked two screens of the game's own, with a way to the list of
// MODs on the start menu, or has left one that he could work. The start that finds such a note asks him whether to do
// without that MOD, as does one for which he holds Shift. He is told of that key where no MOD can write.
namespace StartGuard {

// Before the MOD is opened. `notice` is what the player should read about it; mostly empty.
Job Begin(std::string& notice);
// From the first screen on, until the player has acted on it and on another one.
void Watch();
// When the program ends in good order: who leaves a film, a poem or a screen that he could work has not fled.
void End();

inline const std::string GameTitle = "竹帛山河 · Dunmere";
// Adds the MOD in use, and that key, to the window's title.
void NameMod();
// In full screen nobody sees the title, so for a while its words stand above all that is drawn.
void DrawHint(Canvas& canvas);

} // namespace StartGuard
