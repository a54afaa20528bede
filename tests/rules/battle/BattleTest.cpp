/*
 * Fights battles step by step and looks at how they end, where the camera goes, what magic and
 * arrows hit, and what is handed back to the world. The fixture loads an era and puts 廉颇 on the
 * left and 白起, the player's, on the right. Begin opens a battle and skips its opening; StepBattle,
 * StepUntil and FightToTheEnd let time pass, and between them the tests read or change the shared
 * WarControl. Through BattlePorts they answer for the game around the battle. Within one test the
 * generals carry their losses into the next battle unless they are put back.
 */
#include "battle/Advice.h"
#include "battle/BattlePorts.h"
#include "battle/Interludes.h"
#include "battle/WarControl.h"
#include "battle/field/ArrowFlight.h"
#include "battle/field/RangedWeapon.h"
#include "battle/field/Surroundings.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/phases/WarState.h"
#include "core/GameStatesManager.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "core/TimerManager.h"
#include "core/pack/ModPicture.h"
#include "core/pack/Pack.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/Untrusted.h"
#include "engine/Workers.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SceneDrawing.h"
#include "engine/draw/SpriteRenderer.h"
#include "magic/ConnectMagic.h"
#include "magic/MagicControl.h"
#include "tests/play/Battlefield.h"
#include "tests/rules/Allocations.h"
#include "tests/rules/engine/Frames.h"
#include "tests/rules/world/Realm.h"
#include "world/StoryEvents.h"
#include "world/WorldScreens.h"
#include "world/events/HistoricalEventsManager.h"

#include <fmt/format.h>
#include <set>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

const std::string Enemy = "廉颇", Own = "白起", Aide = "司马错";

struct Screen : IState {
    explicit Screen(std::string name) : name(std::move(name)) {}
    std::string Name() const override { return name; }
    // Leaving a battle for one of these screens thus also closes the interlude it was fought for.
    void OnEnter() override { EndInterlude(); }
    std::string name;
};

class Battle : public testing::Test {
protected:
    // `war` and `ports` are already bound here, as members are initialised before the body. The
    // three screens are those that battles in these tests lead back to.
    Battle() {
        BeginRealEra(1);
        Game().CurrentKing = General(Own).King();
        SoundController::Instance().isEffectMute = SoundController::Instance().isMusicMute = true;
        for (const char* name : {"WorldMapState", "InternalAffairsState", "TournamentState"})
            GameStatesManager::Instance().AddState(std::make_shared<Screen>(name));
    }

    // `men` counts for each side: 50 means 100 on the field. Left out, the generals bring their
    // own.
    static void Begin(std::optional<int> men = {}, bool isInFront = false) {
        BeginBattle({.left = Enemy, .right = Own, .men = men, .isInFront = {isInFront, isInFront}});
        SkipOpening();
    }
    // 30 steps are one second of the game, so the usual limit is 3600 steps. The condition is
    // asked once more at the end, so the last step counts too.
    static bool StepUntil(const std::function<bool()>& isDone, float seconds = 120) {
        for (int steps = seconds * 30; steps > 0 && !isDone(); --steps) StepBattle();
        return isDone();
    }
    // How a battle stands at its end that fights itself, with magics and special attacks from both sides.
    static std::string Outcome(int seed, const Callback& beforeEachStep = {}) {
        ConnectMagic();
        Game().IsAutoFight = true;
        // Copies, put back at the end. Otherwise a second call would begin with the losses of the
        // first and could not be compared with it.
        const GeneralInfo before[] = {General(Enemy), General(Own)};
        for (const std::string& name : {Enemy, Own}) {
            General(name).UseForce = "弩";
            General(name).SetCurMP(General(name).BaseMP);
            Game().GeneralMustKillMagic.Set(name, 1);
        }
        // Seeded right before the battle, so that whatever was rolled earlier has no influence.
        Random::SeedAll(seed);
        Begin(30);
        std::set<std::string> casters;
        // Asks for the phase before each step. A magic is put down to the side that casts it; both
        // must have cast one, or the comparison would leave magic untested.
        for (const WarControl& war = WarControl::Instance(); war.Phase() != WarPhase::End; StepBattle()) {
            beforeEachStep();
            if (war.Phase() == WarPhase::Magic) casters.insert(war.GeneralName(MagicControl::Instance().m_side));
        }
        EXPECT_EQ(casters.size(), 2u);
        // Has to be taken before the generals are overwritten with their copies.
        const std::string facts = BattleFacts();
        for (const GeneralInfo& general : before) General(general.Name) = general;
        return facts;
    }
    static std::string CurrentScreen() { return GameStatesManager::Instance().CurrentName(); }
    static void Kill(Side side) { WarControl::Instance().GeneralOf(side).OnDamage(9999, 2); }

    // A man of the enemy's who stands there from the next step on.
    SoldierControl& Post(Vec3 place) {
        // With a life of 1000 he survives a volley, and the hits on him can be counted.
        SoldierControl& soldier = SoldierControl::Make("戈", Side::Left, place, false);
        war.AddSolider(Side::Left, soldier);
        soldier.life = 1000;
        return soldier;
    }

    WarControl& war = WarControl::Instance();
    BattlePorts& ports = BattlePorts::Instance();
};

TEST_F(Battle, IsFoughtToItsEndWithEveryPortEmpty) {
    Game().IsAutoFight = true;
    // A timer that has nothing to do with the battle. It must still run when the battle is over.
    const auto timer = TimerManager::Instance().AddTimer(1, -1, false, [] {});
    Begin(50);
    ASSERT_TRUE(StepUntil([&] { return war.IsDecided(); }, 200));
    // Once it is decided, the battle runs on at half speed; below, the speed must be back at 1.
    EXPECT_EQ(Time::Scale(), 0.5f);
    // The number kept by the general follows the men who really stand on the field.
    for (Side side : BothSides) EXPECT_EQ(General(war.GeneralName(side)).Men(), std::ssize(war.SoldiersOf(side)));
    // Of 100 men more than 20 must have fallen, or there was no real fight.
    EXPECT_LT(General(Enemy).Men() + General(Own).Men(), 80);

    ASSERT_TRUE(FightToTheEnd());
    // Either side may win. The general without health is the loser, and the other results are
    // measured against that.
    const bool hasWon = General(Enemy).CurHP() == 0;
    EXPECT_EQ(war.WarResult, hasWon ? WarControl::Win : WarControl::Lose);
    EXPECT_EQ(General(Own).IsActive, hasWon);
    EXPECT_EQ(General(Enemy).IsActive, !hasWon);
    EXPECT_EQ(CurrentScreen(), "BattleSelectState");
    EXPECT_EQ(Time::Scale(), 1);
    const float left = timer->time;
    StepBattle();
    EXPECT_NE(timer->time, left) << "the timers of others go on";
}

