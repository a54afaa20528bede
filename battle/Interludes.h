#pragma once
#include "world/Interlude.h"

// Leaves the campaign for that screen. False when it cannot be entered: then nothing has been interrupted.
bool BeginInterlude(Interlude::Kind kind, const std::string& screen);

// Settles what is under way, and answers what it was. The capital and the map call this as they are entered, so it ends
// once whichever way the campaign has come back.
Interlude::Kind EndInterlude();
