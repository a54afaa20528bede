// The rules of content/Scripts, one at a time, in the first era.
#include "battle/WarControl.h"
#include "campaign/rules/CampaignClock.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Downfall.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/Levy.h"
#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Parties.h"
#include "campaign/rules/Takeover.h"
#include "campaign/rules/War.h"
#include "config/Language.h"
#include "config/Spoken.h"
#include "core/Random.h"
#include "events/rules/EventResults.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/world/Realm.h"
#include "world/Invariants.h"
#include "world/MyPathfinding.h"
#include "world/Recruiting.h"
#include "world/chronicle/Accounts.h"
#include "world/chronicle/Tidings.h"
#include "world/events/HistoricalEventsManager.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::IsSupersetOf;

namespace {

// Full names of kings, as the data and scripts use them for keys. Zhao is the player unless a test
// says otherwise.
const std::string Qin = "秦昭襄王", Han = "韩襄王", Zhao = "赵武灵王";

// Each test starts in the first era as Zhao on the middle difficulty, changes the world by hand,
// runs one hook or rule of the scripts through Evaluate and looks at what has become of the world.
// Who begins the era anew inside a loop has to choose the player again, as SetUp did.
class ScriptedRules : public testing::Test {
protected:
    void SetUp() override {
        BeginRealEra(1);
        Game().CurrentKing = Zhao;
        Game().SetDifficulty(1);
    }
    // The world must hold together after each test too. Whoever bends it for a question, such as a
    // king's list of places, has to put it back before the end.
    void TearDown() override { EXPECT_THAT(CheckInvariants(), IsEmpty()); }

    // From now on every chance has this outcome, and the global `asked` holds the last.
    static void FixChances(bool outcome) {
        Evaluate("local outcome = ... function Realm.Chance(percent) asked = percent return outcome end", {outcome});
    }
    // Council.Hold is emptied first, so a second heals, fills up and redirects armies but no king
    // plans a new march. It stays empty for what follows, so a test that needs councils cannot
    // call this before them.
    static void Second() { EXPECT_EQ(Evaluate("function Council.Hold() end OnMonthPassed.OnMonthPassed()"), ""); }
    static void YearEnd() { EXPECT_EQ(Evaluate("OnWorldMapSceneExit.OnWorldMapSceneExit()"), ""); }

    // Armies started by Send have come from no council. This enters the attack in the scripts' own
    // count, as for one that Qin has decided on.
    static void CountQinsAttack(const std::string& place) {
        EXPECT_EQ(Evaluate("local data, place, king = GamePublic.DataManager, ... "
                           "Realm.CountAttack(data.Citys[place], data.Kings[king])",
                           {place, Qin}),
                  "");
    }

    // The default passes over the first in the list, whom the tests take to be the king himself. A
    // number beyond the list throws, so a realm with too few men ends the test there.
    static GeneralInfo& OfficerOf(const std::string& king, int number = 1) {
        return General(King(king).Generals.at(number));
    }
    static ArmyPtr Send(const std::string& general, const std::string& to) {
        const ArmyPtr army = MarchOut(City(General(general).City()), {general});
        // Expected and not asserted, because gtest's ASSERT cannot be used in a function that
        // returns a value.
        EXPECT_TRUE(SendArmy(*army, to));
        return army;
    }
    // By the player.
    static long TimesHeard(const std::string& words) {
        return std::ranges::count_if(Tidings::Instance().Heard, [&](const Tiding& tiding) {
            return tiding.Line.find(words) != std::string::npos;
        });
    }
};

} // namespace

TEST_F(ScriptedRules, TheForecastAgreesWithTheDuels) {
    Random random(3);
    Names pool = Game().DataManager.GetAllGeneralList();
    int agreed = 0, won = 0;
    for (int war = 0; war < 300; ++war) {
        Names sides[2];
        // The index runs on from the first side to the second, so nobody fights on both. Sides
        // have between one and six men or so, taken from a random spot in the list.
        for (int i = 0, first = random.Range(0, pool.size() - 10); i < 2; ++i)
            for (int count = random.Range(1, 6); count--;) sides[i].push_back(pool[first++]);
        // Wounds and losses of the war before would otherwise decide this one.
        for (const Names& side : sides) RestoreFully(side);
        // Names travel as one string with commas and are taken apart in the script. Any answer but
        // nil from Forecast.Needed counts as a forecast victory and comes back as "True".
        const std::string forecast = Evaluate(R"(local sides = {}
            for i, names in ipairs({ ... }) do
              sides[i] = {}
              for name in names:gmatch("[^,]+") do table.insert(sides[i], Forecast.Fighter(GamePublic.DataManager.Generals[name])) end
            end
            return Forecast.Needed({ sides[1] }, sides[2], 100) ~= nil)",
                                              {Join(sides[0], ","), Join(sides[1], ",")});
        const bool isWon = FightDuels(sides[0], sides[1]);
        won += isWon;
        agreed += forecast == (isWon ? "True" : "False");
        // After each thirtieth war the era is loaded afresh, so that what the duels do to the
        // generals does not pile up over all 300.
        if (war % 30 == 29) ASSERT_TRUE(Game().LoadTimesInfo(1));
    }
    EXPECT_GT(agreed, 280);
    // Guards the figure above: with fewer than 200 wars won and more than 100, a forecast that
    // gave the same answer each time would be right in at most 199 of 300, far from 280.
    EXPECT_THAT(won, testing::AllOf(testing::Gt(100), testing::Lt(200)));
}

TEST_F(ScriptedRules, ASecondHealsFillsUpAndFreesOwnPrisoners) {
    // Three men for three rules: 白起 of a computer king is healed and filled up, the player's
    // officer must get no soldiers by himself while IsHelper is off, and 魏冉 is a prisoner of the
    // king he belongs to.
    GeneralInfo &rider = General("白起"), &players = OfficerOf(Zhao), &captive = General("魏冉");
    rider.SetLevel(22);
    rider.BaseHP = 101;
    rider.SetCurHP(2), rider.SetKnightCur(rider.KnightMax - 1), rider.SetSoldierCur(0);
    players.SetSoldierCur(0);
    captive.SetPrisoner(Qin);
    captive.SetCity(captive.City());
    for (const auto& [name, city] : Game().DataManager.Citys) city->Reservist = 200;
    Game().IsHelper = false;
    Second();
    // Health rises by three, from 2 to 5, but no men come yet. From 51 it goes to 54, and then one
    // rider and one soldier join him.
    EXPECT_EQ(std::tuple(rider.CurHP(), rider.KnightCur(), rider.SoldierCur()), std::tuple(5, rider.KnightMax - 1, 0))
        << "he is hardly able to lead";
    rider.SetCurHP(51);
    Second();
    EXPECT_EQ(std::tuple(rider.CurHP(), rider.KnightCur(), rider.SoldierCur()), std::tuple(54, rider.KnightMax, 1));
    EXPECT_EQ(players.SoldierCur(), 0);
    EXPECT_EQ(captive.Prisoner(), "");
}

TEST_F(ScriptedRules, ThePlayerHearsWhoHasScaredAnArmyAway) {
    // Instead of showing the message, the script keeps the name of whoever is said to have scared
    // the army.
    Evaluate("function News.CallAttackOff(king, to, deterrent) scared = deterrent and deterrent.Name end");
    const std::string hero = OfficerOf(Zhao).Name, goal = "晋阳";
    ASSERT_EQ(City(goal).King(), Zhao);
    const ArmyPtr army = Send("魏冉", goal);
    CountQinsAttack(goal);
    // The strengths are stepped so that just one man explains the retreat: the attacker outdoes
    // the rest of the garrison, and the hero with his 90,000 health outdoes the attacker.
    General("魏冉").Strength = 900; // more than the others there
    General(hero).BaseHP = 90'000;
    General(hero).SetCurHP(90'000);
    General(hero).SetCity(goal);
    // The places' commanders have to be chosen again once men have been moved or changed; the
    // tests do so wherever SetCity has emptied or filled a place.
    for (const auto& [name, city] : Game().DataManager.Citys) city->FindMajorWise();
    Second();
    EXPECT_EQ(City(army->CityTo).King(), Qin);
    EXPECT_EQ(Evaluate("return scared"), hero);
}

TEST_F(ScriptedRules, WhoComesForAPlaceThatHasBecomeThePlayersIsAnnouncedOnce) {
    const std::string goal = "洛邑";
    General("白起").Strength = 2000;
    const ArmyPtr army = Send("白起", goal);
    Second();
    const std::string warning = "白起自" + army->CityFrom + "来犯洛邑";
    // While the place is another king's, the player hears nothing of this army. It becomes his
    // concern only when the place's owner becomes the player, on the next line.
    EXPECT_EQ(TimesHeard(warning), 0);
    Game().CurrentKing = City(goal).King();
    CountQinsAttack(goal); // another's
    // Two seconds but one warning: the second one shows that it is not repeated.
    Second(), Second();
    ASSERT_EQ(army->CityTo, goal);
    EXPECT_EQ(TimesHeard(warning), 1);
    EXPECT_EQ(MarchSpeed(*army), 20) << "help shall come before him, also when he has just been loaded";
}

TEST_F(ScriptedRules, BesideFriendsThePlayersPlaceLiesBehindTheBorders) {
    const std::string place = "邺", wei = "魏襄王"; // between 赵 and its own
    Game().CurrentKing = wei;
    // A friend begins at 100: at 99 the same place still counts as border. The rule holds for the
    // player's king only, which the last lines show by making another king the player.
    for (const int closeness : {99, 100}) {
        King(Zhao).Closeness[wei] = closeness;
        EXPECT_EQ(IsBehindBorders(City(place), wei), closeness == 100);
    }
    Game().CurrentKing = Han;
    EXPECT_FALSE(IsBehindBorders(City(place), wei)) << "a computer king trusts nobody";
}

TEST_F(ScriptedRules, WhoHasLostAPlaceToThePlayerAnswersInEarnest) {
    const std::string chu = "楚怀王", lost = "上蔡";
    FixChances(true);
    for (const bool isBeaten : {false, true}) {
        BeginRealEra(1);
        Game().CurrentKing = Han;
        Game().CurrentMonth = 6;
        Evaluate("Leagues.Begin()");
        // The garrison is moved out before the place changes its king, and men of the new owner
        // move in, so that it is neither held by strangers nor empty.
        for (const std::string& name : Names(City(lost).Generals)) General(name).SetCity("鄂");
        City(lost).SetKing(Han);
        for (const char* name : {"公子咎", "张开地", "仲芈"}) General(name).SetCity(lost);
        for (const char* name : {"公子几瑟", "昭雎", "屈原", "陈轸"}) General(name).SetCity("鄂");
        for (const auto& [name, city] : Game().DataManager.Citys) city->FindMajorWise();
        // The two rounds differ in this call alone, which marks the loss as a defeat by the
        // player.
        if (isBeaten) King(chu).OnWarCloseness(Han);
        Evaluate("for _ = 1, 3 do Council.Hold('" + chu + "') end");
        size_t most = 0;
        // What counts is the largest single army against the player, not their number: at least
        // two generals together are an answer in earnest.
        for (const ArmyPtr& army : Game().DataManager.Armys)
            if (City(army->CityTo).King() == Han) most = std::max(most, army->Generals.size());
        EXPECT_EQ(most >= 2, isBeaten) << most << " generals";
    }
}

TEST_F(ScriptedRules, OnHardWhomThePlayerHasRobbedFillsThePlacesBesideHim) {
    const std::string chu = "楚怀王", lost = "上蔡", beside = "鄂";
    for (const int difficulty : {Options::Medium, Options::Hard}) {
        BeginRealEra(1);
        Game().CurrentKing = Han;
        Game().SetDifficulty(difficulty);
        for (const std::string& name : Names(City(lost).Generals)) General(name).SetCity("郢");
        City(lost).SetKing(Han);
        OfficerOf(Han).SetCity(lost);
        for (const auto& [name, city] : Game().DataManager.Citys) city->FindMajorWise();
        King(chu).OnWarCloseness(Han);
        // With no plans of attack and no gathering moves, the only men who still march are those
        // sent because of the loss.
        Evaluate("Rules.Attack.Plans, Rules.Gathering.Moves = 0, 0 Council.Hold('" + chu + "')");
        // Men in the place and men on their way to it count alike. Four are reached on hard and
        // not on medium.
        size_t defenders = City(beside).Generals.size();
        for (const ArmyPtr& army : Game().DataManager.Armys)
            if (army->CityTo == beside) defenders += army->Generals.size();
        EXPECT_EQ(defenders >= 4, difficulty == Options::Hard) << defenders;
    }
}

TEST_F(ScriptedRules, WhoIsBeatenOffKeepsAwayAndThenSuesForPeace) {
    std::string foe, place, captive;
    // The rounds depend on their order. The first finds out who attacks the player, where and
    // under whom; the second begins the same era, lets just this army be beaten and its commander
    // captured, and expects that king to stay away.
    for (const bool isBeaten : {false, true}) {
        BeginRealEra(1);
        Game().CurrentKing = Zhao;
        Game().CurrentMonth = 8;
        if (isBeaten) {
            const ArmyPtr army = Send(captive, place);
            General(captive).SetPrisoner(Zhao);
            WarHandover war = Between(army, City(place));
            war.SetWinner(Other(war.Attacker()));
            Settle(war);
        }
        Evaluate(R"(for _ = 1, 30 do
          for _, king in pairs(GamePublic.DataManager:GetKingList()) do
            if Realm.IsComputer(king) then Council.Hold(king) end
          end
        end)");
        Names comers;
        for (const ArmyPtr& army : Game().DataManager.Armys) {
            if (!army->IsInPlay() || City(army->CityTo).King() != Zhao) continue;
            comers.push_back(army->King);
            // Kept anew for each army that is found, so the last one in the list becomes the foe
            // of the second round.
            if (!isBeaten) foe = army->King, place = army->CityTo, captive = army->Major;
        }
        ASSERT_EQ(Holds(comers, foe), !isBeaten) << foe;
    }

    // Plays the player: it says yes to a question and passes on through dialogues. The answer is
    // the question's text followed by whether the game went on, so a bare "true" means that nobody
    // has asked.
    const auto ask = [] {
        return Evaluate(R"(local question, hasGoneOn = "", false
          MessageBox = { Show = function(text, yes) question = text yes() end }
          DialoguePanel = { Show = function(_, _, goOn) goOn() end }
          Terms.Ask(function() hasGoneOn = true end)
          return question .. tostring(hasGoneOn))");
    };
    EXPECT_EQ(ask(), "true") << "not in the same year";
    // From here on the year is right, and one obstacle after the other is set up, tried and taken
    // away again. Each has to silence the offer by itself.
    ++Game().CurrentYear;
    const std::string hostage = King(Zhao).Generals.back(), home = General(hostage).City();
    General(hostage).SetCity(King(foe).Citys.front());
    General(hostage).SetPrisoner(foe);
    EXPECT_EQ(ask(), "true") << "he holds one of ours";
    General(hostage).SetPrisoner("");
    General(hostage).SetCity(home);
    Evaluate("Leagues.PlaceFalls(...)", {place, foe, Zhao});
    EXPECT_EQ(ask(), "true") << "he has taken one of our places since";
    Evaluate("Leagues.LastRepulse(...).isAvenged = nil", {foe});
    // The foe's places are taken out for one question and put back on the line after it, as the
    // terms below and the check at the end need them.
    const Names land = std::exchange(King(foe).Citys, {});
    EXPECT_EQ(ask(), "true") << "he has nothing left to offer";
    King(foe).Citys = land;
    // The words depend on how many places the player has: as many as the foe gives one text, eight
    // the other. Realm.PlayerPlaces is replaced for this question only and restored in the same
    // script.
    for (const auto& [places, words] : {std::pair{King(foe).Citys.size(), "不克，无意再战"}, {8, "不敢再犯"}})
        EXPECT_THAT(Evaluate(R"(local places, question, count = ..., "", Realm.PlayerPlaces
          function Realm.PlayerPlaces() return places end
          MessageBox = { Show = function(text) question = text end }
          Terms.Ask(function() end)
          Realm.PlayerPlaces = count
          return question)",
                             {int(places)}),
                    HasSubstr(words))
            << King(foe).Citys.size();
    // Money may only pass from the one treasury to the other: the player has more afterwards, yet
    // the sum of both is unchanged.
    const int own = King(Zhao).TotalMoney(), all = own + King(foe).TotalMoney();
    EXPECT_THAT(ask(), testing::AllOf(HasSubstr(place), HasSubstr(captive), testing::EndsWith("true")));
    EXPECT_GT(King(Zhao).TotalMoney(), own);
    EXPECT_EQ(King(Zhao).TotalMoney() + King(foe).TotalMoney(), all);
    EXPECT_EQ(General(captive).Prisoner(), "");
    EXPECT_EQ(TimesHeard(captive + "获释归"), 1);
    EXPECT_GE(King(foe).GetCloseness(Zhao), 100);
    EXPECT_EQ(ask(), "true") << "they are friends";
}