TEST_F(Battle, TheTroopsThatHaveTheEdgeLoseFewerMen) {
    Game().IsAutoFight = true;
    ASSERT_GT(DataManager::GetForceAgainst("戈", "骑"), 0);
    // Fought twice with the troops exchanged, so that neither the general nor the side of the
    // field can explain the result. MakeTwin evens out the rest.
    for (const auto& [spearmen, riders] : {std::pair(Own, Enemy), {Enemy, Own}}) {
        MakeTwin(General(spearmen), 85, "戈");
        MakeTwin(General(riders), 85, "骑");
        BeginBattle({.left = Enemy, .right = Own});
        SkipOpening();
        ASSERT_TRUE(FightToTheEnd());
        EXPECT_GT(General(spearmen).Men(), General(riders).Men());
    }
}

// First the army, then he himself: later where the other is stronger.
TEST_F(Battle, GeneralsSendTheirMenAndRideOutInTheirTime) {
    for (Side side : BothSides)
        for (int gap : {0, 40}) {
            // Four battles: each side in turn, against an equal general and against one who is 40
            // stronger.
            Game().IsAutoFight = side == Side::Right; // then the player's acts as the computer's does
            const bool isLeft = side == Side::Left;
            // The general who is watched has 60, the other 60 or 100.
            MakeTwin(General(Enemy), isLeft ? 60 : 60 + gap, "弩"),
                MakeTwin(General(Own), isLeft ? 60 + gap : 60, "戈");
            Begin(1);
            // One man on each side who is held in place and hard to kill, so that no fighting
            // disturbs the timing.
            for (Side each : BothSides) war.SoldiersOf(each)[0]->SetOnMagicLock(), war.SoldiersOf(each)[0]->life = 1000;
            const GeneralControl& general = war.GeneralOf(side);
            // The other army counts as sent already, and its general is moved far off, so the one
            // who is watched decides by the clock.
            war.GeneralOf(Other(side)).armyAssaultFlag = true;
            war.GeneralOf(Other(side)).SetPosition({isLeft ? 1000.0f : -1000.0f, 0, 190});
            double start = Time::Now(Clock::Game);
            // The time since the last call, which also starts the next measurement. The game's
            // clock stands still between the two readings, so their order does not matter.
            const auto seconds = [&] { return Time::Now(Clock::Game) - std::exchange(start, Time::Now(Clock::Game)); };
            ASSERT_TRUE(StepUntil([&] { return general.armyAssaultFlag; }, 20));
            const double first = seconds();
            EXPECT_TRUE(first > 7.9 && first < 14.1) << first;
            ASSERT_TRUE(StepUntil([&] { return general.isRunning; }, 70));
            const double second = seconds();
            // Against an equal he follows after 2 to 9 seconds, against one 40 stronger after 42
            // to 49. The limit of 70 leaves room for both.
            EXPECT_TRUE(second > 1.9 + gap && second < 9.1 + gap) << second;
        }
}

TEST_F(Battle, GoesTheSameWayDrawnOrNot) {
    Window::Open({.width = 320, .height = 180, .withoutDisplay = true});
    const std::string unseen = Outcome(1);
    // Another seed must end differently, or the facts would be too coarse to show a change.
    EXPECT_NE(Outcome(2), unseen);
    SoundController::Instance().isEffectMute = false;
    // Draws at every fifth step and rolls the dice for looks at each one. Neither these nor the
    // sound may touch the dice that decide the battle.
    const auto draw = [step = 0]() mutable {
        if (step++ % 5 == 0) DrawScene(Window::Begin(), 0.5f), Window::Present();
        Random::Looks().Range(0, 2);
    };
    EXPECT_EQ(Outcome(1, draw), unseen);
    Window::Close();
}

TEST_F(Battle, GoesTheSameWayHoweverLongItIsHeld) {
    const std::string unheld = Outcome(1);
    for (int steps : {1, 7, 100}) {
        // Every spoken line is answered after that many steps, so the talking holds the battle up
        // as well.
        ports.say = [steps](const std::string&, const std::string&, Callback then, bool) {
            TimerManager::Instance().WaitForSeconds(steps * Frame::StepSeconds, then);
        };
        // Has dice of its own, so that choosing the moments takes nothing from the battle's. About
        // one step in twenty is held.
        const auto hold = [&, moments = Random(steps)]() mutable {
            // A pause that the battle itself has set is left alone, because the release below
            // would end it too early.
            if (war.IsPause() || !war.IsFighting() || moments.Range(0, 20) > 0) return;
            war.SetIsPause(true);
            StepBattle(steps);
            war.SetIsPause(false);
        };
        EXPECT_EQ(Outcome(1, hold), unheld) << steps;
    }
}

TEST_F(Battle, LooksTheSameBothWays) {
    Begin(40, true);
    StepBattle(150);
    std::vector<Bitmap> frames;
    for (auto drawing : {Window::Drawing::Software, Window::Drawing::OpenGL}) {
        OpenWindow(drawing, 1280, 720);
        frames.push_back(DrawFrame([](Canvas& canvas) { DrawScene(canvas, 1); }));
    }
    Window::Close();
    // `different` allows for small deviations in colour, `blank` counts pixels on which nothing
    // was drawn. Of 921600 pixels fewer than 50 may be either.
    int different = 0, blank = 0;
    for (int y = 0; y < 720; ++y)
        for (int x = 0; x < 1280; ++x) {
            different += Distance(frames[0].At(x, y), frames[1].At(x, y)) > 12;
            blank += frames[0].At(x, y) == Color::Hex(Blank);
        }
    EXPECT_LT(different, 50);
    EXPECT_LT(blank, 50);
}

