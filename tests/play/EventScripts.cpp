// For plays that need events of their own.
#include "core/script/Bind.h"
#include "world/Invariants.h"
#include "world/events/HistoricalEventsManager.h"

#include <pugixml.hpp>

namespace {

void AddEvent(const std::string& xml) {
    pugi::xml_document document;
    // A failed parse ends here, as a script error, before the manager has been given anything.
    if (!document.load_string(xml.c_str())) throw std::runtime_error("the event is no XML");
    // By default the parser drops declaration and comments, so the first child is the root
    // element.
    HistoricalEventsManager::Instance().LoadEvents(document.first_child());
}

// Asks IsHappen anew at each call, so a title is gone once its event has happened.
Names EventsToCome() {
    Names titles;
    for (const EventPtr& event : HistoricalEventsManager::Instance().m_listEvent)
        if (!event->IsHappen) titles.push_back(event->Name);
    return titles;
}

} // namespace

SCRIPT_MORE(play) {
    script.Add("add_event", AddEvent);
    script.Add("events_to_come", EventsToCome);
    script.Add("inspect", [] { WorldInspector::Instance().Inspect("in the play"); });
}
