#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"
#include "world/events/HistoricalEventsDefine.h"

// Changes to the list of events of the current world.
namespace EventEditing {

// It has happened, and cannot again.
bool IsFinished(const HistoricalEventsDefine::Data& event);

// Something is written, but the list does not have it: it goes when the player leaves it.
bool IsDraft(const EventPtr& event);
// Checks the event, and appends it to the list unless it is there.
Outcome Keep(const EventPtr& event);
// After an event was edited, however that ended: entries that named it follow to its new name, and the generals whom
// events are to bring in are reserved anew.
void Settle(const EventPtr& event, const std::string& formerName);
void Delete(const EventPtr& event);
// The other events that name it, and would miss it.
Names UsersOf(const EventPtr& event);

} // namespace EventEditing
