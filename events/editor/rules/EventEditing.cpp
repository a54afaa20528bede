/*
 * Edits the current world's event list, where an event's title is also what the entries of other
 * events use to point at it. Keep checks an event and appends a new one. Settle follows an edit
 * and moves those references to a changed title. Delete and PutBack form a pair through the place
 * that the first returns and the second takes. Compare and BringBack match a given set of events
 * to the list by title.
 */
#include "events/editor/rules/EventEditing.h"

#include "world/events/EventXml.h"
#include "world/events/HistoricalEventsManager.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

using namespace HistoricalEventsDefine;

namespace {

std::vector<EventPtr>& Events() {
    return HistoricalEventsManager::Instance().m_listEvent;
}

int CountCalled(const std::string& name) {
    return std::ranges::count(Events(), name, &Data::Name);
}

EventPtr FindCalled(const std::string& title) {
    const auto event = std::ranges::find(Events(), title, &Data::Name);
    return event == Events().end() ? nullptr : *event;
}

// Two events count as the same when this raw XML is equal, so whatever WriteEvent leaves out is no
// difference.
std::string ContentOf(const Data& event) {
    pugi::xml_document document;
    WriteEvent(document.append_child("HistoryEvents"), event);
    std::ostringstream text;
    document.print(text, "", pugi::format_raw);
    return text.str();
}

// Looks through the members of each entry's actual record and picks those of type EventCell at
// compile time. An empty name matches nothing. The pointers lead into user's entries and are good
// until ListCondition changes.
std::vector<EventCell*> CellsNaming(const std::string& name, Data& user) {
    std::vector<EventCell*> cells;
    for (ConditionData& entry : user.ListCondition)
        VisitRecord(entry, [&]<class Record>(Record& record) {
            ForEachDataMember<Record>([&]<class Cell>(const char*, Cell Record::*cell) {
                if constexpr (std::is_same_v<Cell, EventCell>)
                    if (!name.empty() && (record.*cell).Particular() == name) cells.push_back(&(record.*cell));
            });
        });
    return cells;
}

} // namespace

bool EventEditing::IsFinished(const Data& event) {
    return event.IsHappen && !event.IsRepeat;
}

bool EventEditing::IsListed(const EventPtr& event) {
    return std::ranges::count(Events(), event) > 0;
}

bool EventEditing::IsDraft(const EventPtr& event) {
    const bool isBlank = event->Name.empty() && event->Descript.empty() && event->ListCondition.empty();
    return !isBlank && !IsListed(event);
}

// Results alone will do: such an event can follow a duel.
Outcome EventEditing::Keep(const EventPtr& event) {
    if (event->Name.empty()) return Outcome::Refused("名称不能为空!");
    if (event->Descript.empty()) return Outcome::Refused("描述不能为空!");
    if (event->ListCondition.empty()) return Outcome::Refused("请添加条件!");
    // The checks above hold for a listed event too, but the title check below would count the
    // event itself.
    if (IsListed(event)) return {};
    if (CountCalled(event->Name) > 0) return Outcome::Refused("事件标题 " + event->Name + " 已经存在!!!");
    Events().push_back(event);
    return {};
}

// Entries do not follow to a title that another event has too: they could never be told from that one's again.
void EventEditing::Settle(const EventPtr& event, const std::string& formerName) {
    // The event bears its new title by now, so a count of 1 is the event itself. If another event
    // still has the former title, cells that name it may mean that one and stay as they are. An
    // unchanged title is still counted once, which skips the loop.
    if (!event->Name.empty() && CountCalled(event->Name) == 1 && CountCalled(formerName) == 0)
        for (const EventPtr& user : Events())
            for (EventCell* cell : CellsNaming(formerName, *user)) cell->Value = event->Name;
    HistoricalEventsManager::Instance().ReserveGenerals();
}

size_t EventEditing::Delete(const EventPtr& event) {
    // Found before the erase. For an event that is not listed this is the list's size.
    const size_t place = std::ranges::find(Events(), event) - Events().begin();
    std::erase(Events(), event);
    HistoricalEventsManager::Instance().ReserveGenerals();
    return place;
}

void EventEditing::PutBack(const EventPtr& event, size_t place) {
    // The list may have become shorter since the deletion, so a place beyond its end appends.
    Events().insert(Events().begin() + std::min(place, Events().size()), event);
    HistoricalEventsManager::Instance().ReserveGenerals();
}

bool EventEditing::IsSame(const Data& one, const Data& other) {
    return ContentOf(one) == ContentOf(other);
}

void EventEditing::ChangeBack(const EventPtr& event, Data former) {
    // Copied before the content is overwritten, because Settle then treats the present title as
    // the former one and leads references back.
    const std::string presentName = event->Name;
    *event = std::move(former);
    Settle(event, presentName);
}

Names EventEditing::UsersOf(const EventPtr& event) {
    Names users;
    // While another event shares the title, references still find one of that name.
    if (CountCalled(event->Name) > 1) return users;
    for (const EventPtr& user : Events())
        if (user != event && !CellsNaming(event->Name, *user).empty()) users.push_back(user->Name);
    return users;
}

EventEditing::ChangedEvents EventEditing::Compare(const std::vector<EventPtr>& own) {
    ChangedEvents events;
    for (const EventPtr& event : own) {
        const EventPtr present = FindCalled(event->Name);
        if (!present)
            events.missing.push_back(event->Name);
        else if (!IsSame(*present, *event))
            events.changed.push_back(event->Name);
    }
    return events;
}

EventPtr EventEditing::BringBack(const std::vector<EventPtr>& own, const std::string& title) {
    // Stays one behind the last earlier event of own that the list has. With own A, B, C and a
    // list A, C, the missing B goes in at 1, between them.
    size_t place = 0;
    for (const EventPtr& event : own) {
        EventPtr present = FindCalled(event->Name);
        if (event->Name == title) {
            if (!present) present = *Events().insert(Events().begin() + place, std::make_shared<Data>());
            *present = *event;
            HistoricalEventsManager::Instance().ReserveGenerals();
            return present;
        }
        if (present) place = std::ranges::find(Events(), present) - Events().begin() + 1;
    }
    return nullptr;
}
