#pragma once
#include "world/events/HistoricalEventsDefine.h"

// What an event that has happened means to the player, in a line: who has died or come, whose men are ready, who is his
// enemy, what he has got. Empty when it changes nothing for him.
std::string ChangesForPlayer(const HistoricalEventsDefine::Data& event);
