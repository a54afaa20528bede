#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "world/events/HistoricalEventsDefine.h"

// What becomes of a historical event once its conditions hold.
struct StoryEvents : Singleton<StoryEvents> {
    Handler<EventPtr> carryOut; // applies its results
    Callback show;              // tells the manager's m_listHappenEvent, unless it is at it already
};
