#pragma once
#include "config/Table.h"
#include "world/Pointers.h"
#include "world/events/HistoricalEventsDefine.h"

namespace pugi {
class xml_node;
}

// The historical events of one campaign, and when they happen. What they do and show lies behind StoryEvents.
class HistoricalEventsManager {
public:
    // Of the current world.
    static HistoricalEventsManager& Instance();

    std::vector<EventPtr> m_listEvent;       // in the order in which they are tested
    std::vector<EventPtr> m_listHappenEvent; // they wait to be told, the first perhaps being so
    // Generals whom an event is still to bring in, once for each such entry.
    Names m_listGeneralStatus;
    // Nobody finds him before, unless that event can no longer happen.
    bool IsReserved(const std::string& general) const;
    // Makes that list anew, after events were edited.
    void ReserveGenerals();

    // Lets events call each general by the name that he has now. They may be written with any of his names.
    void FollowNames();

    // The campaign sets these just before a check. The first condition that looks at one takes it.
    bool IsGameFinish = false, IsGameOver = false;
    std::string KingOverName;

    // An event has asked for a duel, which waits until the event has been told.
    bool IsSoloMode = false;
    HistoricalEventsDefine::SoloData m_soloData;

    // Begins anew with the events of an era, and checks their names against the current world.
    void LoadTimesEvents(int era, ContentErrors& errors);
    // Adds the event of one "HistoryEvents" element of a saved game. A bad value is logged and read as none.
    void LoadEvents(pugi::xml_node element);
    // Adds one such element for each event.
    void SaveEvents(pugi::xml_node parent) const;

    // The first of that name; none when there is none, which is logged.
    EventPtr FindEvent(const std::string& name) const;

    // Lets the first event whose conditions hold happen. True when events wait to be told.
    bool CheckEvents();
    // For when the showing ends. It passes over what has happened since CheckEvents: a repeatable event whose
    // conditions still hold would never let the player go.
    bool CheckFollowingEvents();
    // Marks it, carries out its results, and puts it in line to be told.
    void OnEventHappn(EventPtr event);
    // After the duel: the event for that outcome happens whatever its conditions, or else the next that is due.
    void FollowDuel(bool hasWon);
    // What the player has decided, where the event has asked him: the one for that answer happens whatever its
    // conditions.
    void FollowAnswer(const HistoricalEventsDefine::Data& event, bool isYes);
    // For the capital and the running map, where nothing else is under way. True until all have been told.
    bool TellEvents();

    static bool IsCondition(HistoricalEventsDefine::ConditionType type);
    // What the editor offers: the scenes of the open pack, then those of the table EventsBG, which a MOD need not hold.
    static Names EventPictures();

private:
    void Add(HistoricalEventsDefine::Data event);
    void ReserveGeneralsOf(const HistoricalEventsDefine::Data& event);
    std::vector<EventPtr> EventsToCome() const;
    // None for an empty cell, and for one that has just happened too often.
    EventPtr FindSequel(const HistoricalEventsDefine::EventCell& cell) const;

    std::vector<EventPtr> m_happenedSinceCheck;
};
