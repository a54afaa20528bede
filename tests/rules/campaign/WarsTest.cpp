/*
 * Plays out wars and marches on a small map and compares what is left with what the rules promise.
 * A war usually takes this path: FoundMap sets up the world, Mighty, Taken and GetsAway take the
 * luck out of it, Between pairs the two sides, and Compute, End or FightOut brings the result,
 * which is read from Facts, MapNews and CheckInvariants. The world is global, so FoundMap comes
 * first, and an army or general fetched before it belongs to the previous map. Qin is the player
 * and stands on the right in his wars, whether he attacks or defends.
 */
#include "battle_ui/rules/Verdicts.h"
#include "campaign/rules/BattleResults.h"
#include "campaign/rules/CampaignClock.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Downfall.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Parties.h"
#include "campaign/rules/War.h"
#include "campaign/rules/WarPreparation.h"
#include "campaign/rules/WarReport.h"
#include "core/GameStatesManager.h"
#include "engine/Strings.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/world/Realm.h"
#include "world/Invariants.h"
#include "world/MyPathfinding.h"
#include "world/Victory.h"
#include "world/chronicle/Annals.h"
#include "world/chronicle/Tidings.h"
#include "world/events/HistoricalEventsManager.h"

using testing::IsEmpty;
using testing::IsSupersetOf;

namespace {

// The map begins with this one army: Wang and Li, with Yue of Zhao as their prisoner. It is
// fetched by its place in the list, so this holds only while it is still the first.
ArmyPtr QinsArmy() {
    return Game().DataManager.Armys[0];
}

// So strong that he wins whatever the dice say, which the expected facts rely on. BaseHP is raised
// before the current HP is taken from it.
void Mighty(const std::string& name) {
    GeneralInfo& general = General(name);
    general.Strength = 900;
    general.BaseHP = 90000;
    general.SetCurHP(general.BaseHP);
}

// When he loses.
void Taken(const Names& names) {
    // Escape counts earlier escapes, and each costs about 20 points of the chance:
    // EachEscapeMakesTheNextLessLikely expects 91 percent for Wei at 1 and 31 at 4. At 20 the
    // chance is thus far below zero.
    for (const std::string& name : names) General(name).Escape = 20;
}

// The other way round: at -20 the same rule gives far more than 100 percent, so that no roll can
// hold him.
void GetsAway(const Names& names) {
    for (const std::string& name : names) General(name).Escape = -20;
}

// As duels, whoever takes part.
void Compute(WarHandover war) {
    // With true the war is computed even where the player has a part in it; with false Attack may
    // answer ForThePlayer and leave it open.
    EXPECT_EQ(Attack(war, true), AttackOutcome::Settled);
}

// No blow is struck, the winner is simply named. That also serves for a result that computing
// would not bring, such as a victory over a god.
void End(WarHandover war, Side winner) {
    war.SetWinner(winner);
    Settle(war);
}

// On the field, where the winner sends the same man again and again.
void FightOut(WarHandover& war, Side winner) {
    // The war is taken by reference because callers settle it afterwards. At least one duel is
    // fought, and the loop goes on until a side has nobody left to send.
    do {
        const PerSide<std::string> pair = NextPair(war);
        war.m_generalNameLeft = pair.left, war.m_generalNameRight = pair.right;
        war.SetWinner(winner);
        // Puts the loser's man out of the war, so that NextPair has to find another and IsWarOver
        // can come true. The pair must be entered in the war before, since GeneralName is asked
        // who he is.
        General(war.GeneralName(Other(winner))).IsActive = false;
        EndBattle(war);
    } while (!IsWarOver(war));
}

void Besiege(const std::string& city) {
    // Both positions are moved, so that the army stands at the city and is not on its way to
    // somewhere else.
    QinsArmy()->Position = QinsArmy()->NextPosition = City(city).Pos;
    Compute(Between(QinsArmy(), City(city)));
}

int MenOf(const std::vector<GeneralPtr>& generals) {
    int men = 0;
    for (const GeneralPtr& general : generals) men += general->Men();
    return men;
}

void MeetLian() {
    const ArmyPtr enemy = MarchOut(City("Handan"), {"Lian"});
    Compute(Between(QinsArmy(), enemy));
}

// He will be taken, and nobody else.
ArmyPtr ZhaoAndHisHeir() {
    // Blood ties Fan to Zhao, which puts him before Lian as the heir once the king is taken. He
    // has to be in Handan before MarchOut can send him along.
    General("Fan").JoinToTheKing("Zhao"), General("Fan").SetCity("Handan"), General("Fan").Blood = "Zhao";
    Taken({"Zhao"}), GetsAway({"Lian", "Fan"});
    return MarchOut(City("Handan"), {"Zhao", "Lian", "Fan"});
}

// Of many such wars: what the player gets is luck, but he has what he is told of.
std::string Spoils(void (*war)()) {
    std::string spoils;
    // A single war may bring nothing, so the words of 60 are strung together and the caller looks
    // for what it expects anywhere in them.
    for (int trial = 0; trial < 60; ++trial) {
        FoundMap();
        LuaDataManager::LanguageUIText.Put({.ID = 209, .CN = "spoils"});
        const int gold = Game().Gold;
        war();
        const std::string& told = MapNews::Instance().Spoils;
        // Told and given must agree in both directions: he has an object exactly when he is told
        // something, and his gold has grown exactly when the text names 金币, gold coins. Gold that
        // came without any object would fail here.
        EXPECT_EQ(King("Qin").GetObjects().empty(), told.empty());
        EXPECT_EQ(Game().Gold > gold, told.find("金币") != told.npos);
        spoils += told;
    }
    return spoils;
}

} // namespace

