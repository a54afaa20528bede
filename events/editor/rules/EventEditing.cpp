#include "events/editor/rules/EventEditing.h"

#include "world/events/HistoricalEventsManager.h"

#include <algorithm>

using namespace HistoricalEventsDefine;

namespace {

std::vector<EventPtr>& Events() {
    return HistoricalEventsManager::Instance().m_listEvent;
}

bool IsListed(const EventPtr& event) {
    return std::ranges::count(Events(), event) > 0;
}

int CountCalled(const std::string& name) {
    return std::ranges::count(Events(), name, &Data::Name);
}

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

bool EventEditing::IsDraft(const EventPtr& event) {
    const bool isBlank = event->Name.empty() && event->Descript.empty() && event->ListCondition.empty();
    return !isBlank && !IsListed(event);
}

// Results alone will do: such an event can follow a duel.
Outcome EventEditing::Keep(const EventPtr& event) {
    if (event->Name.empty()) return Outcome::Refused("名称不能为空!");
    if (event->Descript.empty()) return Outcome::Refused("描述不能为空!");
    if (event->ListCondition.empty()) return Outcome::Refused("请添加条件!");
    if (IsListed(event)) return {};
    if (CountCalled(event->Name) > 0) return Outcome::Refused("事件标题 " + event->Name + " 已经存在!!!");
    Events().push_back(event);
    return {};
}

// Entries do not follow to a title that another event has too: they could never be told from that one's again.
void EventEditing::Settle(const EventPtr& event, const std::string& formerName) {
    if (!event->Name.empty() && CountCalled(event->Name) == 1 && CountCalled(formerName) == 0)
        for (const EventPtr& user : Events())
            for (EventCell* cell : CellsNaming(formerName, *user)) cell->Value = event->Name;
    HistoricalEventsManager::Instance().ReserveGenerals();
}

void EventEditing::Delete(const EventPtr& event) {
    std::erase(Events(), event);
    HistoricalEventsManager::Instance().ReserveGenerals();
}

Names EventEditing::UsersOf(const EventPtr& event) {
    Names users;
    if (CountCalled(event->Name) > 1) return users;
    for (const EventPtr& user : Events())
        if (user != event && !CellsNaming(event->Name, *user).empty()) users.push_back(user->Name);
    return users;
}
