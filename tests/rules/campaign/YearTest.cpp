/*
 * Exercises the campaign's rules on a live world and checks who marches, who stays and what is
 * left behind. Apart from the clock's test, the tests begin a real era and then move officers,
 * empty troops or set reservists until one condition decides the outcome. The rules read this
 * shared Game() state, so the setup has to come before a plan, a levy or a governor is asked for.
 * Finding and sending are separate calls: a levy or governor is chosen first, and armies appear
 * when it is sent.
 */
#include "battle_ui/rules/DispatchPlan.h"
#include "campaign/map/Terrain.h"
#include "campaign/rules/CampaignClock.h"
#include "campaign/rules/Gathering.h"
#include "campaign/rules/Levy.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Takeover.h"
#include "core/pack/Pack.h"
#include "records/RecordController.h"
#include "tests/rules/campaign/Unrest.h"
#include "tests/rules/world/Realm.h"
#include "world/Invariants.h"
#include "world/Recruiting.h"
#include "world/chronicle/Accounts.h"

using testing::IsEmpty;

TEST(Clock, AMonthIsFiveSecondsAndEachSecondRecruits) {
    FoundRealm();
    Game().CurrentMonth = 1;
    for (const auto& [name, city] : Game().DataManager.Citys) city->SetMoney(1000);
    // A rate of 0 brings no men but does not spare the money: Yong ends with the same 500 as Xian,
    // without its ten recruits.
    City("Yong").Rate = 0;
    City("Liang").SetMoney(300);
    Game().SetDifficulty(1);
    CampaignClock clock;
    int seconds = 0;
    // One step is far shorter than a second, so the clock has to carry the fraction over: 150
    // steps of 1/30 make the 5 seconds that turn month 1 into month 2.
    for (int step = 0; step < 150; ++step) seconds += clock.Step(1 / 30.0f);
    EXPECT_EQ(std::pair(seconds, Game().CurrentMonth), std::pair(5, 2));
    for (const auto& [name, men, money] :
         {std::tuple{"Xian", 10, 500}, {"Yong", 0, 500}, {"Handan", 15, 500}, {"Liang", 6, 100}, {"Song", 0, 1000}})
        EXPECT_EQ(std::pair(City(name).Reservist, City(name).Money()), std::pair(men, money)) << name;
}

