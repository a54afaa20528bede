/*
 * Checks what the results of a story event do to a campaign and how they are told to the player.
 * Most tests found a small map, wrap results in an event, carry it out and then compare facts,
 * fields or log entries; the words for the player are asked for from the same event. The map, the
 * events manager and the log are shared state, so a test founds or clears what it depends on
 * before acting. The last test runs random results on a real era and relies on the world's
 * invariants alone.
 */
#include "events/rules/EventResults.h"

#include "campaign/rules/Marches.h"
#include "events/rules/EventChanges.h"
#include "tests/rules/world/Realm.h"
#include "world/Invariants.h"
#include "world/StoryEvents.h"
#include "world/events/HistoricalEventsManager.h"

using namespace HistoricalEventsDefine;
using testing::AllOf, testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;
using testing::Ge, testing::IsSupersetOf, testing::Le;

namespace {

NameData Is(std::string name) {
    return {DataNameType::Particular, std::move(name)};
}

HistoricalEventsManager& Manager() {
    return HistoricalEventsManager::Instance();
}

// Results and conditions share the one ListCondition, so a test can mix both in its entries. The
// default name matters: the log test expects its errors to quote "trial".
EventPtr Event(std::vector<ConditionData> entries, std::string name = "trial") {
    return std::make_shared<Data>(Data{.Name = name, .ListCondition = entries});
}

// Carries out the entries in order on the map as it stands, then checks the invariants. It founds
// nothing, so successive calls build on each other; a test that needs a fresh map must call
// FoundMap first.
void Happen(std::vector<ConditionData> entries) {
    CarryOutResults(Event(entries));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

// An heir takes his predecessor's place in the order of forces: Fan on Zhao's throne turns Qin
// Zhao Wei into Qin Fan Wei. If the heir already rules, the two forces merge, as with Zhao and
// Wei. A GeneralStatusData with an empty first name means the player's force, so Fan then serves
// Qin. When Zhao dies, Lian inherits Handan; Wei has nobody to follow him, so his force ends and
// Liang is left empty.
TEST(EventResults, MovePeopleAndThrones) {
    const struct {
        std::vector<ConditionData> results;
        Names facts;
    } cases[] = {
        {{KingUpData{Is("Qin"), Is("Bai")}},
         {"forces: Bai Zhao Wei", "Qin serves Bai in Xian", "army of Bai: Wang Li", "Yue of Zhao is held by Bai"}},
        {{KingUpData{Is("Zhao"), Is("Fan")}}, {"forces: Qin Fan Wei", "Handan of Fan: Zhao Lian Fan"}},
        {{KingUpData{Is("Zhao"), Is("Pang")}}, {"Pang serves Pang in Handan", "Yue of Pang is held by Qin"}},
        {{KingUpData{Is("Wei"), Is("Meng")}}, {"Liang of Meng: Wei Meng", "nobody holds Yong"}},
        {{KingUpData{Is("Zhao"), Is("Wei")}}, {"forces: Qin Wei", "Handan of Wei: Zhao Lian", "Liang of Wei: Wei"}},
        {{GeneralStatusData{{}, Is("Fan")}}, {"Fan serves Qin in Xian"}},
        {{GeneralStatusData{Is("Wei"), Is("Li")}}, {"Li serves Wei in Liang", "army of Qin: Wang"}},
        {{GeneralStatusData{Is("Zhao"), Is("Yue")}}, {"Yue serves Zhao in Handan"}},
        {{GeneralStatusData{Is("Wei"), Is("Zhao")}}, {"Zhao serves Wei in Liang", "Handan of Lian: Lian"}},
        {{KingStatusData{Is("Fan"), Is("Song"), Is("101")}}, {"Song of Fan: Fan"}},
        {{KingStatusData{Is("Meng"), Is("Yong"), Is("101")}},
         {"Yong of Meng: Meng", "Pang of Zhao is held by Meng in Yong"}},
        {{KingStatusData{Is("Pang"), Is("Yong"), Is("101")}}, {"force Pang: Pang Meng", "Pang serves Pang in Yong"}},
        {{KingStatusData{Is("Bai"), Is("Xian"), Is("101")}}, {"force Bai: Bai Qin", "Yong of Wang: Meng"}},
        {{KingStatusData{Is("Li"), Is("Liang"), Is("101")}}, {"forces: Qin Li Zhao", "Liang of Li: Li Wei"}},
        {{GeneralDeadData{Is("Wang")}, GeneralDeadData{Is("Pang")}}, {"Wang is 斩", "Pang is 斩", "army of Qin: Li"}},
        {{GeneralDeadData{Is("Zhao")}}, {"Zhao is 斩", "Handan of Lian: Lian"}},
        {{GeneralDeadData{Is("Wei")}}, {"forces: Qin Zhao", "nobody holds Liang"}},
        {{GeneralDeadData{Is("Meng")}}, {"nobody holds Yong"}},
        {{GeneralDeadData{Is("Lian")}, GeneralStatusData{Is("Wei"), Is("Lian")}}, {"Lian serves Wei in Liang"}},
        {{GeneralMoveData{Is("Bai"), Is("Yong")}}, {"Bai serves Qin", "army of Qin: Bai", "Xian of Qin: Qin"}},
        {{GeneralMoveData{Is("Meng"), Is("Xian")}}, {"nobody holds Yong", "Pang of Zhao is held by Qin"}},
    };
    for (const auto& [results, facts] : cases) {
        // Names the row by its first result, so a row must hold at least one.
        SCOPED_TRACE(results.front().ToString());
        FoundMap();
        Happen(results);
        // A row lists only the facts it cares about; other facts may differ without failing here,
        // as long as the invariants hold.
        EXPECT_THAT(Facts(), IsSupersetOf(facts));
    }
}

TEST(EventResults, ThePlayerGoesOnAsTheHeir) {
    FoundMap();
    King("Qin").FlagNum = 7;
    // Set before LinkNames so that the link sees it. The general is still looked up as "Qin" at
    // the end, though his Name has by then become "Father".
    General("Qin").ThroneName = "Father";
    Game().DataManager.LinkNames();
    King("Qin").AddAlliance(3, "Wei", "Zhao", "");
    // The order is the point: the first "nag" goes to Qin and is not inherited, the second comes
    // after the succession and goes to Bai. He therefore owns 1, not 2.
    Happen({ThingAwardData{Is("nag")}, KingUpData{Is("Qin"), Is("Bai")}, ThingAwardData{Is("nag")}});
    EXPECT_EQ(Game().CurrentKing, "Bai");
    EXPECT_EQ(King("Bai").FlagNum, 7);
    EXPECT_THAT(King("Bai").Alliance, IsEmpty());
    EXPECT_EQ(King("Bai").GetObjectsNum("nag"), 1) << "only what came to him";
    EXPECT_EQ(General("Qin").Name, "Father");
}

TEST(EventResults, ChangeCitiesAndFeuds) {
    FoundMap();
    CityInfo& city = City("Xian");
    GeneralInfo& bai = General("Bai");
    // Sets the ceilings the next result has to fill: 150 reservists, and 100 soldiers plus 100
    // knights, which makes Men() 200.
    city.Population = 1000, city.ReservistMax = 150, bai.SoldierMax = bai.KnightMax = 100;
    Happen({CityMoraleData{Is("Xian")}});
    EXPECT_THAT((std::vector{city.Reservist, bai.Men(), bai.Morale(), bai.Loyal()}), ElementsAre(150, 200, 100, 100));
    // The loss is checked as a range, not an exact figure: 30 to 70 of each 100 soldiers and
    // knights remain. Population is divided by 10 to fit the same range, so 300 to 709 of the 1000
    // pass.
    Happen({CityNatureData{Is("Xian")}, CityNatureData{Is("Song")}});
    EXPECT_THAT((std::vector{city.Population / 10, bai.SoldierCur(), bai.KnightCur(), bai.Morale()}),
                testing::Each(AllOf(Ge(30), Le(70))));
    EXPECT_EQ(city.Reservist, 0);

    Happen({CityShowData{Is("Xian"), {DataBoolType::False}}});
    EXPECT_TRUE(city.IsHide);
    Happen({CityShowData{Is("Xian"), {DataBoolType::True}}, KingStatusData{Is("Fan"), Is("Song"), Is("101")}});
    EXPECT_FALSE(city.IsHide);
    EXPECT_EQ(King("Fan").FlagNum, 101);

    // AllianceData makes enemies, here of Wei. Yong is noted as a city in dispute with Qin, but
    // Xian is not noted against Zhao, because it belongs to Qin.
    Happen({AllianceData{Is("Wei"), Is("Qin"), Is("Yong")}, AllianceData{Is("Wei"), Is("Zhao"), Is("Xian")}});
    EXPECT_THAT(King("Wei").Enemy, ElementsAre("Qin", "Zhao"));
    EXPECT_THAT(King("Wei").EnemyCity, ElementsAre("Yong"));
    EXPECT_EQ(King("Wei").GetCloseness("Qin"), -100);

    // Swearing twice must neither list the ally twice nor add up the time: it stays 3, not 6. The
    // oath also ends the feud that Zhao had with Wei from the step before.
    const LeagueData oath{Is("Wei"), Is("Zhao"), {DataNumType::Equal, 3}};
    Happen({oath, oath});
    EXPECT_THAT(King("Wei").Alliance, ElementsAre("Zhao"));
    EXPECT_THAT(King("Zhao").AllianceTime, ElementsAre(3));
    EXPECT_THAT(King("Zhao").Enemy, IsEmpty());
}

// The player rules Qin. What concerns only others stays untold, such as the ruin of Handan or the
// feud between Wei and Zhao.
TEST(EventResults, ThePlayerReadsWhatTheyMeanToHim) {
    FoundMap();
    const std::vector<ConditionData> results = {
        GeneralDeadData{Is("Bai")},
        GeneralStatusData{{}, Is("Fan")},
        GeneralStatusData{Is("Wei"), Is("Li")},
        GeneralStatusData{Is("Wei"), Is("Meng")},
        CityMoraleData{Is("Xian")},
        CityNatureData{Is("Handan")},
        ThingAwardData{Is("nag")},
        AllianceData{Is("Wei"), Is("Qin")},
        AllianceData{Is("Wei"), Is("Qin"), Is("Xian")},
        AllianceData{Is("Qin"), Is("Zhao")}, // a feud of his own turns nobody against him
        AllianceData{Is("Wei"), Is("Zhao")},
        LeagueData{Is("Zhao"), Is("Qin"), {DataNumType::Equal, 5}},
    };
    Happen(results);
    // The words follow a fixed grouping, not the order of the results: Bai's death is first in the
    // list but told third. Li and Meng share one phrase because both go to Wei, and the two feuds
    // with Wei are told once.
    EXPECT_EQ(ChangesForPlayer(*Event(results)),
              "Fan来投；Li、Meng归Wei；Bai亡故；Xian兵马补满；与Zhao结盟5年；与Wei为敌；得到「nag」，已收入库房");
}

// The results of an event are weighed together: Bai's death alone leaves Qin in Xian, but the
// deaths of both empty it. Liang, deserted by Wei's death, is not the player's and brings no
// warning.
TEST(EventResults, ThePlayerIsWarnedOfPlacesThatWouldBeDeserted) {
    const struct {
        std::vector<ConditionData> results;
        std::string place;
    } cases[] = {
        {{GeneralStatusData{Is("Wei"), Is("Meng")}}, "Yong"},
        {{GeneralDeadData{Is("Meng")}}, "Yong"},
        {{GeneralMoveData{Is("Meng"), Is("Xian")}}, "Yong"},
        {{GeneralStatusData{Is("Qin"), Is("Meng")}}, ""},
        {{GeneralDeadData{Is("Bai")}}, ""}, // his king stays there
        {{GeneralDeadData{Is("Bai")}, GeneralDeadData{Is("Qin")}}, "Xian"},
        {{GeneralDeadData{Is("Wei")}}, ""},
    };
    for (const auto& [results, place] : cases) {
        SCOPED_TRACE(results.front().ToString());
        FoundMap();
        // Asked before anything is carried out, since the warning is about what would happen.
        const std::string warning = WordOnDeserted(*Event(results));
        // Keeps only the place named before the fixed words. With an empty warning find gives npos
        // and substr returns the whole empty string, which matches the rows that expect "".
        EXPECT_EQ(warning.substr(0, warning.find("再无将")), place);
    }
}

TEST(EventResults, EachKindChangesSomethingAndIsTold) {
    const struct {
        ConditionData result;
        std::string told; // beside the event's own words
        // True for kinds that must leave the campaign fields untouched and start no duel; rows
        // that omit it must change something.
        bool isOnlyTold = false;
    } cases[] = {
        {KingUpData{Is("Qin"), Is("Bai")}, "Bai即位，旧交、库藏与诸将的爵位皆不传"},
        {CityNatureData{Is("Xian")}, "Xian人口兵马大减"},
        {CityMoraleData{Is("Xian")}, "Xian兵马补满"},
        {GeneralStatusData{{}, Is("Fan")}, "Fan来投"},
        {GeneralMarryData{Is("Bai"), Is("Fan")}, "", true},
        {ThingAwardData{Is("nag")}, "得到「nag」，已收入库房"},
        {KingStatusData{Is("Fan"), Is("Song"), Is("101")}, "Fan据Song自立"},
        {AllianceData{Is("Wei"), Is("Qin")}, "与Wei为敌"},
        {GeneralDeadData{Is("Bai")}, "Bai亡故"},
        {SoloData{Is("Bai"), Is("Lian")}, ""}, // it is fought at once
        {CityShowData{Is("Xian"), {DataBoolType::False}}, "Xian从地图上消失"},
        {GeneralMoveData{Is("Bai"), Is("Yong")}, "Bai率部前往Yong"},
        {ChoiceData{Is("?"), Is("yes"), Is("no")}, "", true}, // the answer has an event of its own
        {LeagueData{Is("Qin"), Is("Wei"), {DataNumType::Equal, 3}}, "与Wei结盟3年"},
    };
    std::set<ConditionType> tried;
    for (const auto& [result, told, isOnlyTold] : cases) {
        SCOPED_TRACE(result.ToString());
        FoundMap();
        // Clears a duel begun by an earlier row; otherwise IsSoloMode would make a result that
        // does nothing look like a change.
        Manager() = {};
        const Names before = AllFields();
        Happen({result});
        // A duel shows in the manager's mode, which is asked for separately from the compared
        // fields. Without this second test the SoloData row would count as unchanged.
        const bool isUnchanged = Differences(before, AllFields()).empty() && !Manager().IsSoloMode;
        EXPECT_EQ(isUnchanged, isOnlyTold);
        EXPECT_EQ(ChangesForPlayer(*Event({result})), told);
        tried.insert(result.Type);
    }
    // Walks over the record types themselves, so a newly added result kind fails here until it
    // gets a row above.
    ForEachKind([&]<class Record>() {
        if (Record::Kind.role == Role::Result) EXPECT_TRUE(tried.contains(Record::Kind.type)) << NameOf<Record>();
    });
}

// Qin already rules a force, so Fan's throne adds Song to his realm instead of crowning him, and
// no succession is told.
TEST(EventResults, AKingWhoIsHandedAPlaceSucceedsNobody) {
    FoundMap();
    const std::vector<ConditionData> results{KingStatusData{Is("Fan"), Is("Song"), Is("101")},
                                             KingUpData{Is("Fan"), Is("Qin")}};
    Happen(results);
    EXPECT_EQ(City("Song").King(), "Qin");
    EXPECT_EQ(ChangesForPlayer(*Event(results)), "");
}

// Nothing is carried out here; the ruler is chosen from the event's entries. A crowned heir comes
// first, then the player if the event asks for him or names no king in its conditions. An event
// that asks only for another's king gives "", even if its result touches Qin.
TEST(EventResults, ThePictureShowsWhoIsCrownedAndElseThePlayerWhenItIsHisAffair) {
    FoundMap();
    const auto asked = [](const char* king, DataBoolType isPlayers) {
        return KingData{.Name = Is(king), .IsSelect = {isPlayers}};
    };
    EXPECT_EQ(RulerIn(*Event({asked("Wei", DataBoolType::None), KingUpData{Is("Wei"), Is("Meng")}})), "Meng");
    EXPECT_EQ(RulerIn(*Event({asked("Wei", DataBoolType::False), asked("Qin", DataBoolType::True)})), "Qin");
    EXPECT_EQ(RulerIn(*Event({ThingAwardData{Is("nag")}})), "Qin");
    EXPECT_EQ(RulerIn(*Event({asked("Wei", DataBoolType::False), AllianceData{Is("Wei"), Is("Qin")}})), "");
}

// Fan both joins and is crowned in one event; only the crowning is told, without the phrase for
// joining.
TEST(EventResults, WhoComesForTheThroneJoinsNobody) {
    FoundMap();
    const std::vector<ConditionData> results{GeneralStatusData{{}, Is("Fan")}, KingUpData{Is("Qin"), Is("Fan")}};
    Happen(results);
    EXPECT_EQ(ChangesForPlayer(*Event(results)), "Fan即位，旧交、库藏与诸将的爵位皆不传");
}

// Wei dies first, so the feud and the league after him find no king and must not be told as if
// they had come about.
TEST(EventResults, NoOathIsToldThatADeadKingShouldHaveSworn) {
    FoundMap();
    const std::vector<ConditionData> results{GeneralDeadData{Is("Wei")}, AllianceData{Is("Wei"), Is("Qin")},
                                             LeagueData{Is("Qin"), Is("Wei"), {DataNumType::Equal, 3}}};
    Happen(results);
    EXPECT_EQ(ChangesForPlayer(*Event(results)), "Wei亡故");
}

// Wang, Pang and Yue are named in no result, yet they arrive with the parties that set out, and so
// do the 500 coins put into Yong.
TEST(EventResults, WhoSetsOutArrives) {
    FoundMap();
    City("Yong").SetMoney(500);
    Happen({GeneralMoveData{Is("Li"), Is("Xian")}, GeneralMoveData{Is("Meng"), Is("Xian")}});
    // 100 steps of 0.1 give 10 units of time, which must be enough for both marches to end.
    for (int step = 0; step < 100; ++step)
        for (const ArmyPtr& army : Game().DataManager.Armys) StepArmy(*army, 0.1f);
    EXPECT_THAT(City("Xian").Generals, testing::UnorderedElementsAre("Qin", "Bai", "Meng", "Wang", "Li"));
    EXPECT_THAT(City("Xian").Prisons(), ElementsAre("Pang", "Yue"));
    EXPECT_EQ(City("Xian").Money(), 500);
}

// Two kinds of failure are kept apart. A result that names known people or places but does not
// apply, or is left blank, is passed by with a warning; a name nobody bears is an error.
TEST(EventResults, WhatCannotBeChangesNothingAndIsLogged) {
    const NameData unknown = Is("Nemo");
    std::vector<ConditionData> passedBy = {KingUpData{Is("Qin"), Is("Qin")},
                                           KingUpData{Is("Bai"), Is("Meng")},
                                           CityMoraleData{Is("Song")},
                                           GeneralStatusData{Is("Bai"), Is("Fan")},
                                           GeneralDeadData{Is("Fan")},
                                           KingStatusData{Is("Wei"), Is("Song"), Is("101")},
                                           AllianceData{Is("Qin"), Is("Lian")},
                                           LeagueData{Is("Qin"), Is("Qin"), {DataNumType::Equal, 1}},
                                           SoloData{Is("Bai"), Is("Bai")},
                                           CityShowData{Is("Xian")},
                                           GeneralMoveData{Is("Pang"), Is("Xian")},
                                           GeneralMoveData{Is("Fan"), Is("Yong")},
                                           GeneralMoveData{Is("Meng"), Is("Yong")},
                                           GeneralMoveData{Is("Bai"), Is("Isle")}};
    // Adds a default-built record of each result kind, so blank data is covered for kinds added
    // later too.
    ForEachKind([&]<class Record>() {
        if (Record::Kind.role == Role::Result) passedBy.push_back(Record());
    });
    const std::vector<ConditionData> mistaken = {KingUpData{Is("Qin"), unknown},
                                                 CityNatureData{unknown},
                                                 CityMoraleData{unknown},
                                                 GeneralStatusData{unknown, Is("Fan")},
                                                 ThingAwardData{unknown},
                                                 KingStatusData{Is("Fan"), unknown, Is("101")},
                                                 AllianceData{Is("Qin"), unknown},
                                                 GeneralDeadData{unknown},
                                                 SoloData{Is("Bai"), unknown},
                                                 CityShowData{unknown, {DataBoolType::False}},
                                                 GeneralMoveData{Is("Bai"), unknown}};
    FoundMap();
    Game().DataManager.SetCityInfo("Isle", std::make_shared<CityInfo>());
    City("Isle").Name = "Isle";
    // Taken after Isle is added, or the new city itself would show up as a difference.
    const Names before = AllFields();
    size_t warnings = 0;
    // Counts warnings only. It captures the counter by reference, so the counter has to be
    // declared first and outlive it.
    const Log::Listener listener([&](Log::Level level, std::string_view) { warnings += level == Log::Level::Warning; });
    Happen(passedBy);
    EXPECT_EQ(warnings, passedBy.size());
    // The march to Isle is the one passed-by result that also logs an error. Taking it here leaves
    // the log empty for the count of mistaken results.
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("toCity:Isle")));
    Happen(mistaken);
    EXPECT_THAT(TakeErrors(), AllOf(testing::SizeIs(mistaken.size()), testing::Each(HasSubstr("event \"trial\""))));
    Happen({GeneralMarryData{Is("Bai"), Is("Fan")}});
    EXPECT_THAT(Differences(before, AllFields()), IsEmpty());
    EXPECT_FALSE(Manager().IsSoloMode);

