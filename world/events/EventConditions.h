#pragma once
#include "world/events/HistoricalEventsDefine.h"

class HistoricalEventsManager;

// Whether the event has conditions and they all hold in the current world. They are tested in order until one fails.
// Asking is not free: a test may draw a random number or take one of the manager's flags, also when a later one fails.
bool TestConditions(const HistoricalEventsDefine::Data& event, HistoricalEventsManager& manager);

// False once its year has passed, or when a ruler or an event that it waits for will not come any more, and no duel or
// answer leads to it. `toCome`: the events that may bring them.
bool MayHappen(const HistoricalEventsDefine::Data& event, const std::vector<EventPtr>& toCome);
