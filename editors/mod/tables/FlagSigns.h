#pragma once
#include "editors/mod/rules/TableMap.h"
#include "engine/Geometry.h"

// Of a flag on the map, in units; from its lower left corner.
constexpr Vec2 FlagSize{25, 27}, FootOfPole{2, 2};

// The game's flags have their word painted on them. Whoever copies or renames one gets a picture with the new word.
// The picture is staged; the rows are still to be stored.
void PaintSigns(const TableMap& formerly, TableMap& flags);
