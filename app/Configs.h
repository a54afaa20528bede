#pragma once
#include "core/Outcome.h"

// Runs the scripts and loads the wallet and the tables of the MOD that is open, at the start and at each change of MOD.
// Refused when no campaign can be begun with it. Either way the text lists what is wrong, a line each.
Outcome LoadConfigs();