TEST_F(Battle, AMeleeAllocatesOnlyForTheScriptsOfEachSecond) {
    Game().IsAutoFight = true;
    General(Enemy).UseForce = "弩";
    Begin(100);
    for (Side side : BothSides) war.SetArmyAssault(side);
    // Waits until more than 10 of the 200 men have fallen, so that the melee is under way before
    // anything is counted.
    ASSERT_TRUE(StepUntil([] { return General(Enemy).Men() + General(Own).Men() < 190; }));
    int stepsThatAllocate = 0;
    // 150 steps are 5 seconds, hence at most 5 steps that may allocate. Allocations of other
    // threads are not counted.
    for (int step = 0; step < 150; ++step) stepsThatAllocate += CountAllocations([] { StepBattle(); }) > 0;
    EXPECT_LE(stepsThatAllocate, 5);
    // More men must have fallen meanwhile, or the steps would have been quiet ones.
    EXPECT_LT(General(Enemy).Men() + General(Own).Men(), 180);
}

TEST_F(Battle, EndsWhateverIsOrderedWhenever) {
    const std::function<void()> orders[] = {
        [&] { war.SetArmyIdle(); },
        [&] { war.SetFrontArmyRun(Side::Right); },
        [&] { war.SetFrontArmyBack(Side::Right); },
        [&] { war.SetArmyDisperse(); },
        [&] { war.SetArmyFallIn(); },
        [&] { war.SetGeneralAssault(Side::Right); },
        [&] { war.SetArmyAssault(Side::Right); },
        [&] { war.SetArmyEscape(Side::Right); },
        [&] { war.rightGeneral->SetRunBack(); },
        [&] { war.SetSoldierMagicLock(Side::Left); },
        [&] {
            war.SetCameraMoveTo({900, 0, 0});
        },
        [&] { Game().IsSpeedUp ^= true, war.SetIsPause(false); },
        [&] { Game().IsAutoFight ^= true; },
    };
    // Every battle starts from these copies, so the wounds of one do not shorten the next.
    const GeneralInfo enemy = General(Enemy), own = General(Own);
    Random whim(5);
    for (int battle = 0; battle < 40; ++battle) {
        General(Enemy) = enemy;
        General(Own) = own;
        // 0 to 39 men, so duels without any men occur too.
        const int men = whim.Range(0, 40);
        const bool areInFront = battle % 2 == 0;
        BeginBattle({Enemy, Own, "Grass", men, {areInFront, areInFront}, battle % 3 ? "" : Aide});
        // Up to 59 orders with 0 to 89 steps after each. The scene is gone once the battle has
        // ended, and then there is nobody to order.
        for (int n = whim.Range(1, 60); n > 0 && war.m_warScene; --n, StepBattle(whim.Range(0, 90)))
            orders[whim.Range(0, std::size(orders))]();
        if (!FightToTheEnd(400)) { // who was sent back waits out of everybody's reach until he is ordered out
            EXPECT_GE(war.rightGeneral->Position().x, 1000);
            war.SetGeneralAssault(Side::Right);
        }
        ASSERT_TRUE(FightToTheEnd(400)) << "battle " << battle << " in " << war.state();
        // One of the two is out of action and the other is not, whatever was ordered.
        EXPECT_NE(General(Enemy).IsActive, General(Own).IsActive);
    }
}

TEST_F(Battle, AGeneralWaitsBehindHisOwnRanksUntilTheyMove) {
    General(Own).UseBattleArray = "方";
    Begin(100);
    war.SetGeneralAssault(Side::Right);
    EXPECT_TRUE(war.IsPause());
    // The right side rides towards smaller x, so below 550 he has left his ranks behind.
    const auto hasPassed = [&] { return war.rightGeneral->Position().x < 550; };
    // Five seconds are not too short a trial: once the ranks move, three are enough.
    EXPECT_FALSE(StepUntil(hasPassed, 5));
    war.SetArmyAssault(Side::Right);
    EXPECT_TRUE(StepUntil(hasPassed, 3));
}

TEST_F(Battle, AGeneralSentBackWaitsAtHisLineButARetreatLoses) {
    Begin(0);
    war.rightGeneral->SetRunBack();
    ASSERT_TRUE(StepUntil([&] { return war.rightGeneral->State() == ManState::Idle; }));
    EXPECT_NEAR(war.rightGeneral->Position().x, 1000, 3);
    EXPECT_GT(war.m_rightGeneralSword, 50);

    // Left over from an order to stand still. The retreat must get him moving all the same.
    war.rightGeneral->isStopped = true;
    war.SetArmyEscape(Side::Right);
    ASSERT_TRUE(FightToTheEnd(10));
    EXPECT_EQ(war.WarResult, WarControl::Lose);
    EXPECT_TRUE(war.IsEscape);

    // Is called during the opening, so this battle is decided before anybody fights.
    ports.beginSkills = [&] { war.Wise.right.IsSurrender = true; };
    Begin(0);
    EXPECT_EQ(war.WarResult, WarControl::Win);
    EXPECT_FALSE(war.IsEscape) << "of the battle before";
}

TEST_F(Battle, TheCameraSeeksTheFightUntilItIsPutSomewhere) {
    Begin(50);
    war.SetArmyAssault(Side::Left);
    // The charge puts the camera on the left army at once; when men begin to fall it has moved on
    // to the fight.
    EXPECT_EQ(war.CameraPosition().x, -600);
    ASSERT_TRUE(StepUntil([] { return General(Enemy).Men() + General(Own).Men() < 95; }));
    EXPECT_NEAR(war.CameraPosition().x, war.FocusX(Side::Right, 1), 100);
    war.SetCameraPosition({-500, 0, 0});
    StepBattle(60);
    // Two seconds after it was put there the camera has not moved by itself.
    EXPECT_EQ(war.CameraPosition().x, -500);
}

TEST_F(Battle, TheCameraRidesOnUntilItShowsBothArmiesWhileTheyWait) {
    Begin(100);
    StepBattle(30);
    const float start = war.CameraPosition().x;
    StepBattle(60);
    EXPECT_LT(war.CameraPosition().x, start - 100) << "it has not settled yet";
    StepBattle(130);
    // After 220 steps, more than 7 seconds, nobody has set out, so the ride was the camera's own
    // and did not follow anyone.
    ASSERT_TRUE(war.DoBothWait());
    for (Side side : BothSides) {
        // Within 350 units of the middle a man counts as seen, and more than five of each army
        // must be.
        const auto isSeen = [&](Vec3 man) { return std::abs(man.x - war.CameraPosition().x) < 350; };
        EXPECT_GT(std::ranges::count_if(war.GetSoldierPoints(side), isSeen), 5) << int(side);
    }
}