// A case lists just the facts it is about, and others may be there as well. CheckInvariants
// watches over the rest of the world, whatever the case was.
TEST(Wars, LeaveEverybodySomewhere) {
    const struct {
        const char* what;
        void (*war)();
        Names facts;
    } cases[] = {
        {"a place without owner falls at once",
         [] { Besiege("Song"); },
         {"Song of Qin: Wang Li", "Yue of Zhao is held by Qin in Song"}},
        {"the beaten garrison flees",
         [] {
             // Both get away, so Zhao goes on as a force without land, and his men are found in an
             // army.
             Mighty("Wang"), GetsAway({"Zhao", "Lian"}), Besiege("Handan");
         },
         {"Handan of Qin: Wang Li", "army of Zhao: Zhao Lian", "forces: Qin Zhao Wei"}},
        {"the ruler is taken and an heir follows",
         [] { Mighty("Wang"), Taken({"Zhao"}), GetsAway({"Lian"}), Besiege("Handan"); },
         {"Zhao of Lian is held by Qin in Handan", "army of Lian: Lian", "forces: Qin Lian Wei"}},
        {"a whole force is taken",
         [] {
             // With Lian taken as well, no free man is left to inherit. The force is gone, and its
             // captive counts as one of 盗跖, like Bai below when the player's realm ends.
             Mighty("Wang"), Taken({"Zhao", "Lian"}), Besiege("Handan");
         },
         {"forces: Qin Wei", "Lian of 盗跖 is held by Qin in Handan"}},
        {"one who was taken on the winning side goes free",
         [] {
             // Wang is so weak that he loses his duel and is taken, and Li wins the war without
             // him. His captors then lose the place, so he is free again and enters it with the
             // victors.
             Mighty("Li"), General("Wang").Strength = 1, Taken({"Wang", "Wei"}), Besiege("Liang");
         },
         {"Wang serves Qin in Liang"}},
        {"the attackers lose their commander",
         [] { Mighty("Zhao"), Taken({"Wang"}), GetsAway({"Li"}), Besiege("Handan"); },
         {"Wang of Qin is held by Zhao in Handan", "army of Qin: Li", "Yue of Zhao is held by Qin"}},
        {"an heir leads the beaten army with which he marches",
         [] { Mighty("Qin"), Compute(Between(ZhaoAndHisHeir(), City("Xian"))); },
         {"Zhao of Fan is held by Qin in Xian", "army of Fan: Fan Lian"}},
        {"also when it is beaten on the road",
         [] { Mighty("Wang"), Compute(Between(QinsArmy(), ZhaoAndHisHeir())); },
         {"Zhao of Fan is held by Qin", "army of Fan: Fan Lian"}},
        {"the attackers are all taken",
         [] {
             // Yue was the prisoner of Qin's army. When both its generals are taken he is not set
             // free but passes to the winner.
             Mighty("Wei"), Taken({"Wang", "Li"}), Besiege("Liang");
         },
         {"Li of Qin is held by Wei in Liang", "Yue of Zhao is held by Wei in Liang"}},
        {"gods are not beaten by computing",
         [] { Mighty("Wang"), Game().ListGod = {"Wei"}, Besiege("Liang"); },
         {"Liang of Wei: Wei", "army of Qin: Wang Li"}},
        {"gods who are beaten keep their city",
         [] { Game().ListGod = {"Wei"}, End(Between(QinsArmy(), City("Liang")), Side::Right); },
         {"Liang of Wei: Wei", "army of Qin: Wang Li"}},
        {"an army takes another's general",
         [] { Mighty("Wang"), Taken({"Lian"}), MeetLian(); },
         {"Lian of Zhao is held by Qin", "army of Qin: Wang Li"}},
        {"an army is wiped out with its prisoners",
         [] {
             Mighty("Lian"), Taken({"Wang", "Li"}), MeetLian();
         },
         {"Wang of Qin is held by Zhao", "Yue of Zhao is held by Zhao"}},
        {"the player has no heir",
         [] { Capture("Qin", "Wei"), CheckIsKingOver("Qin"); },
         {"forces: Zhao Wei", "Xian of 盗跖: Bai"}},
    };
    for (const auto& [what, war, facts] : cases) {
        SCOPED_TRACE(what);
        // Comes before war(), since the wars change the map for good, and the lambdas look up
        // armies and cities only when they are called.
        FoundMap();
        war();
        EXPECT_THAT(Facts(), IsSupersetOf(facts));
        EXPECT_THAT(CheckInvariants(), IsEmpty());
    }
}

// Bai is the player's own man and Lian a stranger, so that a single defeat of Wei shows both
// outcomes: Bai is freed, Lian becomes Qin's prisoner, and each has his own line of news.
TEST(Wars, ThePlayerHearsWhomTheBeatenHadHeld) {
    const struct {
        const char* what;
        void (*end)();
    } cases[] = {
        {"a place is taken", [] { Mighty("Wang"), Taken({"Wei"}), Besiege("Liang"); }},
        {"its army has been destroyed before the player's place",
         [] {
             const ArmyPtr army = MarchOut(City("Liang"), {"Wei"});
             // Qin himself must be mighty here, as Bai, who shares Xian with him, sits in Wei's
             // prison.
             Mighty("Qin"), Taken({"Wei"}), Compute(Between(army, City("Xian")));
         }},
        {"or on the road",
         [] {
             const ArmyPtr army = MarchOut(City("Liang"), {"Wei"});
             Mighty("Wang"), Taken({"Wei"}), Compute(Between(QinsArmy(), army));
         }},
        {"a realm submits", [] { Submit("Wei", "Qin"); }},
    };
    for (const auto& [what, end] : cases) {
        SCOPED_TRACE(what);
        FoundMap();
        // Before end(), because the army that marches out there, or the city that falls, must
        // already have the two in Wei's hands.
        for (const char* name : {"Bai", "Lian"}) Capture(name, "Wei");
        end();
        EXPECT_EQ(General("Lian").Prisoner(), "Qin");
        EXPECT_THAT(MapNews::Instance().Passing, IsSupersetOf({"从敌营救回Bai。", "敌营所囚的Lian，如今归我看押。"}));
        EXPECT_THAT(CheckInvariants(), IsEmpty());
    }
}

TEST(Wars, WhoLosesAPlaceHearsOfItsPrisoners) {
    FoundMap();
    const ArmyPtr army = MarchOut(City("Handan"), {"Lian"});
    City("Yong").SetMoney(300);
    // Asking decides nothing: the same war is built again for Compute below. The question names
    // what would be lost, the 300 in money and the prisoner Pang.
    EXPECT_THAT(RetreatQuestion(Between(army, City("Yong"))),
                testing::HasSubstr("Yong失守，府库钱300归敌，狱中Pang归敌。"))
        << "before he leaves it";
    // Meng, who holds Yong, is made to escape, so that Pang is the only man who falls to the
    // enemy.
    Mighty("Lian"), GetsAway({"Meng"}), Compute(Between(army, City("Yong")));
    EXPECT_EQ(MapNews::Instance().Report->outcome, "Yong失守，狱中Pang归敌");
}

