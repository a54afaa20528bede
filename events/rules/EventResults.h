#pragma once
#include "world/events/HistoricalEventsDefine.h"

// Applies the event's results in their order. One that cannot be is logged and passed over: as an error when it names
// something that the campaign has never had, as a warning when history has only taken another way.
void CarryOutResults(EventPtr event);