TEST_F(Battle, AChargeThatTakesTheCameraGivesThePlayersViewBackForAWhile) {
    Begin(50);
    war.SetCameraPosition({900, 0, 0});
    // Marks the view at 900 as the player's, to which the camera returns after the charge.
    war.KeepView();
    war.SetArmyAssault(Side::Left);
    EXPECT_EQ(war.CameraPosition().x, -600);
    StepBattle(90);
    EXPECT_NEAR(war.CameraPosition().x, 900, 20);
    // Ten seconds later the player's view has had its time, and the camera is with the fight
    // again.
    StepBattle(300);
    EXPECT_NEAR(war.CameraPosition().x, war.FocusX(Side::Right, 1), 100);
}

TEST_F(Battle, TheCameraStaysWhereThePlayerLooksWhileThereIsAnybody) {
    // At -600 stands the left army, at 0 nobody. For 6 seconds the camera stays in both places; 8
    // seconds later it has left just the empty one.
    for (const auto& [x, stays] : {std::pair{-600, true}, {0, false}}) {
        Begin(50);
        war.SetCameraPosition({float(x), 0, 0});
        StepBattle(180);
        EXPECT_EQ(war.CameraPosition().x, x);
        StepBattle(240);
        EXPECT_EQ(war.CameraPosition().x == x, stays) << x;
    }
}

// From so near that the middle between them shows neither.
TEST_F(Battle, ADuelShowsThePlayersGeneralUntilTheyMeet) {
    BeginBattle({.left = Enemy, .right = Own, .men = 0, .isInFront = {true, false}});
    SkipOpening();
    StepBattle(90);
    EXPECT_NEAR(war.CameraPosition().x, war.rightGeneral->Position().x, 150);
}

TEST_F(Battle, IsSeenFromNearerTheFewerMenThereAreAndTheGroundStillHidesTheFootOfTheDistance) {
    constexpr Vec3 GroundEnd{0, 0, 200}, Foot{0, -128, 0};
    float nearest = 0;
    for (const int men : {100, 60, 0}) {
        Begin(men);
        const Camera& field = *war.m_warScene->m_cameraFloor->Children().at(0)->Get<Camera>();
        const Camera& distance = *war.m_warScene->m_cameraBackgroud->Children().at(0)->Get<Camera>();
        for (const float z : {-180, -30, 180}) {
            war.SetCameraPosition({0, 0, z});
            // The canvas counts downwards. Above 0 the foot of the distance lies below the far
            // edge of the ground and is covered by it; below 150 not too much of it is lost.
            const float hidden = distance.WorldToCanvas(Foot).y - field.WorldToCanvas(GroundEnd).y;
            EXPECT_TRUE(hidden > 0 && hidden < 150) << men << " men, from " << z << ": " << hidden;
        }
        const float size = field.WorldToCanvas({100, 0, 0}).x - field.WorldToCanvas({}).x;
        // 100 units of ground must fill over a tenth more of the canvas than with the larger army
        // before. The first round compares with 0.
        EXPECT_GT(size, std::exchange(nearest, size) * 1.1f) << men;
    }
}

TEST_F(Battle, TheCameraComesBackFromAMagicThatHasLedItAway) {
    ConnectMagic();
    General(Own).SetCurMP(80);
    Begin(50);
    MagicControl::Instance().SetMagic("57", Side::Right); // a torch that flies to the enemy's general
    ASSERT_TRUE(StepUntil([&] { return war.Phase() == WarPhase::Running; }, 20));
    // The magic must really have led the camera more than 200 units off, or its return would show
    // nothing.
    ASSERT_GT(std::abs(war.CameraPosition().x - war.FocusX(Side::Right, 1)), 200);
    ASSERT_TRUE(StepUntil([&] { return std::abs(war.CameraPosition().x - war.FocusX(Side::Right, 1)) < 100; }, 4));
}

TEST_F(Battle, TheCameraGoesWithAnArmyThatMarchesOutFromUnderAMagic) {
    ConnectMagic();
    Begin(50);
    war.SetArmyAssault(Side::Left);
    StepBattle(60);
    MagicControl::Instance().SetMagic("70", Side::Right); // rolling stones
    StepBattle(210);
    // The magic is still going on, so it is during the magic, not after it, that the camera
    // follows the army.
    ASSERT_EQ(war.Phase(), WarPhase::Magic);
    EXPECT_NEAR(war.CameraPosition().x, war.GetArmyCentrePoint(Side::Left).x, 50);
}

TEST_F(Battle, WhatIsAdvisedFollowsTheMoment) {
    General(Own).UseForce = General(Enemy).UseForce = "戈";
    General(Own).Skill = {8}, General(Own).SkillLevel = {1}; // caltrops
    General(Own).Strength = General(Enemy).Strength = 80;
    Begin(50);
    // Without magic points there is nothing to cast, so waiting is the advice. With 80 of them and
    // a full sword it becomes casting.
    General(Own).SetCurMP(0);
    EXPECT_EQ(AdviseNow(war), Advice::Await);
    General(Own).SetCurMP(80);
    war.m_rightGeneralSword = 100;
    EXPECT_EQ(AdviseNow(war), Advice::Cast);
    EXPECT_FALSE(IsTimeToCharge(war));
    General(Own).SetCurMP(0);
    ASSERT_TRUE(StepUntil([&] { return war.HaveMet(); }, 40));
    General(Own).UseForce = "射"; // though most of their arrows miss
    EXPECT_FALSE(IsTimeToCharge(war));
    EXPECT_EQ(AdviseNow(war), Advice::None) << "nobody is awaited any more";
    General(Own).UseForce = "戈";
    EXPECT_EQ(AdviseNow(war), Advice::Charge);
    // Once the order is given, the advice to give it is gone.
    war.SetArmyAssault(Side::Right);
    EXPECT_EQ(AdviseNow(war), Advice::None);
}

TEST_F(Battle, TheCameraComesBackToADuelOnceThePlayerHasLookedAround) {
    Begin(0);
    // 900 health each makes the duel last longer than the 8 seconds for which the camera is
    // watched.
    for (Side side : BothSides) war.GeneralOf(side).SetRun(), General(war.GeneralName(side)).SetCurHP(900);
    ASSERT_TRUE(StepUntil([&] { return war.DuelX().has_value(); }, 20));
    war.SetCameraPosition({-900, 0, 0});
    StepBattle(60);
    EXPECT_EQ(war.CameraPosition().x, -900);
    StepBattle(180);
    EXPECT_NEAR(war.CameraPosition().x, *war.DuelX(), 100);
}