TEST_F(ScriptedRules, APlaceTakenFromTheDislikedPleasesOthersAndTheDreadedAreLeftFirst) {
    const std::string wei = "魏襄王";
    Game().CurrentKing = Han;
    // Both of the robbed stand at the edge: Qin at 59 is disliked, 楚怀王 at 60 is not. Two places
    // fall to Han, but only the first pleases 魏襄王, so 90 becomes 120 and not 150.
    King(wei).Closeness = {{Qin, 59}, {"楚怀王", 60}, {Han, 90}};
    for (const std::string& loser : {Qin, std::string("楚怀王")})
        Evaluate("Leagues.PlaceFalls('宜阳', ...)", {Han, loser});
    EXPECT_EQ(King(wei).GetCloseness(Han), 120);
    EXPECT_EQ(Evaluate("return (Leagues.SharedFoes(...))", {Qin}), "楚、赵、魏") << "not the overlord's, whom all respect";
    // Fear halves what is above the lowest value: 120 becomes 60, then 30, and a third turn leaves
    // it at 30.
    for (const int closeness : {60, 30, 30}) { // once all fear him
        Evaluate("function Realm.IsPlayerFeared() return true end Leagues.Drift(GamePublic.DataManager.Kings['" + wei +
                 "'])");
        EXPECT_EQ(King(wei).GetCloseness(Han), closeness);
    }
}

TEST_F(ScriptedRules, NobodyComesForLandAloneAfterAWar) {
    const std::string attacked = "中山王尚", attacker = Han;
    Evaluate("Leagues.PlayerMarches(...)", {attacked});
    // The order matters, as the attacker comes twice. His first turn is for land, and once he has
    // turned on the player his second finds a war that is still going on. The one whom the player
    // marched against has an old grudge instead.
    for (const auto& [foe, why] : {std::pair{attacked, "旧怨"}, {attacker, "只图我地"}, {attacker, "战事未息"}}) {
        King(foe).Closeness.Set(Zhao, 25);
        EXPECT_THAT(Evaluate("return Leagues.TurnOnPlayer(GamePublic.DataManager.Kings[...])", {foe}), HasSubstr(why));
    }
}

TEST_F(ScriptedRules, ArmiesUnderWayThinkAgain) {
    const std::string home = General("白起").City(), goal = "洛邑", owner = City(goal).King();
    General("白起").Strength = 2000;
    const ArmyPtr army = Send("白起", goal);
    Second();
    EXPECT_EQ(army->CityTo, goal) << "it will win";

    const auto dismiss = [] { General("白起").SetSoldierCur(0), General("白起").SetKnightCur(0); };
    // Four reasons to go home: the leader has become weak, has no men left, his king is now allied
    // with the owner, or the place now belongs to the player. The last must stay last, since the
    // loop restores strength, men and alliance but not the former player.
    const std::function<void()> reasons[] = {[] { General("白起").Strength = 1; }, dismiss,
                                             [&] { King(Qin).AddAlliance(3, owner, Zhao, ""); },
                                             [&] { Game().CurrentKing = owner; }};
    for (const auto& reason : reasons) {
        General("白起").Strength = 2000;
        General("白起").SetSoldierCur(50);
        King(Qin).RemoveAlliance(owner);
        ASSERT_TRUE(SendArmy(*army, goal));
        reason();
        Second();
        // The number after a failure is the reason's position in the list, from 0.
        EXPECT_EQ(army->CityTo, home) << &reason - reasons;
    }
}

TEST_F(ScriptedRules, TheNewYearCallsNoArmyBack) {
    const std::string goal = "临淄"; // behind places that it would have to take first
    Game().CurrentMonth = 1;
    const ArmyPtr army = Send("白起", goal);
    // HandleKing is emptied, so what is tried is the new year's own treatment of armies and not
    // what a king orders on that day.
    Evaluate("function OnInternamAffairsExit.HandleKing() end OnInternamAffairsExit.OnInternamAffairsExit()");
    EXPECT_EQ(army->CityTo, goal);
}

TEST_F(ScriptedRules, ANeighbourRelievesAPlaceOnlyWhenThatHelps) {
    const std::string goal = "雍";
    const ArmyPtr army = Send(OfficerOf(Zhao).Name, goal);
    // The limits are raised before health and soldiers are set, so that the large figures fit
    // under them.
    const auto strengthen = [](GeneralInfo& general, int figure) {
        general.Strength = general.BaseHP = general.SoldierMax = figure;
        general.SetCurHP(figure), general.SetSoldierCur(figure);
    };
    strengthen(General(army->Major), 5000);
    Second();
    // Against 5000 no neighbour could turn the day, so the attacker's army stays the only one.
    // With 白起 at 90,000 help has a point and sets out.
    EXPECT_EQ(Game().DataManager.Armys.size(), 1u);

    strengthen(General("白起"), 90000);
    Evaluate("function News.TellNext(line) told = line end");
    Second(), Second();
    EXPECT_THAT(Evaluate("return told"), HasSubstr("往雍增援"));
    ASSERT_EQ(Game().DataManager.Armys.size(), 2u);
    const ArmyInfo& relief = *Game().DataManager.Armys.back();
    EXPECT_EQ(std::pair(relief.Major, relief.CityTo), std::pair(std::string("白起"), goal));
    // The king himself must not be among those who go.
    EXPECT_FALSE(Holds(relief.Generals, Qin));
}

TEST_F(ScriptedRules, WhoStandsBeforeAPlaceThatHasBeenLostComesForIt) {
    const std::string lu = "鲁平公", seat = General(lu).City();
    const ArmyPtr court = MarchOut(City(seat), City(seat).Generals);
    // The whole court is on the road, so the king holds no place at all. Qin then moves into the
    // seat which the army still has as its goal.
    ASSERT_TRUE(King(lu).Citys.empty());
    court->CityTo = seat;
    City(seat).SetKing(Qin);
    OfficerOf(Qin).SetCity(seat);
    City(seat).FindMajorWise();
    Second();
    // The step has to end in a meeting with the place. Had the army gone elsewhere, there would be
    // none.
    EXPECT_EQ(StepArmy(*court, 1).city, Game().DataManager.Citys.ValueOr(seat));
}

TEST_F(ScriptedRules, WhoHasNeitherLandNorMenGivesUpBeforeThePlayersPlaceAndHisRealmEnds) {
    for (const int state : {ArmyInfo::Retreating, ArmyInfo::Marching, ArmyInfo::Standing})
        for (const bool isDrivenOutByPlayer : {false, true}) {
            SCOPED_TRACE(testing::Message() << state << isDrivenOutByPlayer);
            BeginRealEra(1);
            const std::string lu = "鲁平公", seat = General(lu).City();
            // Without soldiers or knights there is nothing left to fight with, which is one half
            // of the rule; the lost seat is the other.
            for (const std::string& name : City(seat).Generals)
                General(name).SetSoldierCur(0), General(name).SetKnightCur(0);
            const std::string straggler = City(seat).Generals.back();
            // Taken out of the place before the flight, so that he is not in the court's army and
            // can lead the second one.
            General(straggler).SetCity("");
            FleeFrom(City(seat));
            const ArmyPtr court = Game().DataManager.FindArmyOf(lu);
            const ArmyPtr others = FoundArmy({.King = lu,
                                              .CityTo = court->CityTo,
                                              .Position = City(seat).Pos,
                                              .Generals = {straggler},
                                              .Route = court->Route}); // they arrive at the same moment
            const std::string player = City(court->CityTo).King(), victor = isDrivenOutByPlayer ? player : Qin;
            ASSERT_NE(player, "");
            Game().CurrentKing = player;
            City(seat).SetKing(victor);
            OfficerOf(victor).SetCity(seat);
            for (const auto& [name, city] : Game().DataManager.Citys) city->FindMajorWise();
            court->State = others->State = state;
            Meeting meeting;
            // At most 150 steps of a thirtieth of a second, so five seconds, with the rules of a
            // full second after each thirty steps. It ends sooner when the court is gone or stands
            // before a place, and the latter must not happen.
            for (int step = 0; step < 150 && court->IsInPlay() && !meeting.city; ++step) {
                StepArmy(*others, 1.0f / 30);
                meeting = StepArmy(*court, 1.0f / 30);
                ASSERT_EQ(Evaluate("WorldMapState.OnUpdate()"), "");
                if (step % 30 == 29) Second();
            }
            EXPECT_FALSE(meeting.city);
            EXPECT_FALSE(court->IsInPlay());
            EXPECT_FALSE(Game().DataManager.Kings.Contains(lu));
            EXPECT_THAT(MapNews::Instance().Successions, IsEmpty());
            const std::vector<Deed>& deeds = MapNews::Instance().Deeds;
            // Two armies of the realm give up, but its end is told once. The title says who did
            // it: 灭鲁 when the player drove them out, 鲁亡 when Qin did.
            EXPECT_EQ(deeds.size(), 1);
            EXPECT_EQ(deeds.empty() ? "" : deeds.front().title, isDrivenOutByPlayer ? "灭鲁" : "鲁亡");
        }
}