TEST(Dispatch, ServesFromTheTopAndLeavesOfficersOnBothSides) {
    BeginRealEra(1);
    const CityPtr city = Game().DataManager.GetCityInfo("咸阳");
    for (const char* name : {"公子市", "吕礼", "孟芈"})
        General(name).SetCity("雍"); // so that an army can take all others
    // Everybody in the city starts among those staying; Toggle moves a name to the other side, and
    // the order of toggling is the order in which FillUp serves.
    DispatchPlan plan(city);
    for (const char* name : {"白起", "秦昭襄王"}) {
        plan.Toggle(name);
        General(name).SetKnightCur(0), General(name).SetSoldierCur(0);
    }
    const int full = General("白起").SoldierMax + General("白起").KnightMax;
    // Three men more than the first officer can hold: he is filled to the brim, the second gets
    // the 3 left over and the reserve drops to 0.
    city->Reservist = full + 3;
    plan.FillUp();
    EXPECT_EQ(std::tuple(General("白起").Men(), General("秦昭襄王").Men(), city->Reservist), std::tuple(full, 3, 0));
    // The reserve has room for 5, so HandBack stops there. It too starts from the top: the first
    // officer gives 5 and the second keeps his 3.
    city->ReservistMax = 5;
    plan.HandBack();
    EXPECT_EQ(std::tuple(General("白起").Men(), General("秦昭襄王").Men(), city->Reservist),
              std::tuple(full - 5, 3, 5));

    plan.ProposeOfficers();
    // The ruler commands the army because he goes with it, although an abler man marches too;
    // AblerCommander below names that man, and an empty name means that nobody is abler.
    EXPECT_EQ(std::tuple(plan.ArmyMajor, plan.CityMajor, plan.CityWise), std::tuple("秦昭襄王", "魏冉", "樗里疾"));
    EXPECT_EQ(std::tuple(plan.AblerCommander(), plan.AblerStrategist()), std::tuple("白起", ""));
    // Toggle changes Staying, so the loop runs over a copy. Afterwards the city's side is empty,
    // and the officers have to be proposed again before sending.
    for (const std::string& name : Names(plan.Staying)) plan.Toggle(name);
    plan.ProposeOfficers();
    ASSERT_TRUE(plan.Send("雍"));
    EXPECT_EQ(city->King(), "") << "nobody has stayed";
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Dispatch, TheBestPartyLeavesAGuardAndGoesUnderTheAblest) {
    BeginRealEra(1);
    // So few hit points count as wounded, which keeps him at home however able he is.
    General("白起").SetCurHP(5);
    for (const char* name : {"魏冉", "樗里疾", "白起"}) General(name).SetCity("雍");
    City("雍").Major = "魏冉"; // not the ablest
    General("魏冉").SetKnightCur(0), General("魏冉").SetSoldierCur(0);
    City("雍").Reservist = 1000;
    DispatchPlan plan(Game().DataManager.GetCityInfo("雍"));
    // Mustering also hands out the reserve: the officer emptied above ends up with his full number
    // of soldiers and knights.
    ASSERT_TRUE(plan.MusterBest());
    EXPECT_THAT(plan.Staying, testing::Contains("白起")) << "he is wounded";
    // One man may hold both posts of an army.
    EXPECT_EQ(std::tuple(plan.ArmyMajor, plan.ArmyWise), std::tuple("樗里疾", "樗里疾"));
    EXPECT_EQ(General("魏冉").Men(), General("魏冉").SoldierMax + General("魏冉").KnightMax);

    // The loop relies on SetCity taking the name out of this very list. The four who remain must
    // include the ruler, which the next check makes sure of.
    const CityPtr seat = Game().DataManager.GetCityInfo("咸阳");
    while (seat->Generals.size() > 4) General(seat->Generals.back()).SetCity("武关");
    ASSERT_THAT(seat->Generals, testing::Contains("秦昭襄王"));
    EXPECT_FALSE(DispatchPlan(seat).MusterBest()) << "three stay with the ruler";
}

TEST(Dispatch, WhoHasNoMenStaysAndThePlayerHearsWhy) {
    BeginRealEra(1);
    CityInfo& city = City("雍");
    for (const char* name : {"魏冉", "樗里疾", "白起", "吕礼"}) General(name).SetCity(city.Name);
    // The garrison is counted before anybody is mustered, as the expected message is worked out
    // from its size.
    const Names garrison = city.Generals;
    for (const std::string& name : garrison) General(name).SetKnightCur(0), General(name).SetSoldierCur(0);
    city.Reservist = 0;
    EXPECT_FALSE(DispatchPlan(Game().DataManager.GetCityInfo("雍")).MusterBest());

    // Three soldiers are enough to go. The other change gives one officer two reasons to stay, no
    // men and a wound.
    General("吕礼").SetSoldierCur(3);
    General("白起").SetCurHP(5);
    DispatchPlan plan(Game().DataManager.GetCityInfo("雍"));
    ASSERT_TRUE(plan.MusterBest());
    EXPECT_EQ(plan.Going, Names{"吕礼"});
    // He who has both reasons is counted once, among the wounded. Hence the 2 taken off for those
    // without men: the wounded one and the one who goes.
    EXPECT_EQ(plan.WhyOthersStay(), "1将带伤，" + std::to_string(garrison.size() - 2) + "将无兵");
}