TEST_F(Battle, WhoLeavesOverAFallenEnemyHasWon) {
    Begin(0);
    // Already beyond his own line at 1000 and on his way out. The enemy falls before he is gone,
    // and that decides.
    war.rightGeneral->SetPosition({1080, 0, 0});
    war.rightGeneral->SetEscape();
    Kill(Side::Left);
    ASSERT_TRUE(FightToTheEnd(10));
    EXPECT_EQ(war.WarResult, WarControl::Win);
    EXPECT_FALSE(war.IsEscape);
    EXPECT_TRUE(General(Own).IsActive);
}

TEST_F(Battle, EndsWithTheVictorAmongHisMen) {
    constexpr int FreeForTheSeal = 100; // units from the middle of the view
    // A line that waits for the player is not answered, so the battle stands still at its last one
    // and can be looked at.
    ports.say = [](const std::string&, const std::string&, const Callback& then, bool isAutoHide) {
        if (isAutoHide) TimerManager::Instance().WaitForSeconds(0, then); // the last line stays
    };
    for (const bool isFlight : {false, true})
        for (const Side victor : BothSides) {
            SCOPED_TRACE(fmt::format("victor {}, flight {}", int(victor), isFlight));
            Begin(40);
            isFlight ? war.SetArmyEscape(Other(victor)) : Kill(Other(victor));
            ASSERT_TRUE(StepUntil([&] { return war.Phase() == WarPhase::End; }));
            // A copy of the dice at the moment of the ending, for the comparison below.
            const Random dice = Random::Rules();
            EXPECT_EQ(war.Victor(), Side::None);
            StepBattle(120);
            EXPECT_EQ(war.Victor(), victor);
            // Rolls copies, so that neither original moves on. The same number from both shows
            // that the men gathered without using the dice that decide battles.
            EXPECT_EQ(Random(dice).Range(0, INT_MAX), Random(Random::Rules()).Range(0, INT_MAX));
            EXPECT_GT(war.SoldiersOf(victor).size(), 20u);
            for (Ref<SoldierControl> man : war.SoldiersOf(victor)) {
                EXPECT_LT(man->DistanceTo(war.GeneralOf(victor)), 250);
                // Seen in the victor's direction, his men stand at most 100 units behind the
                // middle of the view. That keeps the other part free.
                EXPECT_LT((war.CameraPosition().x - man->Position().x) * Forward(victor), FreeForTheSeal);
            }
        }
}

TEST_F(Battle, TheOpeningTellsWhoSurrenders) {
    // IsSurrender belongs to the side whose strategist talks the other into it: set on the left,
    // the right speaks 232 and loses. If both are set, the left comes first.
    const struct {
        bool left, right;
        Names lines;
        int result;
    } cases[] = {{false, false, {Own + "234"}, WarControl::NoResult},
                 {true, false, {Enemy + "231", Own + "232"}, WarControl::Lose},
                 {false, true, {Enemy + "232", Own + "233"}, WarControl::Win},
                 {true, true, {Enemy + "231", Own + "232"}, WarControl::Lose}};
    // Each text is its own number, so a line reads as the speaker followed by the text's number.
    for (int id = 231; id <= 234; ++id) LuaDataManager::LanguageUIText.Put({id, std::to_string(id)});
    for (const auto& one : cases) {
        Names lines;
        ports.say = [&](const std::string& general, const std::string& text, Callback then, bool) {
            lines.push_back(general + text);
            TimerManager::Instance().WaitForSeconds(1, then);
        };
        ports.beginSkills = [&] { war.Wise.left.IsSurrender = one.left, war.Wise.right.IsSurrender = one.right; };
        Begin(5);
        EXPECT_EQ(lines, one.lines);
        EXPECT_EQ(war.WarResult, one.result);
        // A battle without surrender goes on in WarState; a surrender leads out without a fight.
        EXPECT_EQ(CurrentScreen(), one.result ? "BattleSelectState" : "WarState");
    }
}

TEST_F(Battle, StrategistsShapeTheArmies) {
    ports.beginSkills = [&] {
        war.Wise.left = {.IsBaoWeiDiJun = true, .IsReborn = true};
        war.Wise.right = {.IsBaoHuZhuJiang = true, .IsBiJinDiJun = true, .HeZhuDiJun = 2, .AddSoldierStrong = 3};
    };
    Game().IsSoldier = true;
    Begin(9);
    for (Vec3 point : war.GetSoldierPoints(Side::Left)) EXPECT_NEAR(point.x, 600, 301);
    // Moved 480 forward from 312, to -168, since the right side faces smaller x.
    EXPECT_EQ(war.rightSoliders.front()->Position().x, 312 - 480);
    EXPECT_EQ(war.rightSoliders.front()->life, 4);
    EXPECT_EQ(std::ranges::count(war.leftSoliders, true, [](auto soldier) { return soldier->isEscape; }), 1);

    Kill(Side::Left);
    // IsReborn gives him his full health back once. The second blow is final.
    EXPECT_EQ(General(Enemy).CurHP(), General(Enemy).BaseHP);
    Kill(Side::Left);
    EXPECT_EQ(war.Phase(), WarPhase::Dead);
}

TEST_F(Battle, ASpellHitsEverybodyInItsRegionAndAGeneralOnce) {
    Game().IsSeckill = false;
    // Equal wits, so that the damage of 9 arrives as 9.
    General(Own).Intellect = General(Enemy).Intellect;
    Begin(4);
    const int health = General(Enemy).CurHP();
    EXPECT_FALSE(war.OnMagicHitChecking(Side::Right, 9, Rect{-1100, 200, 2200, -400}));
    for (Ref<SoldierControl> soldier : war.leftSoliders) soldier->SetPosition({-600, 0, 0});
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(war.OnMagicHitChecking(Side::Right, 9, {-600, 0, 0}, 0, true));
    // Two hits of 9 take 9 from him in all, while the men at the same place are gone.
    EXPECT_EQ(General(Enemy).CurHP(), health - 9);
    EXPECT_EQ(General(Enemy).Men(), 0);
    EXPECT_EQ(General(Own).Men(), 4);

    Game().SetDifficulty(2);
    for (int i = 0; i < 10; ++i) Post({0, 0, 100}).life = 1;
    war.m_maxSoldier = 10;
    war.OnMagicHitChecking(Side::Right, 0, {0, 0, 100}, 20);
    // Of ten men within reach, each with one life left, four survive: at this difficulty a magic
    // does not empty a crowd.
    EXPECT_EQ(war.leftSoliders.size(), 4u);
}