    // An unknown name skips its own result only: the error is logged, and Bai's death in the same
    // event still takes place.
    Happen({GeneralDeadData{unknown}, GeneralDeadData{Is("Bai")}});
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Nemo")));
    EXPECT_THAT(Facts(), Contains("Bai is 斩"));
}

// The list holds a name once per coming event, so Fan stands in it twice and each event carried
// out removes one entry. The first does so although Lian rules no force for Fan to join.
TEST(EventResults, AGeneralIsKeptForEachEventThatIsStillToCome) {
    FoundMap();
    Manager().m_listGeneralStatus = {"Fan", "Fan"};
    Happen({GeneralStatusData{Is("Lian"), Is("Fan")}});
    EXPECT_THAT(Manager().m_listGeneralStatus, ElementsAre("Fan"));
    Happen({GeneralStatusData{{}, Is("Fan")}});
    EXPECT_FALSE(Manager().IsReserved("Fan"));
}

TEST(EventResults, NoChainOfQuestionsIsEndless) {
    FoundMap();
    Manager() = {};
    // Both answers lead back to the event that asks, which would go on forever without a limit.
    const ChoiceData again{Is("?"), Is("yes"), Is("no"), Is("question"), Is("question")};
    Manager().m_listEvent = {Event({HistoryTimeData{}, again}, "question")};
    int asked = 0;
    // Stops when no question is waiting. The bound of 100 keeps the test from hanging should the
    // limit fail.
    for (Manager().CheckEvents(); !Manager().m_listHappenEvent.empty() && asked < 100; ++asked) {
        // Emptied before the answer, so whatever is in the list afterwards was put there by
        // FollowAnswer. The answers passed alternate: 0, 1, 0.
        Manager().m_listHappenEvent.clear();
        Manager().FollowAnswer(*Manager().m_listEvent[0], asked % 2);
    }
    EXPECT_EQ(asked, 3);
}

