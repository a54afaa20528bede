#pragma once
#include "core/Outcome.h"

// Reads GamePublic's ListHeChengException, the items that the forge must leave alone, from "Exception.txt" among the
// saved games of the MOD in use. It follows each loading of the tables.
void LoadExceptionItems();
Outcome SaveExceptionItems();