TEST_F(ScriptedRules, ThePlayerHearsWhereHisBeatenCouldGo) {
    const std::string goal = "肤施", lost = "咸阳", home = "离石", he = OfficerOf(Zhao).Name;
    const ArmyPtr army = Send(he, goal);
    // The army is made to come from a place of Qin's. Beaten, it turns back there, and the player
    // is told of 离石, where he could send it instead.
    army->CityFrom = lost;
    army->Position = army->NextPosition = City(goal).Pos;
    WarHandover war = Between(army, City(goal));
    war.SetWinner(Side::Left);
    Settle(war);
    EXPECT_EQ(army->CityTo, lost) << "where it came from";
    EXPECT_THAT(MapNews::Instance().Passing, testing::Contains(HasSubstr("改道" + home)));
    EXPECT_THAT(DoubtsAbout(*army, "晋阳"), IsEmpty());
}

TEST_F(ScriptedRules, AnArmyGoesRoundForeignLandWhereItsOwnRoadsLeadThere) {
    const std::string from = "郯", goal = "上蔡";
    const Names detour = {"昭关", "寿春"};
    const CityInfo& home = City(from);
    const ArmyPtr army = MarchOut(City(from), home.Generals);
    // First makes sure that foreign places do block the direct way; without them a detour would
    // prove nothing.
    ASSERT_THAT(PlacesInTheWay(*army, goal), testing::Not(IsEmpty()));
    EXPECT_EQ(FindDetour(*army, goal), detour);
    EXPECT_THAT(FindDetour(*army, "昭关"), IsEmpty()) << "no need";
    EXPECT_THAT(DoubtsAbout(*army, goal, detour), HasSubstr("绕道昭关、寿春，"));
    EXPECT_TRUE(SendArmy(*army, goal)); // and then he thinks better of it
    // Asked again from the road, as the army already marches straight to the goal. This second
    // answer is the one that gets sent along, and each stop has to be on the route.
    const Names fromRoad = FindDetour(*army, goal);
    EXPECT_TRUE(SendArmy(*army, goal, fromRoad));
    EXPECT_EQ(army->CityTo, goal);
    for (const std::string& stop : fromRoad) EXPECT_THAT(army->Route, Contains(City(stop).Pos)) << stop;
    // Up to 200 seconds in steps of a fifteenth. No step may meet a place, so neither the stops
    // nor foreign land on the way start a fight, and at the end the army is within one unit of its
    // goal.
    for (int step = 0; step < 3000 && army->State == ArmyInfo::Marching; ++step)
        ASSERT_FALSE(StepArmy(*army, 1.0f / 15).city);
    EXPECT_LT((army->Position - City(goal).Pos).Length(), 1);
}

// The question before a march, the word beside its goal and whoever is called there know the same way.
TEST_F(ScriptedRules, ThoseWhoAreCalledGoRoundForeignLandToo) {
    const std::string from = "郯", goal = "上蔡";
    Game().CurrentKing = City(from).King();
    Game().CurrentMonth = 1;
    for (const auto& [name, king] : Game().DataManager.Kings) king->Closeness[Game().CurrentKing] = 200; // all is rear
    const ArmyInfo army = ArmyIn(City(from));
    EXPECT_THAT(WhatAwaits(army, City(goal)), HasSubstr("须先攻取"));
    // The same detour as in the test before, 昭关 and 寿春, now told as the first stop and the number
    // of stops.
    EXPECT_EQ(WhatAwaits(army, City(goal), FindDetour(army, goal)), "绕道昭关等2城");

    // Room for everybody, so the limit of the place does not cut the levy down.
    City(goal).GeneralMax = 99;
    for (int officer : {1, 2, 3}) OfficerOf(Game().CurrentKing, officer).SetCity(from);
    Levy levy = FindLevy(City(goal));
    // Only the party from the far side of the foreign land is of interest; the others are dropped
    // before the levy is sent.
    std::erase_if(levy.parties, [&](const Levy::Party& party) { return party.from->Name != from; });
    ASSERT_EQ(levy.parties.size(), 1);
    SendLevy(levy, City(goal));
    const ArmyPtr called = Game().DataManager.Armys.back();
    // Time is length by speed, then by seconds in a month, and rounded up: a way of two and a half
    // months counts as three. What the levy promised may not be less.
    const int months = std::ceil(LengthOf(called->Route) / MarchSpeed(*called) / CampaignClock::MonthSeconds);
    EXPECT_GE(levy.months, months) << "as long as the detour takes";
    for (int step = 0; step < 3000 && called->IsInPlay(); ++step) ASSERT_FALSE(StepArmy(*called, 1.0f / 15).city);
    EXPECT_FALSE(called->IsInPlay()) << "they have arrived";

    // The place is emptied and left without a king, so a governor can be sent to it. He has to
    // take the same way round.
    FleeFrom(City(goal));
    City(goal).SetKing("");
    ASSERT_TRUE(SendGovernor(General(City(from).Generals.back()), City(goal)));
    EXPECT_THAT(Game().DataManager.Armys.back()->Route, Contains(City("昭关").Pos));
}

TEST_F(ScriptedRules, APartyIsWarnedOfAStrongerGarrison) {
    const CityInfo &home = City("离石"), &goal = City("肤施");
    GeneralInfo& he = OfficerOf(Zhao);
    ArmyInfo party = ArmyIn(home);
    party.Generals = {he.Name};
    he.SoldierMax = 9999;
    for (const auto& [percentOfTheirs, word, isWarned] :
         {std::tuple{150, "约九成胜算", false}, {100, "约五成胜算", false}, {60, "约一成胜算", true}}) {
        he.SetSoldierCur(0);
        // Men are added one by one until the ratio of forces reaches the wanted percentage.
        // LeadInField gives a logarithm, so its exponential is the ratio: a lead of 0 is 1, or 100
        // percent. The walls count against the attacker, hence the minus.
        while (std::exp(LeadInField({he.Name}, goal.Generals, -goal.Defense)) * 100 < percentOfTheirs)
            he.SetSoldierCur(he.SoldierCur() + 1);
        EXPECT_THAT(WhatAwaits(party, goal), HasSubstr(word)) << percentOfTheirs;
        EXPECT_EQ(!DoubtsAbout(party, goal.Name).empty(), isWarned);
    }
    // A second party on its way to the same place takes the warning away, even though he is still
    // at the weakest of the three levels.
    Send(OfficerOf(Zhao, 2).Name, goal.Name);
    EXPECT_EQ(DoubtsAbout(party, goal.Name), "") << "he doesn't go alone";
    EXPECT_EQ(WhatAwaits(party, home), "");
}

TEST_F(ScriptedRules, TheFieldCountsMoreThanMen) {
    GeneralInfo &own = OfficerOf(Zhao), &enemy = OfficerOf(Qin);
    const auto lead = [&](int walls = 0) { return LeadInField({own.Name}, {enemy.Name}, walls); };
    // Both are made equal in all that counts, which must give a lead of exactly 0. Health, magic
    // and soldiers are set below their limits, so that each gain further down has room.
    enemy.Clone(own.Name);
    own.UseForce = enemy.UseForce = "戈";
    for (GeneralInfo* general : {&own, &enemy}) {
        general->BaseHP = general->BaseMP = 80, general->SetCurHP(70), general->SetCurMP(70);
        general->SoldierMax = 100, general->KnightMax = 0, general->SetSoldierCur(80);
    }
    EXPECT_FLOAT_EQ(lead(), 0);
    EXPECT_GT(lead(30000), 0.1f);
    EXPECT_LT(lead(-30000), -0.1f);
    const std::pair<const char*, void (*)(GeneralInfo&)> gains[] = {
        {"the better troops", [](GeneralInfo& general) { general.UseForce = "武"; }},
        {"health", [](GeneralInfo& general) { general.SetCurHP(80); }},
        {"magic", [](GeneralInfo& general) { general.SetCurMP(80); }},
        {"strength", [](GeneralInfo& general) { general.Strength += 10; }},
        {"men", [](GeneralInfo& general) { general.SetSoldierCur(100); }}};
    // The gains add up and are not undone, so each is measured against the lead just before it.
    // Each has to bring more than 0.01 by itself.
    for (const auto& [what, gain] : gains) {
        const float before = lead();
        gain(own);
        EXPECT_GT(lead(), before + 0.01f) << what;
    }
    enemy.SetSoldierCur(0), enemy.SetCurHP(0), enemy.SetCurMP(0), enemy.Strength = 10;
    // With the lead as a logarithm, more than 1 means being over 2.7 times as strong.
    EXPECT_GT(lead(), 1);
}

TEST_F(ScriptedRules, DevelopingCostsStopsAtTheCeilingAndCountsOnceAYear) {
    CityInfo& city = City(General("白起").City());
    const int works = city.Generals.size();
    // One coin short of a work's 200, so nothing happens and nothing is paid.
    city.SetMoney(199);
    EXPECT_EQ(Evaluate("return DoDevelop.DoDevelop('白起')"), "");
    city.SetMoney(9000), city.Population = 799'990, city.Defense = 70'000;
    // Population may grow by the 10 that are left below 800,000, and defence is at its ceiling
    // already. The answer tells what was really gained, hence "10,0".
    EXPECT_EQ(Evaluate("return DoDevelop.DoDevelop('白起')"), "10,0");
    Evaluate("for again = 1, 20 do DoDevelop.DoDevelop('白起') end");
    // One man asks 21 times, but the place pays for no more works than it has generals. With five
    // of them 1000 coins would go, leaving 8000.
    EXPECT_EQ(std::tuple(city.Money(), city.Population, city.Defense), std::tuple(9000 - 200 * works, 800'000, 70'000));
    EXPECT_EQ(Evaluate("return DoSearch.DoSearch('白起')"), "");
}

TEST_F(ScriptedRules, TheYearsOrdersBringWhatTheirCardsPromise) {
    // Moves the year's lot on by one, so that a test can wait for a lucky or an unlucky year
    // without playing any.
    const auto shiftLots = [] { Evaluate("local luck = Realm.Kept('Luck') luck.lot = luck.lot + 1"); };
    const auto lot = [](const char* sides) { return Evaluate("return Realm.YearsLot(" + std::string(sides) + ")"); };
    // Each range is narrowed to 1, so the card's promise can be compared to the last figure.
    Evaluate("Rules.Develop.Population, Rules.Develop.Defense = { from = 1, to = 1 }, { from = 1, to = 1 }");
    // 250 coins pay for one work of 200 and not for two. The card must reckon with this, or it
    // would promise more than the orders bring.
    City(King(Zhao).Citys.back()).SetMoney(250); // for one work
    for (const bool hasRained : {false, true}) {
        while ((lot("Rules.Develop.RainEvery") == "0") != hasRained) shiftLots();
        Evaluate("Realm.ClearCounters()");
        const std::string card = Evaluate("return DoDevelop.Prospect()");
        const int money = King(Zhao).TotalMoney(), people = King(Zhao).TotalPopulation();
        for (const std::string& name : Names(King(Zhao).Generals)) Evaluate("DoDevelop.DoDevelop(...)", {name});
        EXPECT_THAT(card, HasSubstr("+" + std::to_string(King(Zhao).TotalPopulation() - people)));
        EXPECT_THAT(card, HasSubstr("费用　" + std::to_string(money - King(Zhao).TotalMoney())));
        EXPECT_EQ(card.find("春雨足") != card.npos, hasRained);
    }

    // The rumour is meant for the seeker with 150. A man with 200, who can be found in the same
    // city and may join first, must not take it away from him.
    GeneralInfo &seeker = General("肥义"), &newcomer = OfficerOf(Han, 3); // who joins before him, and is cleverer
    seeker.Intellect = 150, newcomer.Intellect = 200;
    newcomer.GoFree();
    newcomer.SetCity(seeker.City());
    std::string card;
    while ((card = Evaluate("return DoSearch.Prospect()")).find("传闻　邯郸有「") == card.npos) shiftLots();
    // Lengths and positions are both in bytes, so cutting between the brackets is right although
    // each sign takes several.
    const size_t from = card.find("有「") + std::strlen("有「");
    const std::string treasure = card.substr(from, card.find("」") - from);
    ASSERT_TRUE(LuaDataManager::Item.Contains(treasure)) << card;
    EXPECT_EQ(King(Zhao).GetObjectsNum(treasure), 0);
    FixChances(true);
    Evaluate("Realm.ClearCounters()");
    for (const std::string& name : Names(King(Zhao).Generals)) Evaluate("DoSearch.DoSearch(...)", {name});
    EXPECT_GE(King(Zhao).GetObjectsNum(treasure), 1);
}

