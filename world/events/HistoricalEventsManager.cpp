/*
 * Keeps the events of one world, picks the one that is due, and holds those that have happened
 * until they are told. CheckEvents opens a round by emptying m_happenedSinceCheck;
 * CheckFollowingEvents, FollowDuel and FollowAnswer carry the same round on. They hand an event to
 * OnEventHappn, which marks it, has StoryEvents carry it out and appends it to m_listHappenEvent,
 * from where TellEvents starts the showing. Alongside, adding events fills the list of reserved
 * generals, and FollowNames renews the names in both.
 */
#include "world/events/HistoricalEventsManager.h"

#include "config/LuaDataManager.h"
#include "core/pack/Dm02ToModHandler.h"
#include "world/EraInPlay.h"
#include "world/Options.h"
#include "world/StoryEvents.h"
#include "world/World.h"
#include "world/events/EraEvents.h"
#include "world/events/EventConditions.h"
#include "world/events/EventXml.h"

using namespace HistoricalEventsDefine;

namespace {

// A duel or a question may lead back to itself, but not for ever.
constexpr int MostTimesInARow = 3;

// A name that finds no general stays as it is.
void FollowName(std::string& name) {
    if (const GeneralPtr general = DataManager::Instance().Generals.ValueOr(name)) name = general->Name;
}

void FollowNamesIn(Data& event) {
    for (ConditionData& entry : event.ListCondition)
        VisitRecord(entry, []<class Record>(Record& record) {
            // King cells are looked up among the generals as well; cities, items, flags and
            // references to events keep their text.
            ForEachDataMember<Record>([&]<class Cell>(const char*, Cell Record::*member) {
                if constexpr (std::is_same_v<Cell, GeneralCell> || std::is_same_v<Cell, KingCell>)
                    FollowName((record.*member).Value);
            });
        });
}

bool IsSpent(const Data& event) {
    return event.IsHappen && !event.IsRepeat;
}

} // namespace

HistoricalEventsManager& HistoricalEventsManager::Instance() {
    return World::Current().Part<HistoricalEventsManager>();
}

bool HistoricalEventsManager::IsReserved(const std::string& general) const {
    // The list is not shortened when an event happens, so a hit only means that the slower search
    // below is needed.
    if (!Holds(m_listGeneralStatus, general)) return false;
    const auto bringsHim = [&](const ConditionData& entry) {
        const auto* joining = entry.Get<GeneralStatusData>();
        return joining && joining->Name.Value == general;
    };
    return std::ranges::any_of(
        EventsToCome(), [&](const EventPtr& event) { return std::ranges::any_of(event->ListCondition, bringsHim); });
}

// One that cannot happen any more takes along those that wait for it.
std::vector<EventPtr> HistoricalEventsManager::EventsToCome() const {
    std::vector<EventPtr> toCome = m_listEvent, former;
    std::erase_if(toCome, [](const EventPtr& event) { return IsSpent(*event); });
    // If B waits for A, C for B, and A cannot happen, one pass drops A, the next B, the next C,
    // and a last one finds nothing more. Each pass tests against the copy, because erase_if shifts
    // the elements of toCome as it goes. The list only shrinks, so equal sizes mean equal lists.
    while (toCome.size() != former.size()) {
        former = toCome;
        std::erase_if(toCome, [&](const EventPtr& event) { return !MayHappen(*event, former); });
    }
    return toCome;
}

void HistoricalEventsManager::ReserveGeneralsOf(const Data& event) {
    if (IsSpent(event)) return;
    for (const ConditionData& entry : event.ListCondition)
        if (const auto* joining = entry.Get<GeneralStatusData>(); joining && !joining->Name.Value.empty())
            m_listGeneralStatus.push_back(joining->Name.Value);
}

void HistoricalEventsManager::ReserveGenerals() {
    m_listGeneralStatus.clear();
    for (const EventPtr& event : m_listEvent) ReserveGeneralsOf(*event);
}

void HistoricalEventsManager::FollowNames() {
    for (const EventPtr& event : m_listEvent) FollowNamesIn(*event);
    for (std::string& name : m_listGeneralStatus) FollowName(name);
    FollowName(m_soloData.Name1.Value);
    FollowName(m_soloData.Name2.Value);
}

// Names are followed first, so that the reservation is made under the general's present name.
void HistoricalEventsManager::Add(Data event) {
    FollowNamesIn(event);
    ReserveGeneralsOf(event);
    m_listEvent.push_back(std::make_shared<Data>(std::move(event)));
}

void HistoricalEventsManager::LoadTimesEvents(int era, ContentErrors& errors) {
    *this = {};
    for (Data& event : ReadEraEvents(era, EraInPlay::Tables(), errors)) Add(std::move(event));
}