TEST_F(Battle, AnArrowPassesNobodyByAtAnySpeed) {
    Game().IsSpeedUp = true;
    ports.beginSkills = [&] { war.Wise.right.AddSoldierStrength = 10; }; // nothing is avoided
    Begin(0);
    // The arrows come from the right, so the second man stands 40 units behind the first.
    SoldierControl &first = Post({0, 0, 100}), &hidden = Post({-40, 0, 100});
    StepBattle();
    // Each arrow starts one unit further off and so ends its steps at other places. If a long step
    // could leap over a man, some of the 25 would.
    for (int i = 0; i < 25; ++i)
        war.m_warScene->Arrows->SetRangedWeapon(Side::Right, Side::Left, LuaDataManager::Force.At("弩"),
                                                {200.0f + i, 0, 100});
    StepBattle(30);
    // One life for each arrow, none for the man behind.
    EXPECT_EQ(first.life, 1000 - 25);
    EXPECT_EQ(hidden.life, 1000);
}

TEST_F(Battle, ArrowsClimbBetweenTwoStepsAsTheyFlyOn) {
    Begin(0);
    RangedWeaponCreator& arrows = *war.m_warScene->Arrows;
    arrows.SetRangedWeapon(Side::Right, Side::Left, LuaDataManager::Force.At("弩"), {200, 0, 100});
    StepBattle();
    OpenWindow(Window::Drawing::Software, 1280, 720);
    // Draws the arrow alone, `blend` of the way from the last step to this one, and finds its
    // highest painted row.
    const auto top = [&](float blend) {
        const auto draw = [&](Canvas& canvas) {
            canvas.Transform(Affine::Move({960, 540}));
            arrows.Owner().Children().back()->Get<RangedWeapon>()->Shown->Draw(canvas, blend);
        };
        return Inked(DrawFrame(draw)).y;
    };
    EXPECT_GT(top(0) - top(1), 5);
    // Halfway in time is halfway up, so the flight looks smooth at any frame rate.
    EXPECT_NEAR(top(0.5f), (top(0) + top(1)) / 2, 1);
    Window::Close();
}

TEST_F(Battle, TheComputerCastsTheLastMagicThatHeCanPay) {
    // 901 costs 10, 902 more than he has, 903 nothing; so 903 is the last that he can pay.
    for (const auto& [id, cost, script] :
         {std::tuple("901", "10", "Dagger"), {"902", "99999", ""}, {"903", "0", "Balm"}})
        LuaDataManager::Magic.Put({.Sequence = id, .MP = cost, .ATTACK = "30", .SCRIPT = script});
    LuaDataManager::MagicEffects.Put({.SCRIPT = "Balm", .Class = "Magic101"});
    LuaDataManager::MagicEffects.Put({.SCRIPT = "Dagger", .Class = "Magic605"}); // nobody is near
    for (const std::string& name : {Enemy, Own})
        General(name).Skill = {901, 902, 903}, General(name).SkillLevel = {0, 0, 0};
    Names cast;
    ports.effectOf = &MagicControl::EffectOf;
    // Notes the magic instead of casting it. The sword has to be emptied here, or he would cast
    // again at the next step.
    ports.castMagic = [&](const std::string& id, Side side) {
        cast.push_back(id + war.GeneralName(side));
        war.ResetSword(side);
    };
    Begin(0);
    // The balm is worth 30. With 30 health missing he prefers 901, with 31 he takes 903.
    for (int missing : {30, 31}) {
        General(Enemy).SetCurHP(General(Enemy).BaseHP - missing);
        war.m_leftGeneralSword = war.m_rightGeneralSword = 100;
        StepBattle(5);
    }
    // Sealed, he casts nothing, although his sword is full again. The player's general, ready all
    // along, does not cast by himself.
    war.Wise.left.IsSealMagic = true;
    war.m_leftGeneralSword = 100;
    StepBattle(5);
    EXPECT_THAT(cast, ElementsAre("901" + Enemy, "903" + Enemy));
}

TEST_F(Battle, ABeatenComputerGivesUpAndLowMoraleEmptiesTheRanks) {
    General(Enemy).SetCurHP(15);
    General(Own).SetMorale(0);
    Begin(9);
    // The enemy's general is nearly dead and leaves the field, so the player wins by a flight. His
    // own men run as well, for want of morale.
    ASSERT_TRUE(FightToTheEnd(30));
    EXPECT_EQ(war.WarResult, WarControl::Win);
    EXPECT_TRUE(war.IsEscape);
    EXPECT_LT(General(Own).Men(), 9);
}

TEST_F(Battle, WhatAModLacksHasAStandIn) {
    Game().IsAutoFight = true;
    GeneralInfo& odd = General(Own);
    odd.Type = 77;
    odd.Weapon = odd.Horse = "";
    odd.UseForce = odd.UseBattleArray = "无";
    odd.Skill = {12345}, odd.SkillLevel = {0};
    // Changes the era's own tables, so the figures sought for these two are not there.
    LuaDataManager::GeneralType.At(General(Enemy).Type).Spine = "Figures/nothing/there";
    LuaDataManager::Force.At(General(Enemy).UseForce).Spine = "Some/Other/Form/Of/Path";
    LuaDataManager::ThingsThrownWeapon = {};
    BeginBattle({.left = Enemy, .right = Own, .men = 20, .aide = "无名"});
    // The unknown aide is told in the log and the battle goes on. Taking the error here keeps it
    // from failing the test at its end.
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("无名")));
    EXPECT_TRUE(FightToTheEnd());
}

TEST_F(Battle, IsHandedOverWithEachSidesArmyOrCity) {
    // In an attack the city stands on the left and the player's army on the right; in a defence it
    // is the other way round.
    war.BeginAttack("邯郸", LoneArmy(Own), 0);
    EXPECT_EQ(war.GetMajorName(Side::Left), City("邯郸").Major);
    EXPECT_EQ(war.GetCityDefense(Side::Left), City("邯郸").Defense);
    EXPECT_EQ(war.GetCityDefense(Side::Right), 0);
    EXPECT_EQ(war.GetSoldierNum(Side::Right), General(Own).Men());
    General(Own).IsActive = false;
    // A general who is out of action brings no men, even though his own number is unchanged.
    EXPECT_EQ(war.GetSoldierNum(Side::Right), 0);

    war.BeginDefence(LoneArmy(Enemy), "咸阳", 0);
    EXPECT_THAT(*war.GetGenerals(Side::Left), ElementsAre(Enemy));
    EXPECT_EQ(war.GetCityDefense(Side::Left), 0);
    EXPECT_EQ(war.GetCityDefense(Side::Right), City("咸阳").Defense);
    EXPECT_THAT(TakeErrors(), IsEmpty());

    // Without an army, or for a side that does not exist, the answers are empty or 0, and the log
    // tells of it.
    war.LeftArmy = nullptr;
    EXPECT_EQ(war.GetWiseName(Side::Left), "");
    EXPECT_EQ(war.GetCityDefense(Side(7)), 0);
    EXPECT_THAT(TakeErrors(), ElementsAre("LeftArmy is null", "Function GetGenerals, side:7"));
}