// Titles are what the player is told, annals what the chronicle keeps of the year. A plain town
// like Song is worth no title. What happens between other realms may get a title, but it leaves
// the annals empty.
TEST(Wars, OfThePlayersAndEachRealmsEndBecomeDeeds) {
    const struct {
        void (*war)();
        Names titles;
        std::string annals = "";
    } cases[] = {
        {[] {
             Mighty("Wang"), GetsAway({"Zhao", "Lian"}), Besiege("Handan");
         },
         {"攻克国都Handan"},
         "攻取Handan"},
        {[] { Mighty("Wang"), Taken({"Zhao"}), GetsAway({"Lian"}), Besiege("Handan"); },
         {"攻克国都Handan", "生擒Zhao"},
         "攻取Handan，获Zhao"},
        {[] {
             // With nobody left to inherit, the end of the realm takes the place of the captured
             // king: the title is 灭Zhao之国 and no longer 生擒Zhao.
             Mighty("Wang"), Taken({"Zhao", "Lian"}), Besiege("Handan");
         },
         {"攻克国都Handan", "灭Zhao之国"},
         "攻取Handan，灭Zhao之国"},
        {[] { Besiege("Song"); }, {}},
        {[] { NoteConquest("Xian", "Zhao", "Qin"), NoteConquest("Handan", "Wei", "Zhao"); },
         {"国都Xian失守"},
         "失国都Xian"},
        {[] {
             King("Qin").FlagNum = 7, City("Handan").SetKing("Qin"); // once Zhao's capital
             // The arguments are the place, the winner and the loser. Qin loses Handan here, which
             // is not his capital, so it is no deed, unlike the loss of Xian above.
             NoteConquest("Handan", "Wei", "Qin");
         },
         {}},
        {[] {
             King("Wei").FlagNum = 7;
             // Only Handan is Zhao's capital, so one of these two calls makes a deed and the other
             // none. When Zhao wins it back, that is told as a recovery, 收复, and not as one more
             // conquest.
             for (const char* city : {"Handan", "Yong"}) NoteCapitalAbroad(city, "Wei", "Zhao");
             NoteCapitalAbroad("Handan", "Zhao", "Wei");
         },
         {"Wei之国破Zhao之国都Handan", "Zhao之国收复国都Handan"}},
        {[] { Capture("Qin", "Zhao"), CheckIsKingOver("Qin"); }, {}, "王虏于Zhao之国，国亡"},
        {[] { Submit("Wei", "Qin"), Submit("Zhao", "Qin"); },
         {"Wei之国举国来降", "Zhao之国举国来降"},
         "Wei之国来降，Zhao之国来降"},
    };
    for (const auto& [war, titles, annals] : cases) {
        FoundMap();
        war();
        Names noted, heard;
        for (const Deed& deed : MapNews::Instance().Deeds) noted.push_back(deed.title);
        EXPECT_EQ(noted, titles);
        for (const Tiding& tiding : Tidings::Instance().Heard) heard.push_back(tiding.Line);
        // The full stop is added when a deed is passed on as a tiding; its title has none.
        for (const std::string& title : titles) EXPECT_THAT(heard, testing::Contains(title + "。")) << "at once";
        const std::vector<Annals::Year> years = Annals::Instance().Years();
        // Without an entry there is no year at all. Otherwise the clock has not moved during the
        // case, so the first year holds everything, joined in one line.
        EXPECT_EQ(years.empty() ? "" : years.front().deeds, annals);
    }
}

TEST(Wars, ASmallConquestThatCouldNotBeShownForMonthsIsDropped) {
    FoundMap();
    World& world = World::Current();
    world.CurrentYear = -286, world.CurrentMonth = CampaignClock::Months;
    for (const char* city : {"Song", "Handan"}) NoteConquest(city, "Qin", "Zhao");
    const auto left = [] {
        DropOldConquests();
        return MapNews::Instance().Deeds.size();
    };
    // Only one month later, although the year has changed: from the last month of -286 to the
    // first of -285. Both deeds must still be there, so the age has to be counted across the turn
    // of the year. In the second month Song goes.
    ++world.CurrentYear, world.CurrentMonth = 1;
    EXPECT_EQ(left(), 2);
    world.CurrentMonth = 2;
    EXPECT_EQ(left(), 1) << "a capital stays";
}

// Losses are taken in a fixed order, and each kind is used up before the next is touched. A score
// of 50 costs 8 of 10 knights; 100 costs all knights and 13 of 20 soldiers; 130 costs all men and
// part of the MP; 170 costs all MP and 30 HP as well. Even 999 leaves the winner 15 HP.
TEST(Wars, TheWinnerOfADuelPaysWithHorseFootMPAndHP) {
    const struct {
        int score, knights, soldiers, mp, hp;
    } cases[] = {
        {50, 2, 20, 40, 100}, {100, 0, 7, 40, 100}, {130, 0, 0, 20, 100}, {170, 0, 0, 0, 70}, {999, 0, 0, 0, 15}};
    for (const auto& [score, knights, soldiers, mp, hp] : cases) {
        FoundMap();
        GeneralInfo &winner = General("Bai"), &loser = General("Wei");
        winner.Level = GeneralInfo::m_maxLevel; // he cannot grow meanwhile
        winner.KnightMax = 10, winner.SoldierMax = 20, winner.BaseHP = 100;
        // After the maxima are set, since it fills him up to them.
        RestoreFully({"Bai"});
        SettleDuel(winner, loser, score);
        EXPECT_EQ(std::tuple(winner.KnightCur(), winner.SoldierCur(), winner.CurMP(), winner.CurHP()),
                  std::tuple(knights, soldiers, mp, hp))
            << score;
        // What becomes of the loser does not depend on the score: 2 HP, no men, and one lost duel
        // to his name, as one won is counted for the other.
        EXPECT_EQ(std::tuple(loser.CurHP(), loser.Men(), loser.DPLose, winner.DPWin), std::tuple(2, 0, 1, 1));
    }
}

TEST(Wars, EachEscapeMakesTheNextLessLikely) {
    const struct {
        const char* loser;
        int escapes, percent;
    } cases[] = {{"Wei", 0, 100}, {"Wei", 1, 91}, {"Wei", 4, 31}, {"Lian", 0, 51}, {"Lian", 2, 11}};
    FoundMap();
    // Without his horse, so that the percentages are those of the man alone.
    General("Lian").Horse.clear();
    for (const auto& [loser, escapes, percent] : cases) {
        int away = 0;
        for (int duel = 0; duel < 2000; ++duel) {
            // The map is not founded anew for every duel, so what the last one changed is set
            // back: he is free again and has exactly the escapes under test.
            General(loser).SetPrisoner("");
            General(loser).Escape = escapes;
            SettleDuel(General("Bai"), General(loser), 0);
            away += General(loser).Prisoner().empty();
        }
        // 2000 duels divided by 20 give percent. Near a true 50 percent the spread is about 1.1
        // points, so 3 leaves room for chance and still tells apart steps of 20.
        EXPECT_NEAR(away / 20.0, percent, 3) << loser << " after " << escapes;
    }
    for (int roll = 0; roll < 1000; ++roll) EXPECT_FALSE(FleeOrBeTaken(General("Wei"), 99, General("Bai")));
}

