#pragma once
#include "world/events/HistoricalEventsDefine.h"

// Whether it names the player, one of his generals or places, or gives him something.
bool ConcernsPlayer(const HistoricalEventsDefine::Data& event);

// The scripts may tell an event themselves, in fewer words than a scene.
bool IsToldByScripts(const HistoricalEventsDefine::Data& event);

// By which the player's throne passes on as the next year begins, if nothing changes until then; or none. What depends
// on luck is not foreseen.
EventPtr FindNextAccession();
std::string FindNextHeir();
