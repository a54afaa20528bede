#pragma once
#include "editors/mod/rules/TableMap.h"

// The game's flags have their word painted on them. Whoever copies or renames one gets a picture with the new word.
// The picture is staged; the rows are still to be stored.
void PaintSigns(const TableMap& formerly, TableMap& flags);