TEST_F(ScriptedRules, TheTreasurysAccountTellsEveryCoinByItsKind) {
    Accounts& accounts = Accounts::Instance();
    const auto beginYear = [] { EXPECT_EQ(Evaluate("InternalAffairsState.OnEnter()"), ""); };
    // The first beginning opens the account, which is why there is no last year yet. The second
    // one, below, closes it.
    beginYear();
    const int before = King(Zhao).TotalMoney();
    EXPECT_THAT(accounts.LastYear, IsEmpty());
    // Two works are done, but 白起 serves Qin and his 200 coins must not turn up in the player's
    // account.
    EXPECT_EQ(Evaluate("DoDevelop.DoDevelop('" + OfficerOf(Zhao).Name + "') DoDevelop.DoDevelop('白起')"), "");
    RecruitReservists();
    CityInfo& won = City(King(Han).Citys.back());
    for (const std::string& name : Names(won.Generals)) General(name).JoinToTheKing(Zhao);
    // The place brings its 777 coins with it, booked as a gain of places and not as a tax.
    won.SetMoney(777);
    won.SetKing(Zhao);
    OfficerOf(Zhao, 2).SetCity(won.Name);
    won.FindMajorWise();
    const int places = King(Zhao).Citys.size();
    ++Game().CurrentYear;
    YearEnd();
    beginYear(); // it has begun already

    const auto& year = accounts.LastYear;
    EXPECT_THAT(year.Keys(), testing::UnorderedElementsAre("开发", "募兵", "城池得失", "赋税", "俸禄", "仓耗"));
    // Recruiting cost 100 in each place that was held then. The won one came later, so it is taken
    // off the number of places.
    EXPECT_EQ(std::tuple(year.ValueOr("开发"), year.ValueOr("募兵"), year.ValueOr("城池得失")),
              std::tuple(-200, -100 * (places - 1), 777));
    int sum = 0;
    for (const auto& [kind, coins] : year) sum += coins;
    // No coin may come or go without a kind: with all kinds summed up, the account explains the
    // whole change of the treasury.
    EXPECT_EQ(before + sum, King(Zhao).TotalMoney());
}

TEST_F(ScriptedRules, WhoeverIsTooManyInOnePlaceGoesNextDoor) {
    const std::string crowded = "咸阳";
    const auto hold = [&](int most) {
        // Plans and gathering moves are off, so an army can have only one cause here: more
        // defenders than the given number.
        EXPECT_EQ(Evaluate("Rules.Attack.Plans, Rules.Gathering.Moves, Rules.Gathering.MostDefenders = 0, 0, " +
                           std::to_string(most) + " Council.Hold('" + Qin + "')"),
                  "");
        return Game().DataManager.Armys.size();
    };
    const int garrison = City(crowded).Generals.size();
    ASSERT_GT(garrison, 3);
    // Exactly as many as allowed is not too many; with one fewer allowed, one general leaves for
    // another place of the same king.
    EXPECT_EQ(hold(garrison), 0u);
    ASSERT_EQ(hold(garrison - 1), 1u);
    const ArmyInfo& army = *Game().DataManager.Armys[0];
    EXPECT_EQ(std::tuple(army.CityFrom, army.Generals.size(), City(army.CityTo).King()), std::tuple(crowded, 1u, Qin));
}

TEST_F(ScriptedRules, SearchingFindsNoDeadManAndNoUniqueThingTwice) {
    FixChances(true);
    GeneralInfo &dead = General("魏冉"), &free = General("樗里疾");
    // Loses his king and counts as dead from here on, yet he is put into the very city where the
    // search goes on. The free man in 雍 is the one who may be found, and he then serves in 咸阳.
    dead.ChangeTheKing("");
    dead.SetCity("咸阳");
    free.GoFree();
    free.SetCity("雍");
    General("白起").SetLevel(40);
    // 2000 searches in all. The counters are cleared before each, as otherwise one man could
    // search only once a year.
    for (int year = 0; year < 20; ++year)
        ASSERT_EQ(Evaluate(R"(local known = {}
            for search = 1, 100 do
              Realm.ClearCounters()
              DoSearch.DoSearch("白起", known)
            end)"),
                  "");
    EXPECT_EQ(std::tuple(dead.Status, free.King(), free.City()), std::tuple("斩", Qin, "咸阳"));

    int uniqueFinds = 0;
    for (const auto& [name, item] : LuaDataManager::Item) {
        if (item->Attrib != "ONLYONE") continue;
        int copies = King(Qin).GetObjectsNum(name);
        uniqueFinds += copies;
        // Worn pieces are added only if the treasury holds one too, so the sum tells whether a
        // unique thing exists twice. Things of the kind JEWEL_MISC may not be found even once.
        for (const auto& [key, general] : Game().DataManager.Generals)
            copies += copies && (general->Weapon == name || general->Horse == name || general->Thing == name);
        EXPECT_LE(copies, item->TYPE == "JEWEL_MISC" ? 0 : 1) << name;
    }
    // Without any unique find the loop above would have proved nothing.
    EXPECT_GT(uniqueFinds, 0);
}

TEST_F(ScriptedRules, SearchingBringsAsManyMenAndThingsAsItsCardHasCounted) {
    const std::string home = General(Zhao).City();
    const Names officers = King(Han).Generals;
    for (const std::string& name : {officers[2], officers[3], officers[4]}) {
        General(name).GoFree();
        General(name).SetCity(home);
    }
    // Waits for a year without a rumour, so the card has just the plain counts of men and things.
    while (Evaluate("return Realm.YearsLot(Rules.Search.RumourEvery)") == "1")
        Evaluate("local luck = Realm.Kept('Luck') luck.lot = luck.lot + 1");
    const int counted = std::stoi(Evaluate("return DoSearch.CountHermits()"));
    EXPECT_GE(counted, 3);
    // Set so that the card can give exact numbers in place of a range, and so that none of the
    // free men holds back.
    Evaluate("local rules = Rules.Search rules.Item, rules.IntellectForPoint, rules.Reluctance = 100, 999, { -99, -99, "
             "-99 }");
    const std::string card = Evaluate("return DoSearch.Prospect()");
    FixChances(true);
    // A copy made before the search. The king's own list grows while men join, and the difference
    // between the two is the number of those found.
    const Names searchers = King(Zhao).Generals;
    int items = 0;
    for (const std::string& name : searchers)
        items += LuaDataManager::Item.Contains(Evaluate("return DoSearch.DoSearch(...)", {name}));
    EXPECT_EQ(King(Zhao).Generals.size() - searchers.size(), counted);
    EXPECT_THAT(card, HasSubstr("等" + std::to_string(counted) + "人"));
    EXPECT_THAT(card, HasSubstr("约" + std::to_string(items) + "件"));
}

TEST_F(ScriptedRules, MostSearchesBringWhatTheirCardHasPromised) {
    while (Evaluate("return Realm.YearsLot(Rules.Search.RumourEvery)") == "1")
        Evaluate("local luck = Realm.Kept('Luck') luck.lot = luck.lot + 1");
    // The bounds are left in the scripts as globals, and so is the list of things known, for the
    // hundred years below to use.
    EXPECT_EQ(Evaluate(R"(least, most = DoSearch.Prospect():match("约(%d+)至(%d+)件") known = {})"), "");
    int kept = 0;
    for (int year = 0; year < 100; ++year)
        kept += Evaluate(R"(Realm.ClearCounters()
            local found = 0
            for _, name in ipairs(GamePublic.DataManager.Kings[...].Generals:ToTable()) do
              found = found + (DoSearch.DoSearch(name, known) and 1 or 0)
            end
            return found >= tonumber(least) and found <= tonumber(most))",
                         {Zhao}) == "True";
    // The card gives a likely range and no guarantee: in 20 of 100 years the finds may lie outside
    // it.
    EXPECT_GE(kept, 80);
}

TEST_F(ScriptedRules, APrisonerWeighsHisTies) {
    GeneralInfo& prisoner = OfficerOf(Han);
    const std::string name = prisoner.Name;
    Capture(name, General(King(Qin).Generals.back()).Name);
    const std::string prison = prisoner.City();
    General(Qin).Intellect = 79;
    Evaluate("Rules.Persuasion.BaseForComputer, Rules.Persuasion.Masterless = { 120 }, 50");
    // The changes to the year and to the king are not undone between the cases. So 77 is the 47 of
    // two years later and 30 more for blood, and the last case is asked of a man who is still
    // without a master.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[] {}, "False,45"},
        {[] { Game().CurrentYear += 2; }, "False,47"},
        {[&] { prisoner.Blood = "白起"; }, "False,77"},
        {[&] { prisoner.Constancy = 10; }, "False,0"},
        {[&] { prisoner.Constancy = 10, prisoner.SetKing(KingInfo::Bandits()); }, "False,65"},
        {[&] { prisoner.LoyalKing = Qin; }, "False,95"},
    };
    FixChances(false);
    for (const auto& [change, expected] : cases) {
        // Constancy, loyalty and ties go back to the start before each change, so no case gets
        // these from the one before.
        prisoner.Constancy = 5, prisoner.SetLoyal(80), prisoner.Blood = prisoner.LoyalKing = "";
        change();
        EXPECT_EQ(Evaluate("return SurrenderPrisoners.SurrenderPrisoners(...), asked", {Qin, name}), expected);
        // A refusal still wears him down, from 80 to 70, whatever the chance was.
        EXPECT_EQ(prisoner.Loyal(), 70);
    }
    FixChances(true);
    EXPECT_EQ(Evaluate("return SurrenderPrisoners.SurrenderPrisoners(...)", {Qin, name}), "True");
    EXPECT_THAT(Facts(), testing::Contains(name + " serves " + Qin + " in " + prison));
}

TEST_F(ScriptedRules, NoPrisonerYieldsSoonerOnAHarderLevel) {
    GeneralInfo& captive = OfficerOf(Han);
    captive.Constancy = 0, captive.SetLoyal(0), captive.SetPrisoner(Zhao), captive.SetCity(General(Zhao).City());
    const Names land = King(Zhao).Citys;
    for (const int places : {1, 25, 40}) {
        // The number of places is faked by cutting the list or filling it up with the same city.
        // The true list is put back at the end, since the check of the world would stumble over
        // this one.
        King(Zhao).Citys.resize(places, captive.City());
        for (int difficulty = 0, easier = 100; difficulty <= 2; ++difficulty) {
            Game().SetDifficulty(difficulty);
            const int chance = std::stoi(Evaluate("return SurrenderPrisoners.Chance(...)", {Zhao, captive.Name}));
            // Compared with the level below, starting from 100. Equal chances are allowed, rising
            // ones are not.
            EXPECT_LE(chance, easier) << places << " places, difficulty " << difficulty;
            easier = chance;
        }
    }
    King(Zhao).Citys = land;
}

TEST_F(ScriptedRules, AComputerKingGivesTheBestGearThatFitsToTheStrongest) {
    FixChances(false);
    // Three temptations: a weapon that fits, a stronger one for level 99 and a book with the
    // highest strength that is no weapon. Only the first may be given out, and 魏冉 gets it because
    // his strength of 500 makes him the strongest.
    LuaDataManager::Item.Put({.Name = "good", .TYPE = "JEWEL_WEAPON", .Level = "1", .STR = "50"});
    LuaDataManager::Item.Put({.Name = "too good", .TYPE = "JEWEL_WEAPON", .Level = "99", .STR = "90"});
    LuaDataManager::Item.Put({.Name = "book", .TYPE = "JEWEL_MISC", .STR = "99"});
    King(Qin).ObjectsDic = {};
    for (const char* item : {"good", "too good", "book"}) King(Qin).ObjectsAdd(item);
    General("魏冉").Strength = 500;
    EXPECT_EQ(Evaluate("OnInternamAffairsExit.HandleKing(...)", {Qin}), "");
    EXPECT_EQ(General("魏冉").Weapon, "good");
    EXPECT_THAT(King(Qin).GetObjects(), testing::IsSupersetOf({"too good", "book"}));
}

