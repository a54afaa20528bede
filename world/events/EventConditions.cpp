/*
 * Decides whether an event's conditions hold now, and whether they can still come to hold. For
 * each entry a visitor picks the overload of Test or MayHold that fits its record, and these
 * compare the record's cells with the world through CheckNum, CheckName and CheckBool. A cell of
 * type None asks for nothing and passes. TestConditions looks at the present and may use up flags
 * of the manager; MayHappen looks ahead, and also follows the duels and choices that lead from one
 * event to another.
 */
#include "world/events/EventConditions.h"

#include "config/GlobalConfig.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/World.h"
#include "world/events/HistoricalEventsManager.h"

#include <utility>

using namespace HistoricalEventsDefine;

namespace {

using Manager = HistoricalEventsManager;

// Greater and Lesser include the value itself: Greater 5 holds for 5. A type outside the four
// fails.
bool CheckNum(const NumData& cell, long value) {
    switch (cell.Type) {
    case DataNumType::None: return true;
    case DataNumType::Equal: return value == cell.Value;
    case DataNumType::Greater: return value >= cell.Value;
    case DataNumType::Lesser: return value <= cell.Value;
    default: return false;
    }
}

// Of the types other than Particular, only None passes. An empty name, such as the king of a city
// without one, matches only a cell whose Value was written out as empty; a cell that merely lacks
// the attribute does not match it.
bool CheckName(const NameData& cell, const std::string& name) {
    if (cell.Type != DataNameType::Particular) return cell.Type == DataNameType::None;
    return cell.Value == name && (cell.HasValue || !name.empty());
}

bool CheckBool(const BoolData& cell, bool fact) {
    return cell.Type == DataBoolType::None || cell.Type == (fact ? DataBoolType::True : DataBoolType::False);
}

// Taken by a condition that has none of its own.
template<class Record> bool Test(const Record&, Manager&) {
    // The overloads below are preferred to this template, so a condition without one stops the
    // build here instead of quietly failing in play.
    static_assert(Record::Kind.role != Role::Condition,
                  "nothing tests this condition: write its `bool Test(const ...Data&, Manager&)` in "
                  "world/events/EventConditions.cpp");
    return false;
}

// The placeholder for the player stands for whoever is king now, so the same condition goes on
// working after a succession.
std::string NameOf(const KingData& asked) {
    const std::string name = asked.Name.Particular();
    return name == GlobalConfig::PlayerName ? World::Current().CurrentKing : name;
}

bool Test(const KingData& asked, Manager& manager) {
    const std::string name = NameOf(asked);
    const KingPtr king = DataManager::Instance().GetKingInfo(name);
    if (!king || !CheckNum(asked.CityNum, king->Citys.size()) || !CheckNum(asked.GeneralNum, king->Generals.size()) ||
        !CheckNum(asked.PersionNum, king->Prisons().size()))
        return false;
    // The exchange is an argument, so it runs whatever Active asks: reaching this line empties
    // KingOverName, while a king who is missing or fails the counts above leaves it for the next
    // test.
    return CheckBool(asked.Active, name == std::exchange(manager.KingOverName, "")) &&
           CheckBool(asked.IsSelect, name == World::Current().CurrentKing) &&
           CheckNum(asked.ObjectsNum, king->ObjectsDic.size()) &&
           (asked.HasObject.Type != DataNameType::Particular || king->ObjectsDic.Contains(asked.HasObject.Value));
}

// A city must be named and must exist; even a condition whose other cells are all None fails
// without it.
bool Test(const CityData& asked, Manager&) {
    const std::string name = asked.Name.Particular();
    const CityPtr city = name.empty() ? nullptr : DataManager::Instance().GetCityInfo(name);
    return city && CheckName(asked.KingName, city->King()) && CheckNum(asked.GeneralNum, city->Generals.size()) &&
           CheckNum(asked.SoldierNum, city->TotalSoldier()) && CheckName(asked.MajorName, city->Major) &&
           CheckName(asked.WiseName, city->Wise) && CheckNum(asked.PopulartionNum, city->Population) &&
           CheckNum(asked.DefenseNum, city->Defense) && CheckNum(asked.MoneyNum, city->Money()) &&
           CheckNum(asked.PersionNum, city->Prisons().size());
}

bool Test(const GeneralData& asked, Manager&) {
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(asked.Name.Particular());
    if (!general) return false;
    // One of the three slots is enough. If ThingsName is None, each slot passes and so does this.
    const bool carries = CheckName(asked.ThingsName, general->Weapon) || CheckName(asked.ThingsName, general->Horse) ||
                         CheckName(asked.ThingsName, general->Thing);
    return CheckName(asked.KingName, general->King()) && CheckName(asked.CityName, general->City()) &&
           CheckBool(asked.IsStatus, general->IsServing()) &&
           CheckBool(asked.IsPrision, !general->Prisoner().empty()) && CheckNum(asked.LoyalNum, general->Loyal()) &&
           CheckNum(asked.LevelNum, general->Level) && CheckNum(asked.StrengthNum, general->Strength) &&
           CheckNum(asked.IntellectNum, general->Intellect) && CheckNum(asked.SoldierNum, general->Men()) && carries &&
           CheckBool(asked.IsMarried, general->IsMarried);
}

bool Test(const HistoryTimeData& asked, Manager&) {
    const World& world = World::Current();
    return CheckNum(asked.YearNum, world.CurrentYear) && CheckNum(asked.MonthNum, world.CurrentMonth);
}

bool Test(const GameFinishData&, Manager& manager) {
    // Reading the flag clears it, so one end of a game answers one such condition.
    return std::exchange(manager.IsGameFinish, false);
}

bool Test(const GameOverData&, Manager& manager) {
    return std::exchange(manager.IsGameOver, false);
}

// A chance of 30 holds 31 times in 100; authors of events may count on that.
bool Test(const RandomData& asked, Manager&) {
    // No number is drawn unless a chance is given.
    return asked.RandomNum.Type != DataNameType::Particular ||
           DrawPercent() <= Utility::GetDataInt(asked.RandomNum.Value);
}

bool Test(const HappenEventData& asked, Manager& manager) {
    const auto isThatOne = [&](const EventPtr& event) { return event->IsHappen && CheckName(asked.Name, event->Name); };
    // The type is asked first because CheckName would accept any past event for a cell of type
    // None.
    return asked.Name.Type == DataNameType::Particular && std::ranges::any_of(manager.m_listEvent, isThatOne);
}

using Events = std::vector<EventPtr>;

// Whether one of the events has an entry of that kind which answers yes.
template<class Record> bool HasAny(const Events& events, const auto& answers) {
    return std::ranges::any_of(events, [&](const EventPtr& event) {
        return std::ranges::any_of(event->ListCondition, [&](const ConditionData& entry) {
            // Get gives null for an entry of another kind, which then counts as a no.
            const auto* record = entry.Get<Record>();
            return record && answers(*record);
        });
    });
}

// What else a condition asks for may always come about.
template<class Record> bool MayHold(const Record&, const Events&) {
    return true;
}

bool MayHold(const HistoryTimeData& asked, const Events&) {
    const NumData& year = asked.YearNum;
    // Equal and Lesser both run out: with -260 they may hold up to that year and no longer in
    // -259. Greater can always be waited for.
    const bool hasLastYear = year.Type == DataNumType::Equal || year.Type == DataNumType::Lesser;
    return !hasLastYear || World::Current().CurrentYear <= year.Value;
}

bool MayHold(const KingData& asked, const Events& toCome) {
    const std::string name = NameOf(asked);
    const bool isPlayers = name == World::Current().CurrentKing;
    // A king who exists is enough unless IsSelect disagrees; a king of another realm who is asked
    // for as the player's goes on to the search below.
    if (DataManager::Instance().Kings.Contains(name) && CheckBool(asked.IsSelect, isPlayers)) return true;
    // A throne that the player may still come to, though not one that he would have to lose.
    return !isPlayers &&
           (HasAny<KingUpData>(toCome, [&](auto& succession) { return succession.NewKingName.Value == name; }) ||
            HasAny<KingStatusData>(toCome, [&](auto& rising) { return rising.Name.Value == name; }));
}

bool MayHold(const HappenEventData& asked, const Events& toCome) {
    const std::string name = asked.Name.Particular();
    // Either the event is still to come, or it has happened already.
    return std::ranges::count(toCome, name, &Data::Name) || Test(asked, Manager::Instance());
}

// After a duel, or when the player has been asked.
bool IsSequelOfAny(const std::string& name, const Events& toCome) {
    return HasAny<SoloData>(
               toCome,
               [&](auto& duel) { return duel.Success.Particular() == name || duel.Fail.Particular() == name; }) ||
           HasAny<ChoiceData>(toCome, [&](auto& choice) {
               return choice.YesEvent.Particular() == name || choice.NoEvent.Particular() == name;
           });
}

} // namespace

