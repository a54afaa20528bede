/*
 * Plays the historical events of two eras one at a time and checks what they do to the realm.
 * HappenAlone loads a campaign, marks the other events as done, lets Enthrone and the Arrange
 * overloads bring the conditions about, and polls the manager until the event comes or the tries
 * run out. The tests follow answers and duels on from there and look for logged warnings and
 * broken invariants. All of it works on the one game and the one manager, so a round begins with a
 * fresh load instead of cleaning up.
 */
#include "campaign/rules/Marches.h"
#include "engine/Log.h"
#include "events/rules/EventResults.h"
#include "tests/rules/world/Realm.h"
#include "world/Invariants.h"
#include "world/StoryEvents.h"
#include "world/events/HistoricalEventsManager.h"

#include <set>

using namespace HistoricalEventsDefine;
using testing::IsEmpty;

namespace {

HistoricalEventsManager& Manager() {
    return HistoricalEventsManager::Instance();
}

// Lets a throne pass on as the era's own events have it.
void Enthrone(const std::string& ruler) {
    // Both cases also end the recursion below: a man who reigns already needs nothing, and a name
    // that belongs to no general cannot be raised.
    if (Game().DataManager.Kings.Contains(ruler) || !Game().DataManager.Generals.Contains(ruler)) return;
    for (const EventPtr& event : Manager().m_listEvent) {
        for (const ConditionData& entry : event->ListCondition) {
            const KingUpData* succession = entry.Get<KingUpData>();
            if (!succession || succession->NewKingName.Value != ruler) continue;
            // The predecessor has to reign before he can hand on the throne. If B follows A and C
            // follows B, asking for C first sees to B, and so to A.
            Enthrone(succession->OldKingName.Value);
            // The succession is carried out in an event of its own, so the other entries of the
            // era's event do not touch the realm.
            return CarryOutResults(std::make_shared<Data>(Data{.ListCondition = {*succession}}));
        }
    }
}

// Each makes one kind of condition come true. What is asked of numbers holds at an era's start.
void Arrange(const auto&) {}

// Overload resolution prefers these exact types to the generic version above, which leaves other
// conditions as the era's start has them.
void Arrange(const HistoryTimeData& time) {
    Game().CurrentYear = time.YearNum.Value;
}

void Arrange(const KingData& force) {
    if (force.IsSelect.Type == DataBoolType::True) Game().CurrentKing = force.Name.Value;
    // The player is moved to another king only if he plays the very one who must not be his.
    if (force.IsSelect.Type == DataBoolType::False && Game().CurrentKing == force.Name.Value)
        Game().CurrentKing = "秦昭襄王";
    if (force.Active.Type == DataBoolType::True) Manager().KingOverName = force.Name.Value;
    // The loop walks a copy of the list of cities, so it does not depend on the king's own list
    // while garrisons march out.
    if (force.CityNum.Type == DataNumType::Lesser && force.CityNum.Value == 0)
        for (const std::string& city : Names(King(force.Name.Value).Citys)) MarchOut(City(city), City(city).Generals);
}

void Arrange(const CityData& fallen) {
    const std::string& victor = fallen.KingName.Value;
    CityInfo& city = City(fallen.Name.Value);
    if (victor.empty() || city.King() == victor) return;
    // A copy, because moving the generals away changes the city while the loop runs.
    const Names garrison = city.Generals;
    for (const std::string& name : garrison)
        General(name).IsRuler() ? General(name).SetCity(King(name).Citys.back()) : General(name).GoFree();
    city.SetKing(victor);
    General(City(General(victor).City()).Generals.back()).SetCity(city.Name); // from his court
    // Generals may have left this city, entered a ruler's last one and been drawn from the
    // victor's, so the choice is made anew everywhere.
    for (const auto& [name, any] : Game().DataManager.Citys) any->FindMajorWise();
}

void Arrange(const GeneralData& general) {
    GeneralInfo& him = General(general.Name.Value);
    if (!general.KingName.Value.empty() && him.King() != general.KingName.Value)
        him.JoinToTheKing(general.KingName.Value);
    // Read after any change of king, and copied, because SetCity below changes where he is.
    const std::string &city = general.CityName.Value, former = him.City();
    if (city.empty() || city == former) return;
    him.SetCity(city);
    for (const std::string& name : {city, former}) City(name).FindMajorWise();
}

// Who rules nowhere yet, though the event speaks of him as a king.
void EnthroneAll(const Data& event) {
    for (const ConditionData& entry : event.ListCondition)
        VisitRecord(entry, [&]<class Record>(const Record& record) {
            ForEachDataMember<Record>([&](const char*, auto member) {
                if constexpr (std::is_same_v<std::decay_t<decltype(record.*member)>, KingCell>)
                    Enthrone((record.*member).Value);
            });
        });
}

// A new campaign in which that event alone has not happened, and does so now if its conditions can all come true.
Data& HappenAlone(int era, size_t place) {
    EXPECT_TRUE(Game().LoadTimesInfo(era));
    Game().CurrentKing = era == 1 ? "鲁平公" : "鲁顷公";
    // CheckEvents passes over what has happened, which leaves one candidate.
    for (const EventPtr& other : Manager().m_listEvent) other->IsHappen = true;
    Data& event = *Manager().m_listEvent[place];
    event.IsHappen = false;
    EnthroneAll(event);
    for (const ConditionData& entry : event.ListCondition)
        VisitRecord(entry, [](const auto& record) { Arrange(record); });
    // One check need not be enough, hence up to 50. The event may still not have happened on
    // return, so callers look at IsHappen.
    for (int chance = 0; chance < 50 && !event.IsHappen; ++chance) Manager().CheckEvents();
    return event;
}

} // namespace