TEST(Dispatch, TheRearSendsWhomItCanSpareToOnePlace) {
    BeginRealEra(1);
    Game().CurrentKing = "秦昭襄王";
    // The month matters: an army has to arrive within the year, and the last month, tried at the
    // end, leaves no time.
    Game().CurrentMonth = 1;
    CityInfo &rear = City("雍"), &goal = City("函谷关");
    ASSERT_TRUE(IsBehindBorders(rear, rear.King()) && !IsBehindBorders(goal, goal.King()));
    for (const char* name : {"魏冉", "樗里疾", "白起", "吕礼", "公子市", "孟芈"}) General(name).SetCity(rear.Name);
    // With the officers emptied here and the other cities' reserves at 0 below, the 150 reservists
    // are what the rear has to give.
    for (const std::string& name : rear.Generals) General(name).SetKnightCur(0), General(name).SetSoldierCur(0);
    rear.Reservist = 150;
    for (const std::string& name : King(Game().CurrentKing).Citys) {
        // Officers were moved by hand, so the posts of the cities are filled anew before the levy
        // is worked out.
        City(name).FindMajorWise();
        if (name != rear.Name) City(name).Reservist = 0;
    }

    Names behind = King(Game().CurrentKing).Citys;
    // Noted before anybody marches; the armies may come from these places alone.
    std::erase_if(behind, [](const std::string& name) { return !IsBehindBorders(City(name), Game().CurrentKing); });
    const Levy levy = FindLevy(goal);
    SendLevy(levy, goal);
    int men = 0, generals = 0;
    for (const ArmyPtr& army : Game().DataManager.Armys) {
        EXPECT_EQ(army->CityTo, goal.Name);
        EXPECT_LE(std::ssize(army->Generals), MostGeneralsInArmy);
        EXPECT_THAT(behind, testing::Contains(army->CityFrom));
        men += army->SoldierNum();
        generals += army->Generals.size();
    }
    // What the levy promised is what marches: SendLevy must neither drop nor add men or officers
    // when it splits them into armies.
    EXPECT_EQ(std::pair(men, generals), std::pair(levy.men, levy.generals));
    EXPECT_EQ(rear.Reservist, 0);
    EXPECT_EQ(rear.King(), Game().CurrentKing) << "somebody stays";
    EXPECT_THAT(CheckInvariants(), IsEmpty());

    Game().CurrentMonth = CampaignClock::Months;
    EXPECT_THAT(FindLevy(City("武关")).parties, IsEmpty()) << "nobody would be there this year";
}

TEST(Dispatch, OnlyWhoFindsRoomIsNamedAsHelp) {
    BeginRealEra(1);
    Game().CurrentKing = "秦昭襄王";
    // Sets the limit relative to the present garrison, so 0 means full and 1 means room for one
    // more, whatever the era's table says.
    const auto leaveRoomFor = [](int more, CityInfo& place) { place.GeneralMax = place.Generals.size() + more; };
    CityInfo &own = City("函谷关"), &target = City("安邑");
    General("白起").SetCity("咸阳");
    leaveRoomFor(1, own);
    EXPECT_EQ(WhoCouldHelp(own), "咸阳之白起");
    leaveRoomFor(0, own);
    EXPECT_EQ(WhoCouldHelp(own), "");
    EXPECT_EQ(WhyNoHelp(own), "函谷关城中已满，容不下援军。");
    General("白起").SetCity(own.Name);
    leaveRoomFor(0, target);
    EXPECT_EQ(WhoCouldHelp(target), "函谷关之白起") << "once it is taken, its garrison has gone";
}

TEST(Dispatch, APlaceCallsForHelpThatCanStillSaveIt) {
    BeginRealEra(1);
    Game().CurrentKing = "秦昭襄王";
    const CityInfo& place = City("函谷关");
    General("白起").SetCity("咸阳");
    GeneralInfo& foe = General("暴鸢");
    // The foe has to be on the march and bound for the place before its danger can be judged; his
    // strength is then varied while all else stays the same.
    const ArmyPtr enemy = MarchOut(City(foe.City()), {foe.Name});
    ASSERT_TRUE(SendArmy(*enemy, place.Name));
    foe.Strength = 2000;
    EXPECT_TRUE(CallsForHelp(place, *enemy));
    foe.Strength = 0;
    EXPECT_FALSE(CallsForHelp(place, *enemy)) << "it will hold";
    foe.Strength = 2000;
    // Puts the army at the end of its road: the strength is again that of the first check, so the
    // lack of time alone decides.
    enemy->Position = place.Pos, enemy->Route = {place.Pos};
    EXPECT_FALSE(CallsForHelp(place, *enemy)) << "nobody would be there in time";
}

