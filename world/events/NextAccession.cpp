/*
 * Looks ahead to the event that would replace the player's king at the new year. It tests the
 * conditions on the current world with only the date moved, and takes the first event in list
 * order that fits.
 */
#include "world/events/NextAccession.h"

#include "world/World.h"
#include "world/events/EventConditions.h"
#include "world/events/HistoricalEventsManager.h"

using namespace HistoricalEventsDefine;

namespace {

// At the new year.
bool IsForeseen(const Data& event) {
    World& world = World::Current();
    const auto isLuck = [](const ConditionData& entry) {
        return entry.Get<RandomData>() || entry.Get<GameFinishData>() || entry.Get<GameOverData>();
    };
    // Refused before the test, which could otherwise use up the flags for a finished or lost game.
    if (std::ranges::any_of(event.ListCondition, isLuck)) return false;
    // From year 200, month 7, the test sees year 201, month 0; both are put back before returning.
    const int month = std::exchange(world.CurrentMonth, 0);
    ++world.CurrentYear;
    const bool willHappen = TestConditions(event, HistoricalEventsManager::Instance());
    --world.CurrentYear;
    world.CurrentMonth = month;
    return willHappen;
}

// The player's.
const KingUpData* SuccessionIn(const Data& event) {
    for (const ConditionData& entry : event.ListCondition)
        if (const auto* succession = entry.Get<KingUpData>();
            succession && succession->OldKingName.Value == World::Current().CurrentKing)
            return succession;
    return nullptr;
}

} // namespace

EventPtr FindNextAccession() {
    for (const EventPtr& event : HistoricalEventsManager::Instance().m_listEvent)
        if ((!event->IsHappen || event->IsRepeat) && SuccessionIn(*event) && IsForeseen(*event)) return event;
    return nullptr;
}

std::string FindNextHeir() {
    const EventPtr event = FindNextAccession();
    // FindNextAccession returns only events that hold such a succession, so the pointer is not
    // null.
    return event ? SuccessionIn(*event)->NewKingName.Value : "";
}