TEST(Wars, TheReleasedShareTheWayOfTheirOwn) {
    // Makes him Qin's prisoner and lets him go again by a verdict, while the war in which he was
    // taken has not been settled yet.
    const auto release = [](const char* name) {
        General(name).SetPrisoner("Qin");
        CarryOut({{Game().DataManager.GetGeneralInfo(name), Verdict::Fate::Release}}, {});
    };
    FoundMap();
    release("Wei");
    // Wei is free but his city falls now. He has to leave it with an army of his own and must not
    // be left behind in Liang. Further down the same is asked of Lian, whose army is beaten on the
    // road.
    End(Between(QinsArmy(), City("Liang")), Side::Right);
    const ArmyPtr enemy = MarchOut(City("Handan"), {"Lian"}), own = MarchOut(City("Xian"), {"Bai"});
    release("Lian");
    End(Between(own, enemy), Side::Right);
    EXPECT_THAT(Facts(), IsSupersetOf<std::string>({"army of Wei: Wei", "army of Zhao: Lian", "forces: Qin Zhao Wei"}));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Wars, WhoHasLostAllLandComesForTheNextPlaceUntilHeIsTaken) {
    FoundMap();
    for (const char* name : {"Wang", "Zhao"}) Mighty(name);
    // Below zero, so that his first flights are certain and he lives to attack more than once. As
    // his escapes add up, he is taken in the end.
    General("Wei").Escape = -4;
    Besiege("Liang");
    // The pointer is kept through the loop, because the army has to be asked whether it is in play
    // even after a defeat has ended it.
    const ArmyPtr court = Game().DataManager.FindArmyOf("Wei");
    int attacks = 0;
    // At most 3000 steps of a thirtieth of a second, which is 100 seconds of marching. A court
    // that is never taken thus fails the test and does not hang it.
    for (int step = 0; step < 3000 && court->IsInPlay(); ++step) {
        const Meeting meeting = StepArmy(*court, 1 / 30.0f);
        if (!meeting.city) continue;
        ++attacks;
        Compute(Between(court, *meeting.city));
    }
    EXPECT_GE(attacks, 2);
    EXPECT_THAT(Facts(), testing::Contains("forces: Qin Zhao"));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Wars, TheBeatenTurnBackAndTheFleeingSeekTheirOwn) {
    FoundMap();
    Mighty("Zhao"), GetsAway({"Wang", "Li"}), Besiege("Handan");
    // Handan, where the army was beaten, now counts as the place it comes from, and it turns back
    // to Yong, which is Qin's.
    EXPECT_EQ(std::tuple(QinsArmy()->State, QinsArmy()->CityFrom, QinsArmy()->CityTo),
              std::tuple(ArmyInfo::Retreating, "Handan", "Yong"));
    EXPECT_EQ(GetCityEscapeTo("Handan", "Qin"), "Yong");
    // Zhao holds no second place, so Song, which has no owner, has to do.
    EXPECT_EQ(GetCityEscapeTo("Handan", "Zhao"), "Song");
    EXPECT_EQ(GetCityEscapeTo("Liang", "Wei"), "Handan") << "the only way, whoever holds it";

    // The only road from Liang leads to Handan, and once Zhao is a god his city is no refuge.
    // Wei's army is formed all the same, but it stands still.
    Game().ListGod = {"Zhao"};
    FleeFrom(City("Liang"));
    EXPECT_EQ(Game().DataManager.FindArmyOf("Wei")->State, ArmyInfo::Standing) << "nowhere to go";
}

TEST(Wars, AComputerArmyWithAHomeShiesAwayFromTwoMoreThanItsOwn) {
    for (const auto& [difficulty, defenders, home, outcome] : {std::tuple{1, 3, "Zhao", AttackOutcome::Settled},
                                                               {1, 2, "Zhao", AttackOutcome::ForThePlayer},
                                                               {1, 3, "Wei", AttackOutcome::ForThePlayer},
                                                               {0, 3, "Zhao", AttackOutcome::ForThePlayer}}) {
        FoundMap();
        Game().SetDifficulty(difficulty);
        // Joining brings Meng from Yong to the capital. Xian then has three defenders, Qin, Bai
        // and Meng, against Lian alone, which is two more than the attackers have.
        if (defenders == 3) General("Meng").JoinToTheKing("Qin");
        const ArmyPtr enemy = MarchOut(City("Handan"), {"Lian"});
        // Done after Lian has marched out. With Handan given to Wei, Zhao has no place left to
        // turn back to, so Lian attacks in spite of the odds.
        City("Handan").SetKing(home);
        WarHandover war = Between(enemy, City("Xian"));
        EXPECT_EQ(Attack(war, false), outcome) << difficulty << " " << defenders << " " << home;
        EXPECT_EQ(General("Lian").DPLose, 0);
        // Shying away settles the war without a duel, and the player hears of it in one line. In
        // the other cases the war still waits for him, so there is nothing to tell.
        EXPECT_EQ(MapNews::Instance().Passing.size(), outcome == AttackOutcome::Settled ? 1u : 0u);
    }
}

TEST(Wars, OneThatIsSkippedOrGivenUpIsReported) {
    const struct {
        bool isGivenUp;
        void (*arrange)();
        const char *outcome, *reason, *fates;
        std::array<int, 4> enemy, own; // generals and men, before and after
    } cases[] = {
        {false,
         [] { Mighty("Wang"), Taken({"Wei"}); },
         "国都Liang已归我有",
         "敌将尽败，我军尚有2将",
         "Wei taken, Wang fit, Li fit",
         {1, 0, 11, 0},
         {2, 2, 22, 10}},
        {false,
         [] { Mighty("Wang"), GetsAway({"Wei"}); },
         "国都Liang已归我有",
         "敌将尽败，我军尚有2将",
         "Wei fled, Wang fit, Li fit",
         {1, 0, 11, 0},
         {2, 2, 22, 10}},
        {false,
         [] {
             // Wang loses his duel, but Li's victory frees him, so that both generals are left. Of
             // their men none are, hence 22 before and 0 after.
             Mighty("Li"), General("Wang").Strength = 1, Taken({"Wang", "Wei"});
         },
         "国都Liang已归我有",
         "敌将尽败，我军尚有2将",
         "Wei taken, Wang freed, Li fit",
         {1, 0, 11, 0},
         {2, 2, 22, 0}},
        {false,
         [] { Mighty("Wei"), General("Wei").SetSoldierCur(0), Taken({"Wang"}), GetsAway({"Li"}); },
         "国都Liang未能攻下",
         "我将尽败，敌军尚有1将，兵卒虽尽，仍在死战",
         "Wei fit, Wang taken, Li fled",
         {1, 1, 1, 0},
         {2, 0, 22, 0}},
        {true,
         [] { General("Li").SetCurHP(40), General("Wang").SetCurHP(60), City("Liang").Reservist = 9; },
         "国都Liang未能攻下",
         "我军尚有2将，未分胜负便已退兵；守军日日补兵，迟则复振",
         "Wei fit, Li wounded, Wang scratched",
         {1, 1, 11, 10},
         {2, 2, 22, 20}},
    };
    // In the order of the fates' own enum, since the number of a fate is the index here.
    constexpr const char* Fates[] = {"fit", "scratched", "wounded", "fled", "freed", "taken"};
    for (const auto& [isGivenUp, arrange, outcome, reason, fates, enemy, own] : cases) {
        FoundMap();
        for (const char* name : {"Wang", "Li", "Wei"}) General(name).SoldierMax = 10, General(name).SetSoldierCur(10);
        WarHandover war;
        Prepare(war, Between(QinsArmy(), City("Liang")), 0);
        // The fallen are added to the men of before: 10 soldiers and 1 fallen make the enemy's 11,
        // 20 and 2 make our 22. Where Wei has no soldiers left, 0 and 1 make 1.
        war.MenFallen = {1, 2}; // in battles that were fought
        // After Prepare, so that the case has the last word on health and men before the war ends.
        arrange();
        isGivenUp ? GiveUp(war) : Compute(war);
        const WarReport report = MapNews::Instance().Report.value();
        EXPECT_EQ(report.outcome, outcome);
        EXPECT_EQ(report.reason, reason);
        Names seen;
        // The enemy comes first and then our own, which is the order of the names in the expected
        // fates.
        for (const WarReport::Party* party : {&report.parties.left, &report.parties.right})
            for (const auto& [general, fate] : party->fighters) seen.push_back(general->Name + " " + Fates[int(fate)]);
        EXPECT_EQ(Join(seen, ", "), fates);
        const auto figures = [](const WarReport::Party& party) {
            return std::array{party.generals, party.generalsLeft, party.men, party.menLeft};
        };
        EXPECT_EQ(figures(report.parties.left), enemy) << reason;
        EXPECT_EQ(figures(report.parties.right), own) << reason;
    }
}

