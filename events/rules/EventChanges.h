#pragma once
#include "world/Pointers.h"
#include "world/events/HistoricalEventsDefine.h"

// What an event that has happened means to the player, in a line: who has died or come, whose men are ready, who is his
// enemy, what he has got. Empty when it changes nothing for him.
std::string ChangesForPlayer(const HistoricalEventsDefine::Data& event);

// The king whom its picture shows: who is crowned, gets a gift or has to decide. Empty when that is anybody.
std::string RulerIn(const HistoricalEventsDefine::Data& event);

// The player's that would lose their last general by it.
Names PlacesDesertedBy(const HistoricalEventsDefine::Data& event);
// What he should know of them before he lets it happen. Empty when there are none.
std::string WordOnDeserted(const HistoricalEventsDefine::Data& event);
