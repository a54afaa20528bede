#pragma once
#include "world/Pointers.h"

// What a MOD lacks comes from the game, whose tables name the game's own items, magics and models. These two make them
// agree with tables that an import has staged; the caller saves the pack.
namespace BuiltInTables {

// For these keys of tables converted from INI files. A sheet of models keeps the game's rows for the numbers that it
// does not have: troop kinds and effects name them.
void CompleteSheets(const Names& tables);

// For all imported keys. Where Item, Magic or Wise is among them, the tables that name their rows forget those that are
// gone, and new items get a price and a figure. A table that the modder has written or edited stays as it is.
// Answers how many were changed.
int FitToCatalogue(const Names& imported);

} // namespace BuiltInTables