bool MayHappen(const Data& event, const Events& toCome) {
    bool hasCondition = false;
    const bool mayAllHold = std::ranges::all_of(event.ListCondition, [&](const ConditionData& entry) {
        bool mayHold = true;
        VisitRecord(entry, [&]<class Record>(const Record& record) {
            hasCondition |= Record::Kind.role == Role::Condition;
            mayHold = MayHold(record, toCome);
        });
        return mayHold;
    });
    // With conditions that may all hold, the event can start by itself; otherwise it depends on
    // another that leads to it.
    if (hasCondition && mayAllHold) return true;
    // A draft has no conditions yet.
    const bool isDraft = !hasCondition && !IsSequelOfAny(event.Name, Manager::Instance().m_listEvent);
    return isDraft || IsSequelOfAny(event.Name, toCome);
}

bool TestConditions(const Data& event, Manager& manager) {
    bool tested = false, failed = false;
    for (const ConditionData& entry : event.ListCondition) {
        VisitRecord(entry, [&]<class Record>(const Record& record) {
            // Results and dialogue are passed over without a test, and leave both flags as they
            // are.
            if constexpr (Record::Kind.role == Role::Condition) {
                tested = true;
                failed = !Test(record, manager);
            }
        });
        // Stopping here keeps the later tests from drawing numbers or taking flags.
        if (failed) return false;
    }
    // An event of results alone gives false, so it does not start by itself.
    return tested;
}