TEST_F(Battle, IsFoughtBeforeWhatItIsFoughtFor) {
    // The flags carry the number of the king who defends, here the same for all three places.
    const int defenders = King(City("函谷关").King()).FlagNum;
    for (const auto& [city, site] : {std::pair("函谷关", "Pass"), {"咸阳", "City"}, {"狄道", "Town"}}) {
        war.BeginAttack(city, LoneArmy(Own), 0);
        const Surroundings around = Surroundings::Of(war);
        EXPECT_EQ(around.site, site);
        EXPECT_EQ(around.name, city);
        ASSERT_FALSE(around.flags.empty());
        for (const Surroundings::Flag& flag : around.flags) EXPECT_EQ(flag.number, defenders);
    }
    war.BeginEncounter(LoneArmy(Enemy), LoneArmy(Own), 0);
    EXPECT_EQ(Surroundings::Of(war).site, "Camp");
}

TEST_F(Battle, WallsSufferWhileTheirDefendersFall) {
    using enum Surroundings::Walls;
    war.BeginDefence(LoneArmy(Enemy), "咸阳", 0);
    CityInfo& city = City("咸阳");
    // Six defenders make the thresholds easy to count: with two of them out of action the walls
    // burn, with four they are breached.
    city.Generals.resize(6);
    std::vector<Surroundings::Walls> seen;
    for (const std::string& name : city.Generals) {
        General(name).IsActive = false;
        seen.push_back(Surroundings::Of(war).walls);
    }
    EXPECT_THAT(seen, ElementsAre(Whole, Burning, Burning, Breached, Breached, Breached));
}

TEST_F(Battle, IsFoughtBeforeAModsOwnHillsWithoutOurTents) {
    // Begins a new battle each time, because the scenery is chosen when the scene is built.
    const auto foreground = [&] {
        Begin(1);
        return war.m_warScene->m_foreground;
    };
    EXPECT_FALSE(foreground()->Children().empty()) << "flags over the camps";

    const auto mod = std::make_shared<Pack>();
    const std::string hills = "Shape/WarScene/Grass/Foreground";
    mod->Put(hills, ModPicture::Encode(Bitmap(1, 1).EncodePng(), {1, 1}, {}));
    Resources::SetOverlay(mod);
    // The MOD's picture lies over the built-in one of the same name. With it come no flags or
    // tents of ours.
    EXPECT_EQ(foreground()->Get<SpriteRenderer>()->Sprite, Picture::Get(hills));
    EXPECT_TRUE(foreground()->Children().empty());
}

TEST_F(Battle, HalvedMenComeBackDoubledButNotFromADuel) {
    Game().IsSoldierHalf = true;
    Begin(27); // 22 and 5
    // 22 and 5 are halved separately: 11 and 2 make 13. Doubled again they are 26, so one man is
    // lost to rounding.
    EXPECT_EQ(war.rightSoliders.size(), 13u);
    // Switched off in the middle of the battle. The men must still be doubled, as this battle
    // began with half of them.
    Game().IsSoldierHalf = false;
    GameStatesManager::Instance().ChangeState("WorldMapState");
    EXPECT_EQ(General(Own).Men(), 26);

    Game().IsSoldierHalf = true;
    Names counted;
    // Whoever hears of the end must already find the doubled number.
    ports.battleOver = [&] { counted.push_back(std::to_string(General(Own).Men())); };
    Begin(27);
    Kill(Side::Left);
    ASSERT_TRUE(FightToTheEnd());
    EXPECT_THAT(counted, ElementsAre("26"));

    General(Own).SetSoldierCur(6);
    // First a duel fought to its end, then one that is left for the map. Neither may change the
    // number of men or leave the duel switched on.
    for (bool isBrokenOff : {false, true}) {
        war.SetEventSolo(Own, Enemy);
        EXPECT_EQ(war.m_generalNameRight, Own);
        EXPECT_THAT(war.rightSoliders, IsEmpty());
        if (isBrokenOff) GameStatesManager::Instance().ChangeState("WorldMapState");
        ASSERT_TRUE(FightToTheEnd());
        EXPECT_EQ(General(Own).Men(), 10);
        EXPECT_FALSE(war.IsSolo());
    }
}

TEST_F(Battle, IsRefusedBeforeAnEraIsLoaded) {
    GameStatesManager& screens = GameStatesManager::Instance();
    // The fixture adds no WarState. Here the real one is needed, whose entry refuses.
    screens.AddState(std::make_shared<WarState>());
    screens.ChangeState("WorldMapState");
    DataManager::Instance().Generals.Clear();
    screens.ChangeState("WarState");
    EXPECT_EQ(CurrentScreen(), "WorldMapState");
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("load an era first")));
}

