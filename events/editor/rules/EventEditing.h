#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"
#include "world/events/HistoricalEventsDefine.h"

// Changes to the list of events of the current world.
namespace EventEditing {

// It has happened, and cannot again.
bool IsFinished(const HistoricalEventsDefine::Data& event);

bool IsListed(const EventPtr& event);
// Something is written, but the list does not have it: it goes when the player leaves it.
bool IsDraft(const EventPtr& event);
// Checks the event, and appends it to the list unless it is there.
Outcome Keep(const EventPtr& event);
// After an event was edited, however that ended: entries that named it follow to its new name, and the generals whom
// events are to bring in are reserved anew.
void Settle(const EventPtr& event, const std::string& formerName);
// Answers where it stood.
size_t Delete(const EventPtr& event);
// Takes a deleted one back, even if another has its title by now.
void PutBack(const EventPtr& event, size_t place);
bool IsSame(const HistoricalEventsDefine::Data& one, const HistoricalEventsDefine::Data& other);
// Gives an edited one its former content back.
void ChangeBack(const EventPtr& event, HistoricalEventsDefine::Data former);
// The other events that name it, and would miss it.
Names UsersOf(const EventPtr& event);

// The titles of the game's own events that the list lacks, and of those that it has with other content.
struct ChangedEvents {
    Names missing, changed;
};
ChangedEvents Compare(const std::vector<EventPtr>& own);
// Answers that event, as the game has it. One that was missing comes after the one that it follows there.
EventPtr BringBack(const std::vector<EventPtr>& own, const std::string& title);

} // namespace EventEditing