TEST(History, EveryEventHappensOnceItsConditionsHoldAndDoesAllThatItSays) {
    StoryEvents::Instance().carryOut = &CarryOutResults;
    Names refusals;
    const Log::Listener listener([&](Log::Level level, std::string_view text) {
        if (level == Log::Level::Warning) refusals.emplace_back(text);
    });
    for (int era : {1, 2}) {
        BeginRealEra(era);
        std::set<std::string> seen;
        const auto fightBothWays = [&] {
            if (!Manager().IsSoloMode) return;
            for (bool hasWon : {true, false}) {
                Manager().FollowDuel(hasWon);
                seen.insert(Manager().m_listHappenEvent.back()->Name);
            }
        };
        const size_t count = Manager().m_listEvent.size();
        for (size_t i = 0; i < count; ++i) {
            refusals.clear();
            const Data& event = HappenAlone(era, i);
            SCOPED_TRACE(event.Name);
            if (event.IsHappen) seen.insert(event.Name);
            // Settled before the loop, since HappenAlone loads the campaign again there and event
            // is not used afterwards.
            const bool asks = event.IsHappen && event.Find<ChoiceData>();
            for (bool isYes : {true, false}) {
                if (!asks) break;
                // Yes and no both start from a new campaign, so the first answer cannot colour the
                // second.
                const Data& asked = HappenAlone(era, i);
                Manager().FollowAnswer(asked, isYes);
                const Data& sequel = *Manager().m_listHappenEvent.front();
                seen.insert(sequel.Name);
                // Where the player's own king is succeeded, the question must have told him
                // beforehand what will not pass to the heir.
                if (const auto* succession = sequel.Find<KingUpData>();
                    succession && succession->NewKingName.Value == Game().CurrentKing)
                    EXPECT_THAT(asked.Find<ChoiceData>()->Message.Value,
                                testing::HasSubstr("旧交、库藏与诸将的爵位皆不传"));
                fightBothWays();
                EXPECT_THAT(CheckInvariants(), IsEmpty());
            }
            fightBothWays();
            EXPECT_THAT(refusals, IsEmpty());
            EXPECT_THAT(CheckInvariants(), IsEmpty());
        }
        // An event that could not be arranged directly still counts if an answer or a duel led to
        // it.
        for (const EventPtr& event : Manager().m_listEvent) EXPECT_TRUE(seen.contains(event->Name)) << event->Name;
    }
}

TEST(History, AnAuthorsEventHearsOfAnyKingsEndWhileTheGamesOwnWait) {
    // Results are dropped, so that one king's end does not alter the realm for the kings after
    // him.
    StoryEvents::Instance().carryOut = [](EventPtr) {};
    for (int era : {1, 2}) {
        BeginRealEra(era);
        Game().CurrentYear += 20, Game().CurrentMonth = 6;
        for (const std::string& king : Game().DataManager.GetKingList()) {
            const auto event =
                std::make_shared<Data>(Data{.ListCondition = {KingData{.Name = NameData{DataNameType::Particular, king},
                                                                       .Active = {DataBoolType::True}}}});
            Manager().m_listEvent.push_back(event);
            Manager().KingOverName = king;
            for (int check = 0; check < 20 && !event->IsHappen; ++check) Manager().CheckEvents();
            EXPECT_TRUE(event->IsHappen) << king;
        }
    }
}