TEST(Dispatch, WhoIsMarchedOnSendsNobodyAway) {
    BeginRealEra(1);
    Game().CurrentKing = "秦昭襄王";
    const CityInfo& goal = City("函谷关");
    General("白起").SetCity("咸阳");
    for (const char* name : {"魏冉", "樗里疾"}) General(name).SetCity("雍");
    const ArmyPtr enemy = MarchOut(City(General("暴鸢").City()), {"暴鸢"}),
                  other = MarchOut(City(General("匡章").City()), {"匡章"});
    ASSERT_TRUE(SendArmy(*enemy, goal.Name));
    General("暴鸢").Strength = 2000;
    // Tells whether a levy takes anybody from the place; the size of the party does not matter.
    const auto gives = [&](const std::string& place, const Levy& levy) {
        return std::ranges::any_of(levy.parties, [&](const Levy::Party& party) { return party.from->Name == place; });
    };
    // The starting point for what follows: both places give while no enemy is bound for them, so
    // the later refusals come from the second army.
    EXPECT_TRUE(gives("咸阳", FindHelp(goal)) && gives("雍", FindLevy(goal)) && CallsForHelp(goal, *enemy));
    ASSERT_TRUE(SendArmy(*other, "雍"));
    EXPECT_FALSE(gives("雍", FindLevy(goal)));
    // The same army is turned towards the other city. Its officer was the goal's help, and as
    // nobody is left who could come, the goal no longer calls.
    ASSERT_TRUE(SendArmy(*other, "咸阳"));
    EXPECT_FALSE(gives("咸阳", FindHelp(goal)) || CallsForHelp(goal, *enemy));
    EXPECT_EQ(WhoCouldHelp(goal), "");
    // The brackets are full-width characters, so the regular expression takes them literally and
    // not as a group.
    EXPECT_THAT(WhyNoHelp(goal), testing::ContainsRegex("咸阳之白起.*（其地亦有敌来）"));
}

TEST(Dispatch, APlaceWithoutOwnerIsTakenByWhoCanBeSpared) {
    BeginRealEra(1);
    Game().CurrentKing = "秦昭襄王";
    General("庶长封").SetCity("雍");
    City("萧关").SetKing("");
    // Asks anew at each call, because the answer depends on where the officers are at that moment.
    const auto governor = [] { return FindGovernorFor(City("萧关"))->Name; };
    EXPECT_EQ(governor(), "庶长封");
    General("庶长封").SetCity("咸阳");
    EXPECT_EQ(General(governor()).City(), "咸阳") << "the governor of 雍 must stay";
    const Names garrison = City("咸阳").Generals;
    // Leaves the first four of the garrison. The list was copied above because SetCity changes the
    // city's own.
    for (size_t i = 4; i < garrison.size(); ++i) General(garrison[i]).SetCity("武关");
    City("咸阳").FindMajorWise();
    EXPECT_EQ(General(governor()).City(), "武关") << "three stay with the ruler";

    // The name is kept before sending, since a second question could be answered with somebody
    // else once he has left.
    const std::string sent = governor();
    ASSERT_TRUE(SendGovernor(General(sent), City("萧关")));
    EXPECT_EQ(FindArmyBoundFor(City("萧关"))->Major, sent);
    EXPECT_EQ(FindArmyBoundFor(City("番阳")), nullptr);
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Dispatch, ASixthStays) {
    BeginRealEra(1);
    DispatchPlan plan(Game().DataManager.GetCityInfo("咸阳"));
    // Four entries of one name serve as filler, as the limit counts entries. The fifth fits, the
    // sixth is refused and stays, and taking one out makes room again.
    plan.Going = Names(4, "王龁");
    EXPECT_TRUE(plan.Toggle("白起"));
    EXPECT_FALSE(plan.Toggle("魏冉"));
    EXPECT_THAT(plan.Staying, testing::Contains("魏冉"));
    EXPECT_TRUE(plan.Toggle("白起"));
    EXPECT_TRUE(plan.Toggle("魏冉"));
}