TEST(Wars, AreToldWithTheLossesThatThereWere) {
    const struct {
        int enemy, own;
        std::string told;
    } cases[] = {{35, 83, "Yong：歼敌35，折兵83。"}, {0, 44, "Yong：折兵44。"}, {35, 0, "Yong：歼敌35，未折一兵。"}};
    // Without menLeft the men given count as lost to the last. An enemy without losses is not
    // mentioned, while our own side without losses gets the words 未折一兵.
    for (const auto& [enemy, own, told] : cases)
        EXPECT_EQ(TellBriefly({.parties = {{.men = enemy}, {.men = own}}, .outcome = "Yong"}), told);
}

TEST(Wars, TheSameResultBringsTheSameHoweverTheyEnd) {
    // Skipped is computed while Qin is the player, FoughtOut goes duel by duel, GivenUp is the
    // player's retreat, and AmongOthers is computed while Wei is the player.
    enum Way { Skipped, FoughtOut, GivenUp, AmongOthers };
    const struct {
        const char* what;
        WarHandover (*begin)();
        bool paysUnfought;
    } wars[] = {
        {"Qin at a place", [] { return Between(QinsArmy(), City("Handan")); }, true},
        {"Qin's place", [] { return Between(MarchOut(City("Handan"), {"Lian"}), City("Yong")); }, false},
        {"Qin's army attacks", [] { return Between(QinsArmy(), MarchOut(City("Handan"), {"Lian"})); }, true},
        {"Qin's army is met", [] { return Between(MarchOut(City("Handan"), {"Lian"}), QinsArmy()); }, true},
    };
    for (const auto& [what, begin, paysUnfought] : wars) {
        for (const std::string victor : {"Qin", "Zhao"}) {
            Names usual;
            for (const Way way : {Skipped, FoughtOut, GivenUp, AmongOthers}) {
                SCOPED_TRACE(what + (", " + victor) + " wins, way " + std::to_string(way));
                // Giving up means that the player loses, so it is no way to a victory of Qin.
                if (way == GivenUp && victor == "Qin") continue;
                bool hasSpoils = false;
                // If half of the wars bring nothing, twelve in a row without spoils come about
                // once in 4096, so hasSpoils tells a way that pays from one that does not.
                for (int trial = 0; trial < 12; ++trial) { // every other time there are none
                    FoundMap();
                    LuaDataManager::LanguageUIText.Put({.ID = 209, .CN = "spoils"});
                    Game().CurrentKing = way == AmongOthers ? "Wei" : "Qin";
                    WarHandover war = begin();
                    // The side is looked up by its king, since Qin need not be on the right when
                    // Wei is the player.
                    const Side winner = war.KingOf(Side::Right) == victor ? Side::Right : Side::Left;
                    for (const GeneralPtr& general : GeneralsOf(war, winner)) Mighty(general->Name);
                    // The fates are fixed because a lucky escape would make the facts differ from
                    // trial to trial.
                    GetsAway({"Wang", "Li", "Meng", "Zhao"}), Taken({"Lian"});
                    // The war is both what is filled and what it is filled from, so a copy goes in
                    // as the source.
                    if (way != AmongOthers) Prepare(war, WarHandover(war), 0);
                    if (way == FoughtOut) FightOut(war, winner);
                    if (way == GivenUp) GiveUp(war);
                    // Compute settles its war itself, these two ways do not. Settling twice must
                    // leave the same facts as settling once.
                    if (way == FoughtOut || way == GivenUp)
                        Settle(war), Settle(war); // the second is a script's
                    else
                        Compute(war);
                    // The first trial gives the measure for all later ones of this war and victor,
                    // whichever way they are ended.
                    if (usual.empty()) usual = Facts();
                    EXPECT_EQ(Facts(), usual);
                    EXPECT_THAT(CheckInvariants(), IsEmpty());
                    hasSpoils |= !MapNews::Instance().Spoils.empty();
                }
                // Spoils are for the player alone, and only when he wins. For a place of his own
                // that he merely kept, he must have fought: that is the one war where paysUnfought
                // is false.
                EXPECT_EQ(hasSpoils, victor == "Qin" && way != AmongOthers && (paysUnfought || way == FoughtOut));
            }
        }
    }
}

