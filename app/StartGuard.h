#pragma once
#include "engine/Job.h"

#include <string>

class Canvas;

// A MOD may keep the first screens away, hide them, make them deaf or slow, or end the program. So one is noted in the
// preferences as soon as it is opened, until the player has worked two screens of the game's own, one of them with a
// way out, or has left one that he could work. The start that finds such a note asks him whether to do without that
// MOD, as does one for which he holds Shift. He is told of that key where no MOD can write.
namespace StartGuard {

// Before the MOD is opened. `notice` is what the player should read about it; mostly empty.
Job Begin(std::string& notice);
// Once the first screen is there.
void Watch();
// Another MOD is in use, or none. The window's title tells of it, and of that key.
void MeetMod();
// When the program ends in good order: who leaves a film, a poem or a screen that he could work has not fled.
void End();

inline const std::string GameTitle = "竹帛山河 · Dunmere";
// For each step's input. Who presses again and again and gets nowhere reads the title's words above all that is drawn.
void CountPresses();
void DrawHint(Canvas& canvas);

} // namespace StartGuard
