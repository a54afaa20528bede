#pragma once
#include "world/events/HistoricalEventsDefine.h"

// What an event that has happened means to the player, in a line: who has died or come, whose men are ready, who is his
// enemy, what he has got. Empty when it changes nothing for him.
std::string ChangesForPlayer(const HistoricalEventsDefine::Data& event);

// What he should know before he lets it happen: which of his places would lose its last general. Empty when none would.
std::string WordOnDeserted(const HistoricalEventsDefine::Data& event);
