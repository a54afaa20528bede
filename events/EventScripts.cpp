#include "core/script/Bind.h"
#include "engine/view/Text.h"
#include "events/HistoricalEventsHappenControl.h"
#include "events/rules/EventChanges.h"
#include "world/events/HistoricalEventsManager.h"
#include "world/events/NextAccession.h"

SCRIPT_CLASS(HistoricalEventsHappenControl)

namespace {

// Scripts name the events that they want told. Telling changes nothing.
void PutInLine(const std::vector<std::string>& titles) {
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    for (const std::string& title : titles)
        if (const EventPtr event = events.FindEvent(title); event && !Holds(events.m_listHappenEvent, event))
            events.m_listHappenEvent.push_back(event);
}

} // namespace

SCRIPT_MORE(HistoricalEventsHappenControl) {
    script.Method("Init", [](HistoricalEventsHappenControl&, std::vector<std::string> titles) { PutInLine(titles); });
    script.Add("Show", [](std::vector<std::string> titles) {
        PutInLine(titles);
        HistoricalEventsHappenControl::Show();
    });
    // Which of the player's places GamePublic.NextHeir will find without a general.
    script.Add("PlacesLostToNextHeir", [] {
        const EventPtr accession = FindNextAccession();
        return accession ? PlacesDesertedBy(*accession) : Names();
    });
}
