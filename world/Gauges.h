#pragma once
#include "world/Pointers.h"

namespace Utility {

// These count over a second of game time, so that his gauges run. What else he gains or loses meanwhile is kept.
void AddGeneralHP(GeneralPtr general, int amount);
void ReduceGeneralMP(GeneralPtr general, int amount);

} // namespace Utility
