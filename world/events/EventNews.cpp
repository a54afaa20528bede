/*
 * Judges events from the player's side: whether one touches him, and which one will hand on his
 * throne at the turn of the year. The forecast does not work out conditions anew; it moves the
 * world's year on by one, runs the ordinary TestConditions and moves the year back. FindNextHeir
 * rests on FindNextAccession, which only returns events that hold a succession of the current
 * king.
 */
#include "world/events/EventNews.h"

#include "config/GlobalConfig.h"
#include "core/script/LuaFunctionHelper.h"
#include "world/World.h"
#include "world/events/EventConditions.h"
#include "world/events/HistoricalEventsManager.h"

using namespace HistoricalEventsDefine;

namespace {

template<class Cell> bool IsPlayers(const Cell& cell) {
    const World& world = World::Current();
    // The cell's type tells what its value names. Generals and kings are both looked up among the
    // generals; cells of other types, such as numbers, are never the player's.
    if constexpr (std::is_same_v<Cell, GeneralCell> || std::is_same_v<Cell, KingCell>) {
        const GeneralPtr general = world.DataManager.Generals.ValueOr(cell.Value);
        return cell.Value == GlobalConfig::PlayerName || (general && general->King() == world.CurrentKing);
    } else if constexpr (std::is_same_v<Cell, CityCell>) {
        const CityPtr city = world.DataManager.Citys.ValueOr(cell.Value);
        return city && city->King() == world.CurrentKing;
    } else {
        return false;
    }
}

bool IsForeseen(const Data& event) {
    World& world = World::Current();
    // These must not reach TestConditions, which would draw a number or take a flag of the
    // manager's for a mere forecast.
    const auto isLuck = [](const ConditionData& entry) {
        return entry.Get<RandomData>() || entry.Get<GameFinishData>() || entry.Get<GameOverData>();
    };
    if (std::ranges::any_of(event.ListCondition, isLuck)) return false;
    // Only the year moves; the month stays as it is. Nothing may return between this line and the
    // one that takes the year back.
    ++world.CurrentYear;
    const bool willHappen = TestConditions(event, HistoricalEventsManager::Instance());
    --world.CurrentYear;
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

bool ConcernsPlayer(const Data& event) {
    return std::ranges::any_of(event.ListCondition, [](const ConditionData& entry) {
        // A gift counts even if none of its cells names anything of the player's.
        bool concerns = entry.Type == ThingAwardData::Kind.type;
        VisitRecord(entry, [&]<class Record>(const Record& record) {
            ForEachDataMember<Record>([&](const char*, auto cell) { concerns |= IsPlayers(record.*cell); });
        });
        return concerns;
    });
}

bool IsToldByScripts(const Data& event) {
    return bool(LuaFunctionHelper::AskHook("News.TellEvent", {event.Name, ConcernsPlayer(event)}));
}

EventPtr FindNextAccession() {
    // The first fit in list order wins. An event that has happened counts again only if it may
    // repeat.
    for (const EventPtr& event : HistoricalEventsManager::Instance().m_listEvent)
        if ((!event->IsHappen || event->IsRepeat) && SuccessionIn(*event) && IsForeseen(*event)) return event;
    return nullptr;
}

std::string FindNextHeir() {
    const EventPtr event = FindNextAccession();
    return event ? SuccessionIn(*event)->NewKingName.Value : "";
}
