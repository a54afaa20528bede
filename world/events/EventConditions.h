#pragma once
#include "world/events/HistoricalEventsDefine.h"

class HistoricalEventsManager;

// Whether the event has conditions and they all hold in the current world. They are tested in order until one fails;
// a test may draw a random number or take one of the manager's flags, also when a later one fails.
bool ConditionsHold(const HistoricalEventsDefine::Data& event, HistoricalEventsManager& manager);