TEST_F(Battle, ADuelLeadsBackToWhereItCameFrom) {
    Begin(0);
    Names heard;
    ports.courtshipDuelOver = [&](bool hasWon) { heard.push_back(hasWon ? "wed" : "refused"); };
    WorldScreens::Instance().inform = [&](const std::string&, const std::string& notice, const std::string&) {
        heard.push_back(notice);
    };
    StoryEvents::Instance().carryOut = [&](EventPtr event) { heard.push_back(event->Name); };
    auto& events = HistoricalEventsManager::Instance();
    // A won event duel is to carry out this event, by which the last case below recognises it.
    events.m_soloData.Success = HistoricalEventsDefine::NameData{HistoricalEventsDefine::DataNameType::Particular,
                                                                 events.m_listEvent.back()->Name};
    Game().m_selectSoloGeneral = Own;
    const int strength = General(Own).Strength;

    const struct {
        Interlude::Kind kind;
        Side loser;
        std::string screen, word;
    } cases[] = {{Interlude::CourtshipDuel, Side::Right, "InternalAffairsState", "refused"},
                 {Interlude::GodDuel, Side::Left, "InternalAffairsState", Own + " 武力加1。"},
                 {Interlude::GodDuel, Side::Right, "InternalAffairsState", "士气大降"},
                 {Interlude::EventDuel, Side::Left, "WorldMapState", events.m_soloData.Success.Value}};
    for (const auto& [kind, loser, screen, word] : cases) {
        // The screen from which the duel starts is the one to which it must lead back.
        GameStatesManager::Instance().ChangeState(screen);
        war.BeginDuel(kind, Enemy, Own);
        SkipOpening();
        Kill(loser);
        ASSERT_TRUE(FightToTheEnd());
        EXPECT_EQ(CurrentScreen(), screen);
        // Exactly one message for each duel. The exchange empties the list for the next case.
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre(testing::HasSubstr(word)));
        EXPECT_EQ(Game().Interlude.kind, Interlude::None);
    }
    // Of the two duels with a god one was won, so strength has grown by just 1; the lost one cost
    // morale.
    EXPECT_EQ(General(Own).Strength, strength + 1);
    EXPECT_LT(General(Own).Morale(), 30);
}

TEST_F(Battle, AWarsOutcomeIsHandedOnOnce) {
    std::string told;
    ports.warOver = [&](const WarHandover& over) {
        told += fmt::format("attacker {}, result {}", int(over.Attacker()), over.WarResult);
    };
    ports.tournamentMatchOver = [&](int result) { told += std::to_string(result); };
    const struct {
        int type, result;
        std::string told;
        bool isTournament;
    } cases[] = {{WarControl::ArmyEncounters, 1, "attacker 2, result 1"},
                 {WarControl::AttackCity, 2, "attacker 2, result 2"},
                 {WarControl::CityBeAttacked, 1, "attacker 1, result 1"},
                 {WarControl::ArmyEncounters, 2, "2", true}};
    for (const auto& one : cases) {
        war.BeginEncounter(LoneArmy(Enemy), LoneArmy(Own), 0);
        war.LeftCity = war.RightCity = General(Own).City();
        war.WarType = one.type, war.WarResult = one.result;
        Game().SetIsTournament(one.isTournament);
        // Called twice on purpose: the second call must hand on nothing more.
        war.WarOverResult();
        war.WarOverResult();
        RunSeconds(1.2f);
        // The attacker is 1 for the left and 2 for the right: the left when the player's city is
        // attacked, else the right. A tournament hears just the result.
        EXPECT_EQ(std::exchange(told, ""), one.told);
        EXPECT_EQ(CurrentScreen(), one.isTournament ? "TournamentState" : "WorldMapState");
    }
}

TEST_F(Battle, AGlideThatIsOvertakenStillCallsBack) {
    Begin(0);
    war.SetCameraPosition({1500, 40, -300});
    // The place is held within the field: 1500 becomes 1000, 40 becomes 0 and -300 becomes -180.
    EXPECT_EQ(war.CameraPosition(), (Vec3{1000, 0, -180}));
    int calls = 0;
    war.SetCameraMoveIn({-500, 0, 0}, 1, [&] { ++calls; });
    // Overtakes the glide before it. Both callbacks must come, or whoever waits for the first
    // would wait for good.
    war.SetCameraMoveTo({-300, 0, 0}, [&] { ++calls; });
    StepBattle(9);
    EXPECT_FALSE(war.m_isCameraMoving);
    StepBattle(30);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(war.CameraPosition().x, -300);

    war.SetIsPause(true);
    const Untrusted script; // which shows something meanwhile
    // Started during a pause, and still it has to arrive and call back.
    war.SetCameraMoveToLua({0, 0, 0}, [&] { ++calls; });
    StepBattle(15);
    EXPECT_EQ(calls, 3);
}

TEST_F(Battle, TheMenStayInTheMiddleOfTheViewWhenAMagicsCameraLeaps) {
    Begin(5);
    war.SetPhase(WarPhase::Magic);
    const auto seenAtY = [this] {
        return Camera::Main()->Project().ToCanvas(WorldPosition(war.rightGeneral->Owner())).y;
    };
    StepBattle(20);
    const float y = seenAtY();
    // Each leap must leave the general at the same height on the canvas, at once and also ten
    // steps later.
    for (const float z : {-150, 150, -60}) {
        war.SetCameraPosition({0, 0, z});
        EXPECT_NEAR(seenAtY(), y, 1) << z;
        StepBattle(10);
        EXPECT_NEAR(seenAtY(), y, 1) << z;
    }
}

TEST_F(Battle, TheRingThatShowsWhereAMagicFallsGlidesWithTheMen) {
    Begin(5);
    // The first mark appears at its place and does not glide there from elsewhere.
    war.m_warScene->MarkAim(Vec3{100, 0, 0});
    const Object& ring = *Ref(war.m_warScene->m_manRoot->Child("Aim"));
    EXPECT_EQ(ring.DrawnPosition(0.5f).x, 100);
    StepBattle();
    war.m_warScene->MarkAim(Vec3{104, 0, 0});
    // Half a step after the move from 100 to 104 it is drawn at 102.
    EXPECT_EQ(ring.DrawnPosition(0.5f).x, 102);
}

TEST_F(Battle, TheMenAnswerTheirGeneralsOwnCryEveryTime) {
    LuaDataManager::GeneralSpeech.Put({Own, "YELL03"});
    SoundController::Instance().isEffectMute = false;
    const auto isHeard = [](const std::string& sound) {
        // Sounds may still be loading in the background; asking earlier would miss them.
        Workers::WaitForAll();
        const Object* object = Scene::Find("Sounds/" + sound);
        return object && object->Get<EffectController>()->isPlaying();
    };
    General(Own).UseForce = "戈";
    Begin(5);
    // The enemy's army counts as sent already, so the cries that are heard come from this side.
    war.leftGeneral->armyAssaultFlag = true;
    for (int charge = 0; charge < 2; ++charge) {
        war.SetArmyAssault(Side::Right);
        ASSERT_TRUE(StepUntil([&] { return isHeard("YELL03"); }, 1));
        ASSERT_TRUE(StepUntil([&] { return isHeard("RUSH01"); }, 2));
        // The men answer when their general has finished, not over his voice.
        EXPECT_FALSE(isHeard("YELL03"));
        // Four seconds let the sounds die away, so that the second charge has to start them anew.
        StepBattle(120);
    }
}

} // namespace