TEST(Wars, WhatOneBrings) {
    const std::pair<const char*, bool (*)()> rules[] = {
        {"an attack ends the alliance",
         [] {
             King("Qin").AddAlliance(3, "Zhao", "Wei", "");
             // Zhao is mighty and holds out. He is still an active king afterwards, so it is the
             // attack that has ended the alliance and not his fall.
             Mighty("Zhao"), GetsAway({"Wang", "Li"}), Besiege("Handan");
             return King("Zhao").Active && !King("Qin").CheckIsAlliance("Zhao");
         }},
        {"all who have won on the road learn, also who hasn't fought",
         [] { return Mighty("Wang"), MeetLian(), General("Li").Experience > General("Bai").Experience; }},
        {"so does an aide",
         [] {
             WarHandover war = Between(QinsArmy(), City("Liang"));
             // Li is named only as the aide, yet he has to end up with more experience than Bai,
             // who has no part in this war.
             war.m_aideNameRight = "Li";
             return FightOut(war, Side::Right), General("Li").Experience > General("Bai").Experience;
         }},
        {"money of a beaten army that is gone falls to the winner",
         [] {
             const ArmyPtr enemy = MarchOut(City("Handan"), {"Lian"});
             enemy->Money = 70, QinsArmy()->Money = 5;
             // Lian is taken, so his army is gone and its money needs a new owner: 5 and 70 make
             // the 75 below.
             Mighty("Wang"), Taken({"Lian"}), Compute(Between(QinsArmy(), enemy));
             return QinsArmy()->Money == 75;
         }},
        {"and to a place that has held",
         [] {
             const int before = City("Liang").Money();
             QinsArmy()->Money = 70;
             Mighty("Wei"), Taken({"Wang", "Li"}), Besiege("Liang");
             return City("Liang").Money() == before + 70;
         }},
        {"who has lost a place or an army bears a grudge",
         [] {
             Mighty("Wang"), GetsAway({"Zhao", "Lian"}), Besiege("Handan");
             const int afterSiege = King("Zhao").GetCloseness("Qin");
             // A new map, because the siege has already brought the closeness down to -100 and
             // would hide whether a defeat on the road does so too.
             FoundMap(), Mighty("Wang"), GetsAway({"Lian"}), MeetLian();
             return afterSiege == -100 && King("Zhao").GetCloseness("Qin") == -100;
         }},
        {"gods meet the player unhurt, and their defeat counts",
         [] {
             Game().ListGod = {"Wei"}, General("Wei").SetCurHP(1);
             WarHandover war = Between(QinsArmy(), City("Liang"));
             // Wei has 1 HP until Attack hands the war to the player. His health is looked at
             // before End, so that it is the state in which the player would meet him.
             const bool isHisToFight = Attack(war, false) == AttackOutcome::ForThePlayer;
             const bool areUnhurt = General("Wei").CurHP() == General("Wei").BaseHP;
             return End(war, Side::Right), isHisToFight && areUnhurt && Game().DefeatGodNum == 1;
         }},
        {"conquerors may escape like new",
         [] { return General("Li").Escape = 3, Mighty("Wang"), Besiege("Handan"), General("Li").Escape == 0; }},
        {"on the hardest level a beaten garrison is soon fit again",
         [] {
             Game().SetDifficulty(Options::Hard);
             Mighty("Wang"), GetsAway({"Lian"}), Besiege("Handan");
             // A lost duel leaves 2 HP, so half of BaseHP shows the help that the hardest level
             // gives.
             return General("Lian").CurHP() == General("Lian").BaseHP / 2;
         }},
        {"and so is a beaten army",
         [] {
             Game().SetDifficulty(Options::Hard);
             Mighty("Wang"), GetsAway({"Lian"}), MeetLian();
             return General("Lian").CurHP() == General("Lian").BaseHP / 2;
         }},
        {"a cautious king comes with more men",
         [] {
             return CountNeeded({{"Wang", "Li"}}, {"Wei"}, 50) == 1 && CountNeeded({{"Wang", "Li"}}, {"Wei"}, 130) == 2;
         }},
        {"the computer's strategist takes his best plan",
         [] {
             // The highest level does not decide: 52 stands at 99, and still 40 is to be chosen.
             General("Wei").WiseSkill = {11, 40, 52}, General("Wei").WiseSkillLevel = {1, 1, 99};
             WarHandover war;
             Prepare(war, Between(QinsArmy(), City("Liang")), 0);
             return General("Wei").UseWiseSkill == 40;
         }},
        {"who held his place by fighting may get gold",
         [] {
             return Spoils([] {
                        WarHandover war = Between(MarchOut(City("Handan"), {"Lian"}), City("Yong"));
                        FightOut(war, Side::Right), Settle(war);
                    }).find("金币") != std::string::npos;
         }},
        {"also when a script settles that war",
         [] {
             GameStatesManager::Instance().CurrentState = nullptr; // not the map
             return Spoils([] {
                        MarchOut(City("Handan"), {"Lian"});
                        // Qin's army is at 0, so 1 is the one that has just marched out.
                        EXPECT_EQ(Evaluate("ArmyControl.WarResult(GamePublic.DataManager.Armys[1], 'Yong', false)"),
                                  "");
                    }) != "";
         }},
        {"an army stays where it wins, and the player hears of it",
         [] {
             QinsArmy()->CityTo = "Liang";
             Mighty("Wang"), Besiege("Handan");
             return Holds(MapNews::Instance().Passing, "Wang部留守Handan，未再往Liang。");
         }},
        {"an ally's fall ends the alliance, and the player hears of it",
         [] {
             King("Qin").AddAlliance(3, "Zhao", "Wei", "");
             Capture("Zhao", "Wei"), CheckIsKingOver("Zhao");
             return Holds(MapNews::Instance().Passing, "Zhao已失其位，与我之盟随之而终。");
         }},
    };
    for (const auto& [what, holds] : rules) {
        FoundMap();
        EXPECT_TRUE(holds()) << what;
        EXPECT_THAT(CheckInvariants(), IsEmpty()) << what;
    }
}

TEST(Wars, TheForecastOfOneComesTrue) {
    for (const char* city : {"Liang", "Xian"}) { // of the enemy's, and of the player's own
        Forecast forecast;
        int won = 0, fallen = 0;
        for (int trial = 0; trial < 300; ++trial) {
            FoundMap();
            WarHandover war;
            for (const auto& [name, general] : Game().DataManager.Generals)
                general->SoldierMax = 30, general->SetSoldierCur(25), general->SetCurHP(general->BaseHP);
            const ArmyPtr army =
                city == std::string("Xian") ? MarchOut(City("Liang"), {"Wei"}) : Game().DataManager.Armys[0];
            // From here on Wei grows stronger point by point until the forecast gives Qin 60
            // percent at most, since a sure victory would be easy to foretell.
            Prepare(war, Between(army, City(city)), 0);
            while (ForecastWar(war).chance > 60) ++General("Wei").Strength;
            // The number is drawn from a copy of the generator, which leaves the generator itself
            // as it was. If the same draw gives the same number after the forecast, the forecast
            // has used up no luck of the game.
            const int before = MenOf(GeneralsOf(war, Side::Right)), luck = Random(Random::Rules()).Range(0, 1 << 20);
            forecast = ForecastWar(war);
            ASSERT_EQ(Random(Random::Rules()).Range(0, 1 << 20), luck);
            // The list is kept from before the war, so that men are counted for the same generals
            // before and after, whatever becomes of the armies.
            const std::vector<GeneralPtr> own = GeneralsOf(war, Side::Right);
            Compute(war);
            // Holds for both cities: Liang has to be taken and Xian to be kept. Losses are summed
            // up for victories only, and forecast.fallen is compared with their average.
            if (City(city).King() != "Qin") continue;
            ++won, fallen += before - MenOf(own);
        }
        EXPECT_TRUE(forecast.chance > 10 && forecast.chance < 90) << "it would prove little: " << forecast.chance;
        // Out of 300 trials, a third of the victories is their percentage.
        EXPECT_NEAR(forecast.chance, won / 3, 12) << city;
        EXPECT_NEAR(forecast.fallen, fallen / won, 3) << city;
    }
}