void HistoricalEventsManager::LoadEvents(pugi::xml_node element) {
    Add(ReadEvent(element, [&](pugi::xml_node, const std::string& what) {
        Log::Error(std::string("event \"") + element.attribute("Name").value() + "\": " + what);
    }));
}

void HistoricalEventsManager::SaveEvents(pugi::xml_node parent) const {
    for (const EventPtr& event : m_listEvent) WriteEvent(parent.append_child("HistoryEvents"), *event);
}

EventPtr HistoricalEventsManager::FindEvent(const std::string& name) const {
    const auto event = std::ranges::find(m_listEvent, name, &Data::Name);
    if (event != m_listEvent.end()) return *event;
    Log::Error("there is no event \"" + name + "\"");
    return nullptr;
}

bool HistoricalEventsManager::CheckEvents() {
    m_happenedSinceCheck.clear();
    return CheckFollowingEvents();
}

bool HistoricalEventsManager::CheckFollowingEvents() {
    // With scenes switched off nothing new happens, and the answer is false even if events are
    // still in line.
    if (!Options::Current().IsShowScene) return false;
    const auto due = std::ranges::find_if(m_listEvent, [&](const EventPtr& event) {
        // This comes before the conditions, since testing them can use up a flag such as
        // IsGameFinish that a later event needs.
        const bool isPassedOver = IsSpent(*event) || std::ranges::count(m_happenedSinceCheck, event);
        return !isPassedOver && TestConditions(*event, *this);
    });
    if (due != m_listEvent.end()) OnEventHappn(*due);
    // Also true when nothing was due now but earlier events still wait.
    return !m_listHappenEvent.empty();
}

void HistoricalEventsManager::OnEventHappn(EventPtr event) {
    // Set before the results are carried out, so that IsReserved no longer counts an event that
    // cannot repeat.
    event->IsHappen = true;
    m_happenedSinceCheck.push_back(event);
    StoryEvents::Instance().carryOut(event);
    m_listHappenEvent.push_back(event);
}

EventPtr HistoricalEventsManager::FindSequel(const EventCell& cell) const {
    const std::string name = cell.Particular();
    const EventPtr sequel = name.empty() ? nullptr : FindEvent(name);
    // Counts all times since CheckEvents, not only consecutive ones: with two behind it the sequel
    // is returned, with three it is not. A null sequel counts zero and comes back as null.
    return std::ranges::count(m_happenedSinceCheck, sequel) < MostTimesInARow ? sequel : nullptr;
}

void HistoricalEventsManager::FollowDuel(bool hasWon) {
    // Cleared before the sequel happens, because that one may ask for a duel of its own.
    IsSoloMode = false;
    if (const EventPtr sequel = FindSequel(hasWon ? m_soloData.Success : m_soloData.Fail))
        OnEventHappn(sequel);
    else
        CheckFollowingEvents();
}

void HistoricalEventsManager::FollowAnswer(const Data& event, bool isYes) {
    const ChoiceData* choice = event.Find<ChoiceData>();
    const EventPtr sequel = choice ? FindSequel(isYes ? choice->YesEvent : choice->NoEvent) : nullptr;
    if (!sequel) return;
    OnEventHappn(sequel);
    // OnEventHappn has put the sequel last, so A, B, C becomes C, A, B.
    std::ranges::rotate(m_listHappenEvent, m_listHappenEvent.end() - 1); // it is told before whatever else is in line
}

bool HistoricalEventsManager::TellEvents() {
    if (m_listHappenEvent.empty()) return false;
    // If nothing can show them, the events are dropped untold, though their results stand. This
    // call still returns true, and the next one false.
    if (const Callback& show = StoryEvents::Instance().show; !show || !show()) m_listHappenEvent.clear();
    return true;
}

bool HistoricalEventsManager::IsCondition(ConditionType type) {
    // Stays false for types without a record, such as AwardStart.
    bool isCondition = false;
    ForEachKind([&]<class Record>() {
        if (Record::Kind.type == type) isCondition = Record::Kind.role == Role::Condition;
    });
    return isCondition;
}

Names HistoricalEventsManager::EventPictures() {
    constexpr std::string_view Root = "SHAPE/", Folder = "SHAPE/SCENE/";
    Names pictures;
    // Only files directly in the folder count, and they keep its name: "SHAPE/SCENE/x" gives
    // "SCENE/x". Without a pack the table alone is offered.
    if (const auto pack = Dm02ToModHandler::OpenPack())
        for (const std::string& key : pack->Keys())
            if (key.starts_with(Folder) && key.find('/', Folder.size()) == key.npos)
                pictures.push_back(key.substr(Root.size()));
    for (const std::string& picture : LuaDataManager::EventsBG.Keys())
        if (!Holds(pictures, picture)) pictures.push_back(picture);
    return pictures;
}