TEST(EventResults, NoChainOfDuelsIsEndless) {
    FoundMap();
    // The manager reaches the rules through this hook, which has to be set before CheckEvents can
    // start a duel.
    StoryEvents::Instance().carryOut = &CarryOutResults;
    // Counts the duels fought when the event's duel leads on to the named sequel. The manager is
    // reset on each call, so one count does not affect the next.
    const auto duels = [](std::string sequel) {
        Manager() = {};
        Manager().m_listEvent = {Event({HistoryTimeData{}, SoloData{Is("Bai"), Is("Lian"), Is(sequel)}}, "duel")};
        Manager().m_listEvent[0]->IsRepeat = true;
        int fought = 0;
        for (Manager().CheckEvents(); Manager().IsSoloMode && fought < 100; ++fought) Manager().FollowDuel(true);
        return fought;
    };
    EXPECT_EQ(duels(""), 1);
    EXPECT_EQ(duels("duel"), 3);
    EXPECT_EQ(duels("lost"), 1);
    // Covers all three calls: only the sequel that names no event logs an error, while reaching
    // the limit of 3 logs none.
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("lost")));
}

// One campaign runs through all the rounds without being founded anew, so later results meet the
// state that earlier ones left behind.
TEST(EventResults, AnyOfThemLeavesARealCampaignSound) {
    BeginRealEra(1);
    Turmoil turmoil(3);
    const DataManager& registry = Game().DataManager;
    const auto any = [](Names names) { return Is(Random::Rules().Pick(names)); };
    // EXPECT does not end a test, so HasFailure stops the loop at the first broken round, before
    // its damage spreads into further failures.
    for (int round = 0; round < 1500 && !HasFailure(); ++round) {
        turmoil.Change();
        SettleSuccessions();
        for (const ArmyPtr& army : registry.Armys) army->Position = army->NextPosition = City(army->CityFrom).Pos;
        // Names are drawn without regard to whether they fit: the man may already be the king, or
        // the two kings the same. Such results are welcome, since only the invariants are judged.
        const NameData king = any(registry.GetKingList()), man = any(registry.GetAllGeneralList());
        const NameData city = any(registry.GetCityList());
        const std::vector<ConditionData> results = {KingUpData{king, man},
                                                    GeneralStatusData{king, man},
                                                    KingStatusData{man, city, Is("101")},
                                                    AllianceData{king, any(registry.GetKingList()), city},
                                                    GeneralDeadData{man},
                                                    GeneralMoveData{man, city}};
        const ConditionData& result = Random::Rules().Pick(results);
        SCOPED_TRACE(result.ToString());
        Happen({result});
    }
}

} // namespace
