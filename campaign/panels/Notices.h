#pragma once
#include "engine/Geometry.h"
#include "engine/Object.h"

#include <string>
#include <vector>

class FloatTipsControl;

// Moves a view that tells of something in this area aside, by the first of these ways, in canvas units, on which it
// hides least of the map: of what it speaks of, then of what is the player's, then of what he looks at.
void StandAside(Object& view, const Rect& area, const std::string& words, const std::vector<float>& ways);
// The same for what lies at the top of the screen, between the clock and the right edge.
void PlaceAtTop(Object& view, const Rect& area, const std::string& words);
// A tip, if the screen shows the map.
void PlaceTip(FloatTipsControl& tip);