TEST(Wars, GuardsComeForOneWar) {
    FoundMap();
    Game().SetDifficulty(2);
    Game().IsAddGeneral = true;
    General("Li").Strength = 77;
    const Names before = Facts();
    WarHandover war;
    Prepare(war, Between(QinsArmy(), City("Liang")), 4);
    // Calling off has to take back what Prepare brought into the world, the guard included. The
    // facts are then those of before, and the war can be prepared a second time.
    CallOff(war);
    EXPECT_EQ(Facts(), before);
    Prepare(war, Between(QinsArmy(), City("Liang")), 4);
    EXPECT_EQ(std::tuple(war.WarType, war.LeftCity, war.GetGenerals(Side::Left)->back()),
              std::tuple(WarHandover::AttackCity, "Liang", "禁卫军"));
    // The guard is as strong as Li, who was given 77 to make this visible.
    EXPECT_EQ(General("禁卫军").Strength, 77);
    // His fate can be set only now, as he exists from Prepare on. Even when he is taken he does
    // not stay as a prisoner but is gone with the war.
    Mighty("Wang"), Taken({"禁卫军"}), Compute(war);
    EXPECT_FALSE(Game().DataManager.Generals.Contains("禁卫军"));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Wars, TheCampaignEndsWithTheLastRivalOrOnTheHardestLevelTheLastGod) {
    FoundMap();
    // A god is no rival: once Zhao's force is gone, Wei is still there and yet the campaign is
    // won. At difficulty 2 the very same map is not finished, because the god counts as well.
    Game().ListGod = {"Wei"};
    EXPECT_EQ(TestCampaignEnd(), CampaignEnd::NotYet);
    TransferForce("Zhao", "", Inheritance::Banner);
    EXPECT_EQ(TestCampaignEnd(), CampaignEnd::Won);
    Game().SetDifficulty(2);
    EXPECT_EQ(TestCampaignEnd(), CampaignEnd::NotYet);
    SetKingOver("Qin");
    EXPECT_TRUE(Game().HasForceFallen);
    EXPECT_EQ(TestCampaignEnd(), CampaignEnd::Lost);
}

TEST(Wars, AnEventMayWaitForAKingsFall) {
    FoundMap();
    using namespace HistoricalEventsDefine;
    const KingData fallen{.Name = {{DataNameType::Particular, "Zhao"}}, .Active = {DataBoolType::True}};
    const auto event = std::make_shared<Data>(Data{.ListCondition = {fallen}});
    HistoricalEventsManager::Instance().m_listEvent.push_back(event);
    HistoricalEventsManager::Instance().CheckEvents();
    EXPECT_FALSE(event->IsHappen);
    // No CheckEvents follows, so the fall itself has to see to it that the events are checked.
    SetKingOver("Zhao");
    EXPECT_TRUE(event->IsHappen);
}

TEST(Wars, OnlyAForceThatIsGoneMayEndTheCampaign) {
    FoundMap();
    SetKingOver("Zhao");
    EXPECT_FALSE(Game().HasForceFallen) << "he has an heir";
    // With no heir named, the force of Wei goes to nobody and is gone, whereas that of Zhao went
    // on under a new king.
    TransferForce("Wei", "", Inheritance::Banner);
    EXPECT_TRUE(Game().HasForceFallen);
}

TEST(Marches, ThePlayersMenTakeTheFewestRoadsThoughStrangersHoldThem) {
    FoundMap();
    Table<DataPath> roads = MyPathfinding::Instance().Roads();
    // Opens a second way to Liang, by Song, so that Zhao's Handan could be avoided. The army is
    // still expected to go through Handan. Qin's own Yong is not listed, as it is no obstacle.
    roads.Put({.Sequence = "a way round", .Start = "Yong", .End = "Song", .Point = "250,50"});
    roads.Put({.Sequence = "its end", .Start = "Song", .End = "Liang", .Point = "350,50"});
    MyPathfinding::Instance().SetRoads(roads);
    const ArmyPtr own = MarchOut(City("Xian"), {"Bai"});
    EXPECT_THAT(PlacesInTheWay(*own, "Liang"), testing::ElementsAre("Handan"));
}

TEST(Marches, MeetWhatIsHostileOnTheWay) {
    const struct {
        const char *what, *target;
        void (*setUp)();
        const char* met;
    } cases[] = {
        {"a foreign city in between", "Liang", [] {}, "Handan"},
        {"an ally's is passed", "Liang", [] { King("Qin").AddAlliance(3, "Zhao", "Wei", ""); }, "Liang"},
        {"an army", "Handan", [] { std::ignore = SendArmy(*MarchOut(City("Handan"), {"Lian"}), "Yong"); }, "Lian"},
        {"but not one that flees", "Handan",
         [] {
             const ArmyPtr enemy = MarchOut(City("Handan"), {"Lian"});
             Retreat(*enemy, "Yong");
             // Placed in the marcher's way after the retreat has begun, so that he has to come
             // past it.
             enemy->Position = {250, 0};
         },
         "Handan"},
    };
    for (const auto& [what, target, setUp, met] : cases) {
        FoundMap();
        // Qin's first army is halted and loses its target, so that it takes no part in what
        // happens on the road.
        StandBy(*QinsArmy());
        QinsArmy()->CityTo = "";
        const ArmyPtr army = MarchOut(City("Xian"), {"Bai"});
        setUp();
        const Names foretold = PlacesInTheWay(*army, target);
        ASSERT_TRUE(SendArmy(*army, target));
        Meeting meeting;
        // Stops at the first meeting, or after 300 steps, which are 10 seconds of marching.
        for (int step = 0; step < 300 && !meeting.city && !meeting.army; ++step) meeting = StepArmy(*army, 1 / 30.0f);
        EXPECT_EQ(meeting.city ? meeting.city->Name : meeting.army ? meeting.army->Major : "", met) << what;
        // Only a city short of the target is foretold. The target itself is left out, and so is an
        // enemy army, which may be elsewhere by then.
        EXPECT_EQ(foretold, meeting.city && met != std::string(target) ? Names{met} : Names()) << what;
    }
}

TEST(Marches, EnterOnlyAtTheGateAndOnlyAsManyAsFit) {
    FoundMap();
    ArmyInfo& army = *QinsArmy();
    army.Position = army.NextPosition = City("Yong").Pos;
    // Qin and Bai are inside, so there is room for one more.
    City("Xian").GeneralMax = 3;
    ASSERT_TRUE(SendArmy(army, "Xian"));
    StepArmy(army, 1);
    EXPECT_EQ(army.Position, (Vec3{150, 0}));
    StandBy(army);
    // An army that stands by must not slip in, though nine seconds would be more than enough for
    // the rest of the way.
    StepArmy(army, 9);
    EXPECT_EQ(army.Generals.size(), 2u);

    ASSERT_TRUE(SendArmy(army, "Xian"));
    // It reaches the gate with two generals for one place: Wang goes in, and Li waits outside as
    // the army.
    StepArmy(army, 1.1f);
    EXPECT_THAT(Facts(), IsSupersetOf({"Xian of Qin: Qin Bai Wang", "army of Qin: Li"}));
    // Now there is room for Li. The prisoner Yue goes in with this last general, and the army,
    // left empty, is out of play.
    City("Xian").GeneralMax = 5;
    StepArmy(army, 0.1f);
    EXPECT_THAT(Facts(), IsSupersetOf({"Li serves Qin in Xian", "Yue of Zhao is held by Qin in Xian"}));
    EXPECT_FALSE(army.IsInPlay());
}