TEST_F(ScriptedRules, TheYearBeginsWithMarchesAgainstACommonEnemyUnlessTheGameIsEasy) {
    Game().CurrentMonth = 1;
    King(Qin).Enemy = {Han};
    for (int difficulty : {0, 1}) {
        Game().SetDifficulty(difficulty);
        Evaluate("function OnInternamAffairsExit.HandleKing() end OnInternamAffairsExit.OnInternamAffairsExit()");
        // Easy comes first and must leave Qin without an army. The same new year on the middle
        // level sends at least one.
        EXPECT_EQ(std::ranges::count(Game().DataManager.Armys, Qin, &ArmyInfo::King) > 0, difficulty == 1);
    }
    EXPECT_EQ(Evaluate("local survey = Survey.New() return survey:IsHeldByFew(survey:Place('咸阳'))"), "False")
        << "his own guard stays with the king";
}

TEST_F(ScriptedRules, MenComeToThePassThatABeatenOneHoldsForHisKing) {
    const std::string pass = "函谷关";
    for (const bool isBeaten : {false, true}) {
        BeginRealEra(1);
        Game().CurrentKing = Han;
        const Names garrison = City(pass).Generals;
        for (const std::string& name : garrison) {
            // One man of the garrison stays and one more comes from 咸阳 below. In both rounds the
            // pass thus has as many generals, and only the lost soldiers of the first can be the
            // reason for help.
            if (name != garrison.front()) General(name).SetCity("咸阳");
            if (isBeaten) General(name).SetSoldierCur(0), General(name).SetKnightCur(0);
        }
        General(City("咸阳").Generals.back()).SetCity(pass);
        for (const char* place : {"咸阳", "函谷关"}) City(place).FindMajorWise();
        // Attacks are switched off, and no place is worth extra men for its own sake, so what
        // still marches to the pass goes there because it is weak.
        Evaluate("Rules.Attack.Plans, Rules.Gathering.WorthParts = 0, 0 Council.Hold('" + Qin + "')");
        EXPECT_EQ(std::ranges::count(Game().DataManager.Armys, pass, &ArmyInfo::CityTo) > 0, isBeaten);
    }
}

TEST_F(ScriptedRules, AFoeComesForTheSeatWhereThePlayerSitsAloneUnlessTheGameIsEasy) {
    const std::string foe = "魏襄王", seat = "邯郸";
    for (const int difficulty : {0, 1}) {
        BeginRealEra(1);
        Game().CurrentKing = Zhao;
        Game().SetDifficulty(difficulty);
        Game().CurrentYear += 3; // until then capitals are spared
        Game().CurrentMonth = 8;
        // The first move leaves the player's king alone in his seat, the second gathers the foe's
        // men in 邺. Rulers stay where they are.
        const std::pair<const char*, const char*> moves[] = {{"邯郸", "代"}, {"大梁", "邺"}};
        for (const auto& [from, to] : moves)
            for (const std::string& name : Names(City(from).Generals))
                if (!General(name).IsRuler()) General(name).SetCity(to);
        for (const char* place : {"邯郸", "代", "大梁", "邺"}) City(place).FindMajorWise();
        King(foe).AddCloseness(Zhao, -100);
        EXPECT_EQ(Evaluate("for _ = 1, 5 do Council.Hold('" + foe + "') end"), "");
        EXPECT_EQ(std::ranges::count(Game().DataManager.Armys, seat, &ArmyInfo::CityTo) > 0, difficulty > 0);
    }
}

