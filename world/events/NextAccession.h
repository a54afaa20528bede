#pragma once
#include "world/events/HistoricalEventsDefine.h"

// By which the player's throne passes on as the next year begins, if nothing changes until then; or none. What depends
// on luck is not foreseen.
EventPtr FindNextAccession();
std::string FindNextHeir();