// Wars all over the map, with a save and a load every few seconds: armies march, wait, cheer and flee through them.
TEST(Year, GoesOnSoundlyThroughSavesAndLoads) {
    BeginRealEra(1);
    WorldInspector::Instance().IsOn = true;
    Unrest unrest;
    std::set<int> savedStates;
    for (int round = 0; round < 60; ++round) {
        unrest.Play(97, 12);
        // Adds to the general facts where each army is bound, its state and its position to one
        // decimal, so an army that loads with another goal or state shows up as a difference.
        const auto places = [] {
            Names lines = Facts();
            for (const ArmyPtr& army : Game().DataManager.Armys)
                lines.push_back(
                    fmt::format("{} {} {:.1f} {:.1f}", army->CityTo, army->State, army->Position.x, army->Position.y));
            return lines;
        };
        for (const ArmyPtr& army : Game().DataManager.Armys) savedStates.insert(army->State);
        // Has to be taken before the load, which puts the world from the record in place of the
        // one played so far.
        const Names before = places();
        RecordController::Instance().SaveRecord(1);
        ASSERT_TRUE(RecordController::Instance().LoadRecord(1));
        ASSERT_THAT(Differences(places(), before), IsEmpty()) << "round " << round;
        ASSERT_THAT(CheckInvariants(), IsEmpty());
    }
    // Proves that the rounds saved armies in each of the four states; otherwise a state that fails
    // to load could go unnoticed. The set is sorted, so the order is fixed.
    EXPECT_THAT(savedStates, testing::ElementsAre(0, 1, 2, 3));
}

TEST(Gathering, SendsTheStrongestInFivesAndNeverTheRuler) {
    BeginRealEra(1);
    // Runs over a copy, so that joining may change the king's own list. In the next lines the base
    // value is assigned first, as the argument of SetCurHP, so the current value is not set
    // against an old base.
    for (const std::string& name : Names(King("秦昭襄王").Generals)) {
        General(name).JoinToTheKing("秦昭襄王");
        General(name).SetCurHP(General(name).BaseHP = 51);
    }
    // One point below the others, and that is enough to keep him from being sent, even when the
    // number asked for has no real limit.
    General("白起").SetCurHP(50);
    // Seven officers in armies of at most five give one of 5 and one of 2.
    SetArmyMove("咸阳", "雍", 7, 5);
    const auto& armies = Game().DataManager.Armys;
    ASSERT_EQ(armies.size(), 2u);
    EXPECT_EQ(std::pair(armies[0]->Generals.size(), armies[1]->Generals.size()), std::pair(5ul, 2ul));
    SetArmyMove("咸阳", "雍", INT_MAX, 5);
    EXPECT_THAT(City("咸阳").Generals, testing::UnorderedElementsAre("秦昭襄王", "白起"));
}

TEST(Gathering, AKingWithAFoeGathersBesideHim) {
    BeginRealEra(1);
    Game().SetDifficulty(1);
    Game().CurrentKing = "周赧王";
    King("秦昭襄王").Enemy = {"周赧王"};
    ConcentrateTroops();
    // Without this check the loop below would pass on an empty list and prove nothing.
    ASSERT_THAT(Game().DataManager.Armys, testing::Not(IsEmpty()));
    for (const ArmyPtr& army : Game().DataManager.Armys)
        EXPECT_EQ(std::pair(army->King, army->CityTo), (std::pair<std::string, std::string>("秦昭襄王", "宜阳")));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Terrain, FollowsTheMapAndTheSeason) {
    BeginRealEra(1);
    Pack::OpenBuiltIn();
    // The first three rows ask for one point in different months and get 0, 1 and 2, so the season
    // decides there. The last lies far off the map and still gets an answer, the same 3 as the
    // point at 1900.
    const struct {
        Vec3 point;
        int month, terrain;
    } cases[] = {{City("陶").Pos, 1, 0}, {City("陶").Pos, 5, 1}, {City("陶").Pos, 12, 2}, {{1900, 900}, 4, 3},
                 {{500, 300}, 1, 6},     {{60, 1000}, 9, 11},    {{1e9, 900}, 1, 3}};
    for (const auto& [point, month, terrain] : cases) {
        Game().CurrentMonth = month;
        EXPECT_EQ(TerrainAt(point), terrain) << point.x << "," << point.y;
    }
}