TEST_F(ScriptedRules, TheYearsEndTaxesAndKeepsAlliesToTheirWord) {
    FixChances(false);
    CityInfo& city = City("洛邑");
    // With a single place, all that the king gains or pays is seen in this one.
    ASSERT_EQ(King(city.King()).Citys.size(), 1u);
    city.SetMoney(10'000), city.Population = 200'000;
    int levels = 0;
    for (const std::string& name : city.Generals) levels += General(name).Level;
    King(Zhao).AddAlliance(2, Han, Qin, "咸阳");
    const int gold = Game().Gold;
    YearEnd();
    EXPECT_THAT(Game().Gold - gold, testing::AllOf(testing::Gt(40), testing::Lt(80)));
    // 10,000 coins and 200,000 people come to 11,060 before pay, and each level of a general there
    // costs 14. With 50 levels in all 10,360 would be left.
    EXPECT_EQ(city.Money(), 8000 + 1060 + 2000 - 14 * levels);
    EXPECT_EQ(std::tuple(King(Han).Enemy, King(Han).EnemyCity), std::tuple(Names{Qin}, Names{"咸阳"}));
    EXPECT_EQ(King(Qin).GetCloseness("楚怀王"), 25);
    // The alliance was made for two, and the second year's end releases the ally from his enemy.
    YearEnd();
    EXPECT_THAT(King(Han).Enemy, IsEmpty());
}

TEST_F(ScriptedRules, ACrowdedRealmLosesMenAndPrisonersBreakOut) {
    const std::string zhou = "周赧王", fugitive = OfficerOf(Han).Name, masterless = OfficerOf(Han, 2).Name;
    for (int i = 0; i < 8; ++i) OfficerOf("齐湣王").JoinToTheKing(zhou);
    // Little constancy and a loyalty of 49 make everybody ready to go. 白起 gets the same figures in
    // a realm that is not crowded; he has to stay and rises to 52.
    for (const std::string& name : King(zhou).Generals) General(name).Constancy = 4, General(name).SetLoyal(49);
    General("白起").Constancy = 4, General("白起").SetLoyal(49);
    for (const std::string& name : {fugitive, masterless}) Capture(name, "白起");
    General(masterless).SetKing(KingInfo::Bandits());
    FixChances(true);
    const Names crowd = King(zhou).Generals;
    // Ties of loyalty or blood would hold some of them back, so they are cut. The list was copied
    // before, as the king's own shrinks when men leave.
    for (const std::string& name : crowd) General(name).LoyalKing = General(name).Blood = "";
    General(masterless).LoyalKing = General(masterless).Blood = "";
    YearEnd();
    for (const std::string& name : crowd) EXPECT_EQ(General(name).IsServing(), name == zhou) << name;
    EXPECT_EQ(std::pair(General(zhou).Loyal(), General("白起").Loyal()), std::pair(100, 52));
    // Both prisoners get out, but with different ends: one has a king to return to, the other has
    // none and becomes a free man.
    EXPECT_TRUE(Holds(King(Han).Generals, fugitive));
    EXPECT_EQ(General(masterless).Status, "野");
}

TEST_F(ScriptedRules, WhomHisFamilyCallsBackAtOnceHasNotLeft) {
    const Names sons(King(Zhao).Generals.begin() + 1, King(Zhao).Generals.end());
    // Each is ready to leave at 1 and each is of the king's blood, so some go and are back at the
    // same moment. The report may name just those who are gone in the end.
    for (const std::string& son : sons) General(son).SetLoyal(1), General(son).Blood = Zhao;
    FixChances(true);
    YearEnd();
    const std::string told = Evaluate("local told, subjects = '', GamePublic.Memory.Report.subjects "
                                      "for _, key in ipairs({ 'GeneralLeave', 'GeneralAppear' }) do "
                                      "for _, words in ipairs(subjects[key] or {}) do told = told .. words[1] end end "
                                      "return told");
    for (const std::string& son : sons) EXPECT_EQ(told.find(son) != told.npos, !General(son).IsServing()) << son;
}

TEST_F(ScriptedRules, ThePrisonTellsWhenAndHowSurelySomebodyBreaksOut) {
    GeneralInfo& captive = OfficerOf(Han);
    captive.SetPrisoner(Zhao);
    captive.SetCity(General(Zhao).City());
    FixChances(false);
    // The less loyal he is to his own king, the fewer ties he seems to have, yet his chance to
    // flee goes up, from 18 to 27 percent. The card has to name it before the player decides.
    for (const auto& [loyal, chanceToFlee] : {std::pair{50, "18"}, {4, "27"}}) {
        captive.SetLoyal(loyal);
        const std::string terms = Evaluate("return SurrenderPrisoners.Terms(...)", {Zhao, captive.Name});
        EXPECT_THAT(terms, HasSubstr(std::string("结束内政的那一夜，他会试着越狱，把握") + chanceToFlee + "%"));
        Evaluate("SurrenderPrisoners.SurrenderPrisoners(...)", {Zhao, captive.Name});
        // Asked after a refusal, which has already lowered his loyalty. What the card foretold for
        // next year must equal this chance.
        const std::string nextYear = Evaluate("return SurrenderPrisoners.Chance(...)", {Zhao, captive.Name});
        EXPECT_THAT(terms, HasSubstr("今年若拒，明年把握" + nextYear + "%"));
    }
    captive.SetLoyal(50);
    FixChances(true);
    Game().CurrentMonth = 1;
    // The real BreakOut is wrapped and still runs; the wrapper only notes which chance it has
    // asked for. That the night uses the card's 18 percent is thus seen, and not just that he
    // flees.
    EXPECT_EQ(Evaluate("watched = SurrenderPrisoners.BreakOut "
                       "function SurrenderPrisoners.BreakOut(captive) local fled = watched(captive) chance = asked "
                       "return fled end "
                       "OnInternamAffairsExit.OnInternamAffairsExit() return chance"),
              "18");
    EXPECT_EQ(captive.Prisoner(), "");
}

TEST_F(ScriptedRules, TheMinisterNamesWhatTheYearOffers) {
    const auto advice = [] { return Evaluate("return table.concat(Advice.Lines())"); };
    // Before anything is set up, the advice must mention neither a prison nor 灵寿, or finding them
    // later would mean nothing.
    const std::string quiet = advice();
    EXPECT_THAT(quiet, Not(testing::AnyOf(HasSubstr("牢"), HasSubstr("灵寿"))));

    GeneralInfo& captive = OfficerOf(Han, 2);
    captive.SetPrisoner(Zhao);
    captive.SetCity(General(Zhao).City());
    captive.SetLoyal(0);
    for (const std::string& name : King("中山王尚").Generals) {
        General(name).SetSoldierCur(0), General(name).SetCurHP(2), General(name).SetCurMP(0);
        General(name).Strength = 10;
    }
    City("灵寿").FindMajorWise();
    const std::string chance = Evaluate("return SurrenderPrisoners.Chance(...)", {Zhao, captive.Name});
    EXPECT_THAT(advice(), testing::AllOf(HasSubstr(captive.Name), HasSubstr(chance + "%"), HasSubstr("灵寿")));
    EXPECT_THAT(advice(), Not(HasSubstr("比武")));
    const auto aim = [] { return Evaluate("local place = Advice.FindAim() return place and place.Name"); };
    EXPECT_EQ(aim(), "灵寿") << "which is a small realm's, and weak";
    King("中山王尚").AddCloseness(Zhao, 200);
    // Friendship alone takes the place off the list: it is as weak as before.
    EXPECT_NE(aim(), "灵寿") << "a friend's";
    Game().CurrentYear = -296;
    captive.GoFree();
    EXPECT_THAT(advice(), HasSubstr("比武"));
    CityInfo &worn = City("邯郸"), &depot = City("代");
    for (const std::string& name : worn.Generals) General(name).SetSoldierCur(0), General(name).SetKnightCur(0);
    // One city lacks men and has no reserve, another has 480 to spare, and the advice names both.
    // With a reserve of 999 of its own the first needs no word any more.
    worn.Reservist = 0, depot.Reservist = 480;
    EXPECT_THAT(advice(), HasSubstr(worn.Name + "诸将缺兵，预备兵已不足；" + depot.Name + "有预备兵480"));
    worn.Reservist = 999;
    EXPECT_THAT(advice(), Not(HasSubstr("缺兵")));
    for (int found : {0, 2})
        for (int wanted : {-99, 99}) {
            // The number of free men to be found decides on the advice to search, and how many are
            // wanted for other tasks does not: both extremes of it are tried.
            Evaluate("local found, wanted = ... Rules.Advice.SparesWanted = wanted "
                     "function DoSearch.CountHermits() return found end",
                     {found, wanted});
            EXPECT_EQ(advice().find("搜寻") != std::string::npos, found > 0) << wanted;
        }
}

TEST_F(ScriptedRules, ThePlayersPrisonersFleeOnlyWhenHeCouldHaveSpokenToThem) {
    const std::string fugitive = OfficerOf(Han).Name;
    Capture(fugitive, OfficerOf(Zhao).Name);
    FixChances(true);
    // At the year's end prisoners of other kings may flee, but the player's must wait until he has
    // had his turn to speak with them. They try it when the orders of the new year are closed.
    YearEnd();
    EXPECT_EQ(General(fugitive).Prisoner(), Zhao);
    Game().CurrentMonth = 1;
    EXPECT_EQ(Evaluate("function OnInternamAffairsExit.HandleKing() end OnInternamAffairsExit.OnInternamAffairsExit()"),
              "");
    EXPECT_EQ(General(fugitive).Prisoner(), "");
    EXPECT_TRUE(Holds(King(Han).Generals, fugitive));
}

TEST_F(ScriptedRules, AGreatRealmPaysMore) {
    FixChances(false);
    CityInfo& city = City("咸阳");
    const auto leftOf = [&](int burdenAbove) {
        // The lower limit makes the same realm a greater burden. Money and people are set anew
        // each time, so the rest of the two years is alike and the difference has to exceed 100
        // coins.
        Evaluate("Rules.Taxes.BurdenAbove = ...", {burdenAbove});
        city.SetMoney(10'000), city.Population = 700'000;
        YearEnd();
        return city.Money();
    };
    EXPECT_GT(leftOf(13), leftOf(3) + 100);
}

// Every council is bold, and the player is all that it wants.
TEST_F(ScriptedRules, ThePlayersSeatIsSparedAndHisSiegesAreFewAndEven) {
    Evaluate(R"(Rules.Want.Player, Rules.Player.ArmiesAYear, Rules.Player.MostArmies = { 999 }, { 999 }, { 999 }
                Rules.Player.PeaceYears, Rules.Player.SeatSparedYears, Rules.Player.QuietMonths = { 0 }, { 0 }, -1
                Rules.Player.Misjudged, Rules.Player.Relief = { from = 0, to = 0 }, 0)");
    // Adds up the worth of each general in duels, for comparing attackers with defenders below.
    const auto powerOf = [](const Names& generals) {
        double power = 0;
        for (const std::string& name : generals) power += DuelPower(General(name));
        return power;
    };
    // Loads the era, seats the player's king where wanted, lets each computer king hold thirty
    // councils and returns the player's places under attack. The rules changed by the test have to
    // outlast the loading, so it is not a full new beginning.
    const auto siegesWhileAt = [&](const std::string& seat) {
        EXPECT_TRUE(Game().LoadTimesInfo(1));
        Game().CurrentKing = Zhao;
        CityInfo& former = City(General(Zhao).City());
        General(Zhao).SetCity(seat);
        former.FindMajorWise();
        Evaluate(R"(for round = 1, 30 do
          for _, king in pairs(GamePublic.DataManager:GetKingList()) do
            if Realm.IsComputer(king) then Council.Hold(king) end
          end
        end)");
        Names goals;
        for (const ArmyPtr& army : Game().DataManager.Armys) {
            const CityInfo& goal = City(army->CityTo);
            if (goal.King() != Zhao) continue;
            goals.push_back(goal.Name);
            // Even means between 0.7 and 1.3 times the garrison's power.
            EXPECT_NEAR(powerOf(army->Generals) / powerOf(goal.Generals), 1, 0.3) << goal.Name;
        }
        return goals;
    };
    const Names goals = siegesWhileAt("邯郸");
    ASSERT_THAT(goals, testing::Not(IsEmpty()));
    std::set<std::string> kings;
    // A king who appears a second time is not inserted again, which is how a double siege by one
    // king is caught.
    for (const ArmyPtr& army : Game().DataManager.Armys)
        if (City(army->CityTo).King() == Zhao) EXPECT_TRUE(kings.insert(army->King).second) << army->King;
    // Three armies spread over three months make one a month, and no time passes during the
    // councils.
    Evaluate("Rules.Player.MostArmies, Rules.Player.SpreadMonths = { 3 }, 3");
    EXPECT_EQ(siegesWhileAt("邯郸").size(), 1) << "in the first of three months";
    Evaluate("Rules.Player.MostArmies = { 999 } function Realm.HasAttackedPlayer() return false end");
    // The king is seated in a place that was attacked a moment ago. As his seat it must be left
    // alone.
    EXPECT_FALSE(Holds(siegesWhileAt(goals.front()), goals.front()));
    Evaluate("Rules.Player.SeatSparedAbove, Rules.Player.Outnumber, Rules.Player.Caution = 99, { 4 }, { 80 }");
    // The counterpart: with the protection lifted, at least one of the former goals is attacked
    // although he sits there. Otherwise its being spared could have had another reason.
    EXPECT_TRUE(std::ranges::any_of(goals, [&](const std::string& seat) { return Holds(siegesWhileAt(seat), seat); }));
}

TEST_F(ScriptedRules, WhoHasNoHopeSubmitsOnceHalfOfAllIsThePlayers) {
    FixChances(true);
    Game().CurrentMonth = 1;
    const auto newYear = [] {
        EXPECT_EQ(Evaluate("function OnInternamAffairsExit.HandleKing() end function Council.Hold() end "
                           "OnInternamAffairsExit.OnInternamAffairsExit()"),
                  "");
        return Game().DataManager.GetKingList();
    };
    const Names before = newYear();
    for (const char* king : {"齐湣王", "魏襄王", "韩襄王", "燕昭王"}) TransferForce(king, Zhao, Inheritance::Banner);
    // 34 of 72 places are fewer than half, so just the four realms that were handed over are gone.
    // Two more realms bring the player past 36, and the small kings then submit by themselves.
    EXPECT_EQ(newYear().size(), before.size() - 4) << "34 places of 72";
    for (const char* king : {"周赧王", "义渠王"}) TransferForce(king, Zhao, Inheritance::Banner);
    EXPECT_THAT(newYear(), testing::UnorderedElementsAre(Zhao, Qin, "楚怀王"));
    EXPECT_EQ(General("宋康王").King(), Zhao);

    for (const std::string& king : {Qin, std::string("楚怀王")}) Evaluate("WorldMapControl.Submit(...)", {king, Zhao});
    EXPECT_EQ(TestCampaignEnd(), CampaignEnd::Won);
}

TEST_F(ScriptedRules, NobodySpeaksOfHalfTheRealmInAChallenge) {
    for (const auto& [challenge, isTold] : {std::pair(0, "True"), {1001, "False"}}) {
        // 0 stands for the campaign, where thirty places are worth a word, and 1001 for a
        // challenge. The report is emptied each time, so nothing is left from the round before.
        Game().FuBenID = challenge;
        EXPECT_EQ(Evaluate("function Realm.PlayerPlaces() return 30 end GamePublic.Instance.Memory.Report = nil "
                           "News.Begin() News.Half() return GamePublic.Instance.Memory.Report.subjects.NearHalf ~= nil"),
                  isTold);
    }
}

TEST_F(ScriptedRules, NothingHoldsBackWhoHasHalfOfAll) {
    const std::string wei = "卫嗣君";
    for (const bool isMaster : {false, true}) {
        BeginRealEra(1);
        Game().CurrentKing = wei;
        Game().CurrentYear += 10, Game().CurrentMonth = 8;
        // The rounds differ in the realm of 楚怀王: with it Qin has half of everything, without it
        // not.
        for (const char* king : {"魏襄王", "楚怀王", "齐湣王"})
            if (isMaster || king != std::string("楚怀王")) TransferForce(king, Qin, Inheritance::Banner);
        CityInfo& seat = City(General(wei).City());
        while (seat.Generals.size() < 7) OfficerOf("燕昭王").JoinToTheKing(wei);
        // All that would hold Qin back is piled up against the attack: friendship on both sides, a
        // siege that has just failed and a well filled seat.
        King(Qin).Closeness[wei] = King(wei).Closeness[Qin] = 200;
        Evaluate("Leagues.SiegeFails(...)", {seat.Name, Qin});
        const Names around = MyPathfinding::Instance().VisibleNeighbours(seat.Name);
        // Qin's men are gathered in a place next to the seat, up to twelve and with one left
        // behind elsewhere, so lack of men nearby is no reason to stay at home.
        CityInfo& camp = City(*std::ranges::find_if(around, [](auto& place) { return City(place).King() == Qin; }));
        for (const std::string& place : King(Qin).Citys)
            while (place != camp.Name && City(place).Generals.size() > 1 && camp.Generals.size() < 12)
                General(City(place).Generals.back()).SetCity(camp.Name);
        for (const auto& [name, city] : Game().DataManager.Citys) city->FindMajorWise();
        Evaluate("for _ = 1, 20 do Council.Hold('" + Qin + "') end");
        size_t most = 0;
        for (const ArmyPtr& army : Game().DataManager.Armys)
            if (army->CityTo == seat.Name) most = std::max(most, army->Generals.size());
        EXPECT_EQ(most > 6, isMaster) << most << " generals; fewer would be turned back";
    }

    // Goes on with the world of the last round, in which Qin has half of all. A computer king
    // submits, while the player's realm is left to him.
    FixChances(true);
    Game().CurrentMonth = 1;
    Evaluate("function OnInternamAffairsExit.HandleKing() end OnInternamAffairsExit.OnInternamAffairsExit()");
    EXPECT_EQ(General("宋康王").King(), Qin) << "others have no hope left";
    EXPECT_EQ(General(wei).King(), wei);
}

TEST_F(ScriptedRules, LeaguesFormAgainstWhomTheyFearButSpareABeginner) {
    const std::string chu = "楚怀王";
    FixChances(true);
    Game().CurrentKing = chu;
    const auto leagues = [&] {
        YearEnd();
        return std::ranges::count_if(Game().DataManager.GetKingList(),
                                     [&](const std::string& king) { return Holds(King(king).Enemy, chu); });
    };
    for (const char* king : {"宋康王", "鲁平公"}) TransferForce(king, chu, Inheritance::Banner);
    // Fully loyal, so that nobody leaves at the year's end and the realm stays as fearsome as it
    // was made.
    for (const std::string& general : King(chu).Generals) General(general).SetLoyal(100);
    Game().SetDifficulty(0);
    EXPECT_EQ(leagues(), 0);
    Game().SetDifficulty(1);
    EXPECT_GE(leagues(), 2);
}

TEST_F(ScriptedRules, WhomThePlayerHasRobbedSeeksNoAllianceWithHim) {
    FixChances(true);
    // Of all partners a king could pick he now picks the player, if the player is among them.
    // Whether a king asks thus depends on who is allowed as a partner and not on luck.
    Evaluate(R"(function Realm.Pick(kings)
                  return Realm.Filter(kings, function(king) return king.Name == GamePublic.Instance.CurrentKing end)[1]
                end
                function News.OfferAlliance(king) asker = king end)");
    const auto asker = [] { return Evaluate("asker = '' Leagues.Form() return asker"); };
    // Shows that somebody does ask as long as nobody has been robbed; only then does the silence
    // at the end prove the rule.
    ASSERT_NE(asker(), "");
    for (const std::string& king : Game().DataManager.GetKingList()) {
        if (king == Zhao) continue;
        King(king).OnWarCloseness(Zhao);
        // Some of the anger has passed, so it is the memory of the robbery that has to keep them
        // from asking.
        King(king).AddCloseness(Zhao, 25); // a year later
    }
    EXPECT_EQ(asker(), "");
}

TEST_F(ScriptedRules, WhoFightsAMightierKingWelcomesThePlayersFriendship) {
    const auto closenessTo = [](const std::string& king) {
        BeginRealEra(2);
        Game().CurrentKing = king;
        // The era's first feelings are reckoned from who the player is, so he is chosen before
        // this and each king is tried in an era of his own.
        Evaluate("Leagues.Begin()");
        return King("赵孝成王").GetCloseness(king);
    };
    EXPECT_GE(closenessTo("魏安釐王"), 200);
    EXPECT_LT(closenessTo("秦昭襄王"), 0) << "whom he fights";
}

TEST_F(ScriptedRules, AFriendIsSparedUnlessSomebodyElseHasHisWord) {
    const struct {
        int closeness;
        // Just below friendship he attacks, at 100 he does not, and at 100 he does so again if he
        // has promised a third king to fight. The rules below make him bold and the places lightly
        // guarded, so that nothing else holds him back.
        bool hasPromised, marches;
    } cases[] = {{99, false, true}, {100, false, false}, {100, true, true}};
    for (const auto& [closeness, hasPromised, marches] : cases) {
        SCOPED_TRACE(testing::Message() << closeness << hasPromised);
        BeginRealEra(1);
        Game().CurrentKing = "楚怀王";
        Evaluate(
            "local rules = Rules.Attack rules.Bold, rules.OnFriend, rules.Least, rules.CapitalYears = 100, 0, 1, 0 "
            "rules.Caution, Rules.Guard.Most = { from = 1, to = 1 }, 1");
        for (const std::string& king : Game().DataManager.GetKingList()) {
            King(Qin).Closeness[king] = King(king).Closeness[Qin] = closeness;
            if (hasPromised) King(Qin).Enemy.push_back(king);
        }
        Evaluate("for _ = 1, 5 do Council.Hold('" + Qin + "') end"); // places without owner come first
        const auto army = std::ranges::find_if(Game().DataManager.Armys, [](const ArmyPtr& army) {
            return !City(army->CityTo).King().empty() && City(army->CityTo).King() != Qin;
        });
        ASSERT_EQ(army != Game().DataManager.Armys.end(), marches);
        if (!marches) continue;
        const std::string victim = City((*army)->CityTo).King();
        // The attack ends the friendship on both sides at once, from 99 or 100 down to 0. The next
        // line shows that a king who was no friend of the victim thinks of Qin as before.
        EXPECT_EQ(std::tuple(King(victim).GetCloseness(Qin), King(Qin).GetCloseness(victim)), std::tuple(0, 0));
        EXPECT_EQ(King("鲁平公").GetCloseness(Qin), closeness) << "no friend of his";
    }
}

TEST_F(ScriptedRules, WhoIsVisitedAgainAndAgainGrowsWaryUntilTheYearIsOver) {
    FixChances(false);
    GeneralInfo& envoy = OfficerOf(Zhao);
    envoy.Intellect = 120;
    // The optional visit is run in the same script just before the question, so the chance is the
    // one that the next envoy would have.
    const auto chance = [&](const std::string& visit = "") {
        return std::stoi(Evaluate("local generals, mark = GamePublic.DataManager.Generals, ... " + visit +
                                      " return Plots.Chance('Divide', generals['" + envoy.Name + "'], generals[mark])",
                                  {OfficerOf(Qin).Name}));
    };
    const int first = chance(), second = chance("Plots.Try('Divide', generals['" + envoy.Name + "'], generals[mark])");
    EXPECT_GT(first, 0);
    // A visit costs 20 points but never leads below zero: 35 would become 15, and 12 would become
    // 0.
    EXPECT_EQ(second, std::max(0, first - 20));
    ++Game().CurrentYear;
    EXPECT_EQ(chance(), first);
}

TEST_F(ScriptedRules, APlotsEndIsToldInAModThatLacksTheWords) {
    General("肥义").Intellect = 150;
    for (const bool works : {true, false}) {
        FixChances(works);
        // The first plot has used up his action for this year.
        General("肥义").IsActive = true;
        // Realm.LineOf finds no words, as in a mod that has none for this. The panels are replaced
        // by ones that take the first row and keep the notice, which must then be the plain
        // sentence.
        EXPECT_EQ(Evaluate("function Realm.LineOf() return '' end "
                           "ScrollViewPanel = { Show = function(_, rows, choose) choose(rows[1]) end } "
                           "DialoguePanel = { ShowNotice = function(notice) told = notice end } "
                           "DASControl.Initialize('Divide') return told"),
                  works ? "离间已成。" : "离间未成。");
    }
}

TEST_F(ScriptedRules, TheWordOnWhoCouldBeLuredReckonsWithFormerVisits) {
    FixChances(false);
    // Everybody else is out of reach at 100 and the cities have plenty of coins, so the mark is
    // the only choice and money never the obstacle.
    for (const std::string& name : Game().DataManager.GetAllGeneralList()) General(name).SetLoyal(100);
    for (const std::string& name : King(Zhao).Citys) City(name).SetMoney(99'999);
    GeneralInfo& mark = OfficerOf(Qin);
    mark.SetLoyal(20), mark.Intellect = 1;
    const std::string lure = "local mark, chance, envoy = Plots.FindLure() ";
    const auto chance = [&] { return std::stoi(Evaluate(lure + "return chance")); };
    int visits = 0;
    // Visits the same mark until nobody could be lured any more, with the envoy made ready again
    // each time. The bound of nine keeps the loop from running on if the chance did not fall.
    for (; chance() > 0 && visits < 9; ++visits)
        Evaluate(lure + "Plots.Try('Surrender', envoy, mark) envoy.IsActive = true");
    EXPECT_THAT(visits, testing::AllOf(testing::Gt(0), testing::Lt(9)));

    const std::string outlook = Evaluate("return Plots.Outlook()"),
                      open = "今无人可劝。秦将" + mark.Name + "忠诚20，降至";
    ASSERT_THAT(outlook, HasSubstr(open));
    // The number after the words is cut out and tried: at this loyalty there is a chance, one
    // point above it there is none. So the word names the exact limit, former visits included.
    mark.SetLoyal(std::stoi(outlook.substr(outlook.find(open) + open.size())));
    EXPECT_GT(chance(), 0);
    mark.SetLoyal(mark.Loyal() + 1);
    EXPECT_EQ(chance(), 0);
}

TEST_F(ScriptedRules, WhomAnEventSendsToWarMarches) {
    using namespace HistoricalEventsDefine;
    const auto is = [](const std::string& name) { return NameData{DataNameType::Particular, name}; };
    for (const std::string& victim : {Han, Zhao})
        for (const bool isSent : {false, true}) {
            SCOPED_TRACE(victim);
            BeginRealEra(1);
            Game().CurrentKing = Zhao;
            Game().CurrentMonth = 6;
            FixChances(false); // nobody is bold, and the player's peace holds
            std::string goal, camp;
            // Looks for a place of the victim that lies next to one of Qin's; the last pair found
            // is taken. Qin's best men are then put there, and the defenders are left with one
            // point of health.
            for (const std::string& place : King(victim).Citys)
                for (const std::string& near : MyPathfinding::Instance().VisibleNeighbours(place))
                    if (City(near).King() == Qin) goal = place, camp = near;
            for (const std::string& general : King(victim).Generals) General(general).SetCurHP(1);
            for (const char* general : {"白起", "魏冉", "司马错", "樗里疾"}) General(general).SetCity(camp);
            for (const auto& [name, city] : Game().DataManager.Citys) city->FindMajorWise();

            const AllianceData feud{is(Qin), is(victim), is(goal)};
            // The results of the event are carried out in one round only. Strength and
            // neighbourhood are the same in both, so the march has to come from the event.
            if (isSent) CarryOutResults(std::make_shared<Data>(Data{.ListCondition = {feud}}));
            EXPECT_EQ(Evaluate("for _ = 1, 8 do Council.Hold('" + Qin + "') end"), "");
            const auto isBound = [&](const ArmyPtr& army) { return army->CityTo == goal; };
            EXPECT_EQ(std::ranges::any_of(Game().DataManager.Armys, isBound), isSent) << goal;
        }
}

TEST_F(ScriptedRules, WhatANewLevelPushesOutOfBattleIsToldAtTheNewYear) {
    // Enters the new year twice. The first time only notes what he knows at level 5; then he rises
    // to 6, a year passes and the second time compares. Old notes and reports are dropped before,
    // so the result is from this step alone.
    const auto toldAfterAYear = [](const std::string& setUp) {
        return Evaluate("local game = GamePublic.Instance local general = game.DataManager.Generals['白起'] "
                        "general.Level, general.Skill, general.SkillLevel = 5, { 1, 2, 3, 65 }, { 1, 1, 1, 6 } " +
                        setUp +
                        " game.Memory.Ledger, game.Memory.Report = nil, nil "
                        "InternalAffairsState.OnEnter() general.Level = 6 game.CurrentYear = game.CurrentYear + 1 "
                        "InternalAffairsState.OnEnter() "
                        "local told = game.Memory.Report and game.Memory.Report.subjects.NewMagics "
                        "return told and told[1][1] or ''");
    };
    Game().CurrentKing = Qin;
    EXPECT_THAT(toldAfterAYear("general.UseSkill = {}"), testing::MatchesRegex("白起习得「.+」，换下「.+」"));
    // With skills that he has picked himself a new one pushes none of them out, so there is
    // nothing to tell.
    EXPECT_EQ(toldAfterAYear("general.UseSkill = { 1, 2, 3 }"), "") << "his choice stands";
}

TEST_F(ScriptedRules, PlacesThatChangeHandsAreToldOf) {
    // Takes a place without a fight: some officer who is in a city, no ruler and nobody's prisoner
    // marches out, and the war is settled as won by him.
    const auto take = [](const std::string& king, const std::string& place) {
        const std::string general = *std::ranges::find_if(King(king).Generals, [](const std::string& name) {
            return !General(name).City().empty() && !General(name).IsRuler() && General(name).Prisoner().empty();
        });
        WarHandover war = Between(MarchOut(City(General(general).City()), {general}), City(place));
        war.SetWinner(war.Attacker());
        Settle(war);
    };
    // Each call compares the places with those at the call before, so one has to be made between
    // two conquests. The first just takes stock and says nothing.
    const auto watch = [] { return Evaluate("told = '' News.WatchPlaces(Survey.New()) return told"); };
    Evaluate("function News.GatherTip(key, name, by) told = told .. key .. name .. (by or '') end "
             "function News.ShowTips(lines) told = told .. lines[1] end");
    EXPECT_EQ(watch(), "");
    // Two prisoners for two kinds of news: an enemy who falls out of one captivity into the
    // victor's hands, and a man of the player's who changes his captor and is named for it.
    GeneralInfo &captive = OfficerOf(Zhao, 3), &beaten = General(City("灵寿").Generals.back());
    captive.SetPrisoner(City("灵寿").King());
    captive.SetCity("灵寿");
    beaten.SetPrisoner("魏襄王");
    beaten.SetCity("灵寿");
    City("灵寿").FindMajorWise();
    take("魏襄王", "灵寿");
    EXPECT_EQ(watch(), "PlaceTaken灵寿（擒" + beaten.Name + "）魏灵寿易主，我将" + captive.Name + "落入魏之手。");
    take("楚怀王", "成都");
    EXPECT_EQ(watch(), "PlaceTaken成都楚") << "however far away";
    take(Zhao, "番阳");
    EXPECT_EQ(watch(), "PlaceFound番阳");

    // Capitals are scenes, each victor's once.
    const std::tuple<const char*, const char*, const char*, const char*> wars[] = {
        {"齐湣王", "郢", "齐破楚都郢", ""},
        {"楚怀王", "郢", "楚收复国都郢", ""},
        {"齐湣王", "郢", "", "PlaceTaken郢齐"},
        {"秦昭襄王", "义渠", "秦破义渠", ""}};
    for (const auto& [victor, place, scene, tip] : wars) {
        MapNews::Instance().Deeds.clear();
        take(victor, place);
        EXPECT_EQ(watch(), tip);
        const std::vector<Deed>& deeds = MapNews::Instance().Deeds;
        EXPECT_EQ(deeds.empty() ? "" : deeds.front().title, scene);
    }
}

TEST_F(ScriptedRules, WhoIsDrivenOutOfHisConquestHasNotFailedToTakeIt) {
    const std::string goal = "灵寿", attacker = OfficerOf("魏襄王").Name;
    const auto watch = [] {
        return Evaluate("told = '' local survey = Survey.New() News.WatchPlaces(survey) "
                        "News.WatchSieges(survey.columns) return told");
    };
    for (const bool hasTakenIt : {false, true}) {
        BeginRealEra(1);
        Game().CurrentKing = Zhao;
        // Writes the siege into the scripts' own notes, as if it had been announced: this man is
        // on his way to this place.
        Evaluate("function News.GatherTip() end function Realm.Line(key) told = told .. key return key end "
                 "Realm.Kept('Sieges')[...] = '灵寿'",
                 {attacker});
        watch();
        WarHandover war = Between(Send(attacker, goal), City(goal));
        war.SetWinner(hasTakenIt ? war.Attacker() : Other(war.Attacker()));
        Settle(war);
        EXPECT_EQ(watch(), hasTakenIt ? "" : "SiegeFailed");
        if (!hasTakenIt) continue;
        // He has won and is driven out afterwards. The place is not his at the next look, as after
        // a failed siege, but the news must not call it one.
        FleeFrom(City(goal));
        City(goal).SetKing("");
        EXPECT_EQ(watch(), "");
    }
}

TEST_F(ScriptedRules, ThePlayerHearsWhoHoldsWhatHisMenAreSentAgainst) {
    const std::string goal = "灵寿", wei = "魏襄王";
    const ArmyPtr army = MarchOut(City(OfficerOf(wei).City()), {OfficerOf(wei).Name});
    FleeFrom(City(goal));
    City(goal).SetKing("");
    WarHandover war = Between(army, City(goal));
    war.SetWinner(war.Attacker());
    // An empty place without a king is won first, so the player's general who was sent there now
    // meets an owner. The line names him and how friendly he is, as the arrival would mean war.
    Settle(war);
    EXPECT_THAT(MapNews::Instance().PlacesTaken, ElementsAre(goal));
    King(wei).Closeness[Zhao] = 200;
    EXPECT_EQ(Evaluate("return News.GoalTaken(...)", {goal, "李兑"}),
              "灵寿已归魏（友好度200），而李兑尚在途中，到则开战。");
    // The realm passes to another king, and its place with it, so it counts as taken again.
    Submit(wei, Qin);
    EXPECT_THAT(MapNews::Instance().PlacesTaken, Contains(goal)) << "again";
}

TEST_F(ScriptedRules, ThePlayerHearsThatHisKingsDeathWillLeaveAPlaceEmpty) {
    const CityInfo& seat = City(General(Han).City());
    Game().CurrentKing = Han;
    Game().CurrentYear = -296;
    Game().CurrentMonth = 9;
    const auto warnings = [&] {
        Second();
        return TimesHeard(seat.Name + "便无将镇守");
    };
    EXPECT_EQ(warnings(), 0);
    const std::string elsewhere = *std::ranges::find_if(King(Han).Citys, [&](auto& name) { return name != seat.Name; });
    // All but the king go elsewhere. Only now would his death leave the place empty, and the
    // warning comes once although two seconds pass.
    for (const std::string& name : Names(seat.Generals))
        if (name != Han) General(name).SetCity(elsewhere);
    City(seat.Name).FindMajorWise();
    EXPECT_EQ(warnings(), 1);
    EXPECT_EQ(warnings(), 1) << "said once";
}

TEST_F(ScriptedRules, AnAlarmOutlastsABattleElsewhereWhileItIsTrue) {
    const ArmyPtr army = Send(OfficerOf(Han).Name, "邯郸");
    // What the game puts off to a later frame is caught by the replaced TimerManager and run by
    // hand, so the alarm can be counted right after the return to the map.
    const auto alarmsAfterABattle = [] { return Evaluate("shown = 0 WorldMapState.OnEnter() later() return shown"); };
    Evaluate(
        "WorldMapControl = { ShowAlarm = function() shown = shown + 1 end, WhoCouldHelp = function() return '' end, "
        "WhyNoHelp = function() return '' end } "
        "TimerManager = setmetatable({ Yield = function(_, call) later = call end }, { __index = TimerManager }) "
        "shown = 0 News.WarnOfAttack(GamePublic.Instance.DataManager.Generals[...], '新郑', '邯郸')",
        {army->Major});
    EXPECT_EQ(alarmsAfterABattle(), "1");
    // The army no longer heads for the place, so the old alarm is not true any more and must not
    // be shown again.
    army->CityTo = "新郑";
    EXPECT_EQ(alarmsAfterABattle(), "0");
}

TEST_F(ScriptedRules, ThePlayerIsAdvisedToCallMenUpOnlyWhereSomebodyWouldCome) {
    const auto advice = [] {
        return Evaluate("Rules.News.SparesFrom, GamePublic.Instance.Memory.Report = 1, nil News.Spares() "
                        "return GamePublic.Instance.Memory.Report.subjects.Spares[1][3]");
    };
    Game().CurrentKing = Qin;
    Game().CurrentMonth = 0;
    const std::string line = advice();
    // The advice must be word for word what a levy at one of the king's places would bring, with
    // the same number of generals.
    const bool isTrue = std::ranges::any_of(King(Qin).Citys, [&](const std::string& name) {
        const Levy levy = FindLevy(City(name));
        return levy.generals > 0 && line == fmt::format("在{}「调兵」，可从腹地召来{}将。", name, levy.generals);
    });
    EXPECT_TRUE(isTrue) << line;
    // With one point of health nobody behind the borders can be called, and the advice has to fall
    // silent.
    for (const std::string& name : King(Qin).Citys)
        if (IsBehindBorders(City(name), Qin))
            for (const std::string& general : City(name).Generals) General(general).SetCurHP(1);
    EXPECT_EQ(advice(), "");
}

TEST_F(ScriptedRules, AnArmyThatWaitsForOrdersIsToldOfOnceAYear) {
    const std::string general = OfficerOf(Zhao).Name;
    MarchOut(City(General(general).City()), {general});
    Evaluate("function News.ShowTips(lines) told = told .. GamePublic.Instance.CurrentMonth .. ' ' end told = ''");
    // Fourteen months with two looks in each. It is told in the first and in the thirteenth, so
    // the rule counts twelve months and not a new calendar year or each look.
    for (Game().CurrentMonth = 1; Game().CurrentMonth <= 14; ++Game().CurrentMonth)
        for (int second = 0; second < 2; ++second) Evaluate("News.WatchArmies(Survey.New().columns)");
    EXPECT_EQ(Evaluate("return told"), "1 13 ");
}

TEST_F(ScriptedRules, WhoMayLeaveIsNamedOnceAYearAndAgainWhenAGiftHasNotKeptHim) {
    const std::string estranged = OfficerOf(Zhao).Name;
    // 39 is the highest loyalty at which he is named; everybody else stands at 40, just above it.
    for (const std::string& name : King(Zhao).Generals) General(name).SetLoyal(name == estranged ? 39 : 40);
    OfficerOf(Han).SetLoyal(0);
    Evaluate("function News.TellNext(line) told = told .. line end");
    const auto hear = [] { return Evaluate("told = '' News.WatchLoyalty() return told"); };
    EXPECT_THAT(hear(), testing::StartsWith(estranged + "已有去意"));
    EXPECT_EQ(hear(), "");
    // At 44 he is out of danger, and falling back to 39 makes him news a second time in the same
    // year. Staying at 39 did not.
    General(estranged).SetLoyal(44);
    EXPECT_EQ(hear(), "");
    General(estranged).SetLoyal(39);
    EXPECT_THAT(hear(), HasSubstr(estranged + "已有去意"));
    ++Game().CurrentYear;
    King(Zhao).ObjectsAdd("束帛");
    // A mod's sentence is filled by position: {0} is the man and {1} the gift, here the one that
    // the king has just got.
    LuaDataManager::Message.Get("MayLeaveSoon")->Value = "{0}或走，赐以{1}。"; // as MODs have it
    EXPECT_EQ(hear(), estranged + "或走，赐以束帛。");
}

// Plays all events of a year as if each had been seen, and gives back their names in order. One
// event may open the way for the next, so it asks until none is left, and empties the list each
// time so that no name is taken twice.
Names ScenesOf(int year) {
    Game().CurrentYear = year;
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    Names titles;
    while (events.CheckEvents()) {
        for (const EventPtr& event : events.m_listHappenEvent) titles.push_back(event->Name);
        events.m_listHappenEvent.clear();
    }
    return titles;
}

TEST_F(ScriptedRules, ThePlayersKingGoesToHisRuinOnlyByHisOwnOrder) {
    // The answer is given for the player and leads to a scene of its own: false to 一入武关, true to
    // 武关空等. The era is loaded afresh in between, as an event would not come up twice.
    for (const auto& [goes, scene] : {std::pair(false, "一入武关"), {true, "武关空等"}}) {
        EXPECT_TRUE(Game().LoadTimesInfo(1));
        Game().CurrentKing = "楚怀王";
        EXPECT_THAT(ScenesOf(-299), Contains("武关之约"));
        HistoricalEventsManager& events = HistoricalEventsManager::Instance();
        events.FollowAnswer(*events.FindEvent("武关之约"), goes);
        EXPECT_EQ(events.m_listHappenEvent.back()->Name, scene);
    }
}

TEST_F(ScriptedRules, HistoryAbroadIsPlayedLikeAllOther) {
    EXPECT_TRUE(Game().LoadTimesInfo(1));
    Game().CurrentKing = "鲁平公";
    // Neither event is about this small king, who is the player here, yet both must take place.
    EXPECT_THAT(ScenesOf(-299), IsSupersetOf({"胡服传国", "武关之会"}));
}

TEST_F(ScriptedRules, ACommanderWhoWasBeatenOrCapturedSpeaksAsOne) {
    constexpr int EnemyTaken = 215, RoundWon = 217;
    // Asks for a spoken text and looks whether it is among the lines of the given situation. The
    // line itself is drawn by chance, so membership is all that can be tested.
    const auto speaks = [](int text, const std::string& situation) {
        const std::string line = Utility::SpokenText("白起", text);
        return Evaluate("return Realm.SetOf(Voices.Lines." + situation + ".Any)['" + line + "'] or false") == "True";
    };
    EXPECT_FALSE(speaks(EnemyTaken, "CapturedByAnother"));
    General("白起").IsActive = false;
    EXPECT_TRUE(speaks(EnemyTaken, "CapturedByAnother"));
    General("白起").IsActive = true;
    EXPECT_FALSE(speaks(RoundWon, "RoundWonAsCaptive"));
    General("白起").SetPrisoner("赵武灵王");
    EXPECT_TRUE(speaks(RoundWon, "RoundWonAsCaptive"));
    // Set free again, so the world is whole for the check at the end.
    General("白起").SetPrisoner("");
}

TEST_F(ScriptedRules, TheKingSpeaksPlainlyBeforeAWarWhoseEndIsPlain) {
    constexpr int AtTheWalls = 205, UnderAttack = 206;
    const auto speaksPlainly = [](int text, const std::string& situation) {
        const std::string line = Utility::SpokenText(Zhao, text);
        return Evaluate("return Realm.SetOf(Voices.Lines." + situation + "Plainly.Any)['" + line + "'] or false") ==
               "True";
    };
    WarControl& war = WarControl::Instance();
    GeneralInfo &own = General("廉颇"), &enemy = General("白起");
    // One man alone before the capital is a plain case; with a strength of 9999 the king must no
    // longer talk as though it were.
    war.BeginAttack("咸阳", LoneArmy(own.Name), 0);
    EXPECT_TRUE(speaksPlainly(AtTheWalls, "AtTheWalls"));
    own.Strength = 9999;
    EXPECT_FALSE(speaksPlainly(AtTheWalls, "AtTheWalls"));
    own.Strength = 110; // worth more in the field than as one of a row of duels
    own.SetSoldierCur(30), own.SetKnightCur(0);
    war.BeginAttack("武关", LoneArmy(own.Name), 0);
    EXPECT_FALSE(speaksPlainly(AtTheWalls, "AtTheWalls"));
    war.BeginDefence(LoneArmy(enemy.Name), "邯郸", 0);
    EXPECT_FALSE(speaksPlainly(UnderAttack, "UnderAttack"));
    // An attacker without any men makes the defence plain, where the same man with his troops did
    // not.
    enemy.SetSoldierCur(0), enemy.SetKnightCur(0);
    EXPECT_TRUE(speaksPlainly(UnderAttack, "UnderAttack"));
}

TEST_F(ScriptedRules, WhoLeadsInAChallengeSpeaksAsAKingOnlyIfHeIsOneAtHome) {
    const auto hears = [](const std::string& speaker, const char* situation, const char* word) {
        bool isHeard = false;
        // Words are drawn by chance, so twenty tries are made and one hit is enough.
        for (int i = 0; i < 20; ++i) isHeard |= Utility::OwnWords(speaker, situation).find(word) != std::string::npos;
        return isHeard;
    };
    // The same challenge is led by two men: 楚怀王 is a king at home and keeps his way of speaking,
    // 卫嗣君 is not and loses it. His first row shows that outside a challenge he does speak as a
    // ruler.
    for (const auto& [leader, era, isKing] :
         {std::tuple("卫嗣君", 0, true), {"卫嗣君", 1001, false}, {"楚怀王", 1001, true}}) {
        Game().CurrentKing = leader;
        Game().FuBenID = era;
        EXPECT_EQ(hears(leader, "YearEnd", "寡人"), isKing) << leader << era;
        EXPECT_EQ(hears("白起", "Greeting", "君上"), isKing) << leader << era;
    }
}

TEST_F(ScriptedRules, WordsChangeNoRuleAndOutlastAFaultyHook) {
    constexpr int Charge = 144;
    const std::string plain = Utility::GetLanguageText(Charge);
    // Draws a number from the dice of the rules. With the same seed it must come out the same
    // whether or not eight lines were spoken before it, so words have dice of their own.
    const auto luck = [] { return Random::Rules().Range(0, 1 << 30); };
    Random::SeedAll(7);
    const int expected = luck();
    Random::SeedAll(7);
    std::set<std::string> lines;
    for (int i = 0; i < 8; ++i) lines.insert(Utility::SpokenText("白起", Charge));
    EXPECT_EQ(luck(), expected);
    // A set keeps equal lines once, so eight entries mean that none was repeated.
    EXPECT_EQ(lines.size(), 8u);
    EXPECT_NE(Utility::OwnWords("白起", "Executed"), "");

    Evaluate("function Voices.Say() error('a mistake') end");
    EXPECT_EQ(Utility::SpokenText("白起", Charge), plain);
    EXPECT_EQ(Utility::OwnWords("白起", "Executed"), "");
    // Both calls have logged the mistake, and taking the errors here also clears them away. The
    // text falls back to the plain one, while own words, which have no plain form, become empty.
    EXPECT_EQ(TakeErrors().size(), 2u);
    EXPECT_EQ(Evaluate("return Realm.Line('Flood', '宛')"), "宛大水，淹没田舍。");
}