TEST(Marches, TurnRoundAtOnceOrAtTheLastBendBeforeHome) {
    const struct {
        float seconds;
        std::vector<Vec3> route;
    } cases[] = {{0.5f, {{130, 40}, {100, 0}}}, {1.5f, {{130, 40}, {100, 0}}}};
    // If the army covers 50 a second, it is halfway along the first leg, from (100,0) to (130,40),
    // after half a second, and goes on to the bend before it turns. After 1.5 seconds it has
    // passed the bend and turns at once. Either way it comes to the bend and then home.
    for (const auto& [seconds, route] : cases) {
        FoundMap();
        Table<DataPath> roads = MyPathfinding::Instance().Roads();
        roads.Put({.Sequence = "0", .Start = "Xian", .End = "Yong", .Point = "130,40 170,40"});
        MyPathfinding::Instance().SetRoads(roads);
        const ArmyPtr army = MarchOut(City("Xian"), {"Bai"});
        ASSERT_TRUE(SendArmy(*army, "Yong"));
        StepArmy(*army, seconds);
        ASSERT_TRUE(SendArmy(*army, "Xian"));
        EXPECT_EQ(army->Route, route) << "after " << seconds;
    }
}

TEST(Marches, AGarrisonFleesInFivesTheLastFirst) {
    FoundMap();
    // They come after Qin and Bai in the garrison, which makes them the last five. Seven split
    // into five and two, so the king leaves with the second army.
    for (const char* name : {"Meng", "Fan", "Lian", "Pang", "Yue"}) General(name).JoinToTheKing("Qin");
    ASSERT_EQ(City("Xian").Generals.size(), 7u);
    FleeFrom(City("Xian"));
    const auto& armies = Game().DataManager.Armys;
    EXPECT_THAT(armies.end()[-2]->Generals, testing::UnorderedElementsAre("Meng", "Fan", "Lian", "Pang", "Yue"));
    EXPECT_THAT(armies.back()->Generals, testing::UnorderedElementsAre("Qin", "Bai"));
}

TEST(Marches, NoMoreThanFiveMayGoToAGod) {
    FoundMap();
    Game().ListGod = {"Wei"};
    for (const char* name : {"Meng", "Fan", "Lian", "Pang"}) General(name).JoinToTheKing("Qin");
    const ArmyPtr army = MarchOut(City("Xian"), City("Xian").Generals);
    // Qin, Bai and the four who have joined are one too many for a god's city. When Meng leaves,
    // five remain, and the same order is accepted.
    ASSERT_EQ(army->Generals.size(), 6u);
    EXPECT_FALSE(SendArmy(*army, "Liang"));
    General("Meng").LeavePost();
    EXPECT_TRUE(SendArmy(*army, "Liang"));
}

TEST(Marches, TheBeatenRunTwiceAsFast) {
    FoundMap();
    Retreat(*QinsArmy(), "Yong");
    StepArmy(*QinsArmy(), 0.5f);
    EXPECT_EQ(QinsArmy()->Position, (Vec3{250, 0}));
}

TEST(Marches, WhoHasFledWithoutAManAttacksWhereHisWayEnds) {
    for (const char* refuge : {"Handan", "Liang"}) { // near, and farther than he runs
        FoundMap();
        StandBy(*QinsArmy());
        QinsArmy()->CityTo = "";
        const ArmyPtr army = MarchOut(City("Xian"), {"Bai"});
        army->Position = army->NextPosition = City("Yong").Pos;
        army->CityFrom = "Yong";
        General("Bai").SetSoldierCur(0), General("Bai").SetKnightCur(0);
        // An allied Handan would be passed in peace, as the test of meetings shows. Whoever flees
        // without a man attacks it all the same when it is his refuge, and passes it when he is
        // bound for Liang.
        King("Qin").AddAlliance(3, "Zhao", "Wei", "");
        Retreat(*army, refuge);
        Meeting meeting;
        for (int step = 0; step < 300 && !meeting.city; ++step) meeting = StepArmy(*army, 1 / 30.0f);
        EXPECT_EQ(meeting.city ? meeting.city->Name : "", refuge);
    }
}

TEST(Marches, ARulerCommandsThePlaceThatHeEnters) {
    FoundMap();
    const ArmyPtr army = MarchOut(City("Xian"), {"Qin"});
    // With the ruler gone, Bai has the command. Entering has to give it back, although the place
    // has a commander.
    ASSERT_EQ(City("Xian").Major, "Bai");
    EnterCity(*army, City("Xian"));
    EXPECT_EQ(City("Xian").Major, "Qin");
}

TEST(Marches, AnArmyGoesFreeAtACityThatAScriptHasRenamed) {
    FoundMap();
    const ArmyPtr army = Game().DataManager.Armys[0];
    // Only the name in the record changes, and the city is still found as Xian. The men cannot be
    // posted to a place that is not known as Atlantis, so they are left without a lord, 野, and the
    // army is dissolved.
    City("Xian").Name = "Atlantis";
    EnterCity(*army, City("Xian"));
    EXPECT_THAT(Facts(), IsSupersetOf({"Wang is 野", "Li is 野", "0 armies"}));
}

TEST(Marches, ATargetThatNoRoadReachesChangesNothing) {
    FoundMap();
    // The road to Liang leads through Handan, so hiding it cuts Liang off. The order that fails
    // must leave the march to Yong as it was and report one error.
    City("Handan").IsHide = true;
    const ArmyPtr army = MarchOut(City("Xian"), {"Bai"});
    ASSERT_TRUE(SendArmy(*army, "Yong"));
    EXPECT_FALSE(SendArmy(*army, "Liang"));
    EXPECT_EQ(army->CityTo, "Yong");
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST(Marches, OfferTheWaysThatAnArmyMayTake) {
    FoundMap();
    ArmyInfo army{.King = "Qin", .CityFrom = "Xian", .Position = {150, 0}, .NextPosition = {150, 0}};
    // Takes the army by reference, so that changes made to it below count at the next call. A way
    // has to begin where the army is, even between two cities, and end at the city it is offered
    // for.
    const auto targets = [&] {
        Names names;
        for (const auto& [name, way] : WaysOf(army)) {
            EXPECT_EQ(way.front(), army.Position);
            EXPECT_EQ(way.back(), City(name).Pos);
            names.push_back(name);
        }
        return names;
    };
    EXPECT_THAT(targets(), testing::UnorderedElementsAre("Xian", "Yong", "Handan", "Liang", "Song"));
    // Liang and Song lie behind Handan, so they are lost together with it.
    City("Handan").IsHide = true;
    EXPECT_THAT(targets(), testing::UnorderedElementsAre("Xian", "Yong"));
    // At Xian itself the choice stays the same: the place where the army stands is still offered.
    army.Position = army.NextPosition = City("Xian").Pos;
    EXPECT_THAT(targets(), testing::UnorderedElementsAre("Xian", "Yong"));
}
