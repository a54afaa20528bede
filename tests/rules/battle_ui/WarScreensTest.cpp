/*
 * Runs the battle's screens on a software-drawn canvas, presses their buttons and keys as a player
 * would, and checks what can then be seen and tapped. The fixture begins an era, connects the
 * ports and opens the window before a test starts. Where a test needs a battle it prepares the
 * generals first and then calls Fight, which puts 司马错 on the left and 白起 on the right. From there
 * it changes the shared WarControl, lets frames or seconds pass, and finds the views by their
 * paths.
 */
#include "app/Ports.h"
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle_ui/display/AssaultCGUIControl.h"
#include "battle_ui/select/BattleSelectPanel_New.h"
#include "campaign/WorldMapControl.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/War.h"
#include "config/Pictures.h"
#include "core/GameStatesManager.h"
#include "core/Random.h"
#include "engine/draw/Canvas.h"
#include "engine/input/Input.h"
#include "engine/view/Box.h"
#include "engine/view/Image.h"
#include "engine/view/Views.h"
#include "magic/MagicControl.h"
#include "tests/play/Battlefield.h"
#include "tests/rules/Allocations.h"
#include "tests/rules/engine/Frames.h"
#include "tests/rules/ui/Player.h"
#include "tests/rules/world/Realm.h"
#include "ui/toolkit/DialoguePanel.h"

namespace {

class WarScreens : public Player {
protected:
    WarControl& war = WarControl::Instance();

    void SetUp() override {
        BeginRealEra(1);
        ConnectPorts();
        OpenWindow(Window::Drawing::Software, 1920, 1080);
    }
    void TearDown() override { Window::Close(); }

    static void Fight() {
        BeginBattle({.left = "司马错", .right = "白起", .men = 100});
        SkipOpening();
        StepBattle(10);
    }
    // The view must exist: Views::Find gives null for a path that is not there, as isAsked relies
    // on further down, and the result is dereferenced here.
    static bool CanTap(const std::string& path) {
        return Views::Look(*Views::Find(path)).reach == Views::Reach::Tappable;
    }
    static Rect BoxOf(const std::string& path) { return Views::Find(path)->Get<Box>()->OnCanvas(); }
};

} // namespace

// A round takes 白起 from 200 HP down to 181, twenty frames that are stepped, drawn and presented
// with a new number in each. What is allocated once, on opening, falls into the three rounds
// before the count; the fourth is counted.
TEST_F(WarScreens, TheDisplayAllocatesNothingWhileItsFiguresChange) {
    General("白起").UseWiseSkill = 69;
    Fight();
    war.m_rightGeneralSword = 100;
    const auto frames = [] {
        for (int hp = 200; hp > 180; --hp) {
            General("白起").SetCurHP(hp);
            RunFrames(1);
            Views::Draw(Window::Begin(), 0.5f);
            Window::Present();
        }
    };
    for (int i = 0; i < 3; ++i) frames(); // until the menus stand open
    EXPECT_EQ(CountAllocations(frames), 0);
}

TEST_F(WarScreens, TheDisplayDoesWithoutTheRowsThatAModLacks) {
    GeneralInfo& general = General("白起");
    general.UseWiseSkill = 1;
    // Skill 1 keeps a button, which cannot be tapped at 0 of 0 MP, while 999 has no row and its
    // button is hidden altogether.
    general.Skill = {1, 999};
    general.SkillLevel = {1, 1};
    general.BaseMP = 0;
    general.SetCurMP(0);
    LuaDataManager::WiseDescription.Clear();
    Fight();
    war.m_rightGeneralSword = 100;
    PlaySeconds(0.4f);
    EXPECT_TRUE(Sees("0/0") && Sees("汤液"));
    EXPECT_FALSE(CanTap("BattleFightPanel/Skill1"));
    EXPECT_FALSE(Views::Find("BattleFightPanel/Skill2")->Active());
}

TEST_F(WarScreens, TheBannerDropsForTwoSecondsAfterTheLatestAttack) {
    BattlePorts::Instance().showBanner("between battles");
    Fight();
    const auto bottom = [] {
        const Rect box = BoxOf("BattleFightPanel/m_magicExtendRoot");
        return box.y + box.height;
    };
    // The second attack has to start the time anew. It is checked 4.6 seconds after the first,
    // when a banner still timed by the first would be gone, since 3.3 seconds after the latest one
    // its lower edge has left the canvas at the top.
    for (const char* attack : {"first", "second"}) {
        BattlePorts::Instance().showBanner(attack);
        PlaySeconds(2.3f);
        EXPECT_TRUE(Sees(attack));
        EXPECT_GT(bottom(), 200);
    }
    PlaySeconds(1);
    EXPECT_LT(bottom(), 0);
}

TEST_F(WarScreens, APressMeantForTheMapDoesNotAnswerAWarsPage) {
    World::Current().CurrentKing = "秦昭襄王";
    General("白起").SetCity("");
    const ArmyPtr army = FoundArmy(
        {.King = "秦昭襄王", .CityFrom = "咸阳", .Major = "白起", .Position = City("咸阳").Pos, .Generals = {"白起"}});
    WorldMapControl::Instance().Announce(Between(army, City("洛邑")));
    const auto isAsked = [] { return Views::Find("SkipBattlePanel") != nullptr; };
    // Waits at most 60 frames for the button to open to presses. The taps and Enter keys that
    // follow come right after that moment and must be ignored; half a second later the same tap
    // counts.
    for (int frame = 0; frame < 60 && !CanTap("SkipBattlePanel/m_buttonSkip"); ++frame) Play();
    for (int frame = 0; frame < 3; ++frame) {
        Tap("SkipBattlePanel/m_buttonSkip");
        // The comma makes Play part of the loop, so the key is down for one frame and up in the
        // next.
        for (const bool down : {true, false}) Input::FeedKey({Key::Enter}, down), Play();
    }
    EXPECT_TRUE(isAsked());
    PlaySeconds(0.5f);
    Tap("SkipBattlePanel/m_buttonSkip");
    EXPECT_FALSE(isAsked());
}

// One line lasts more than 2 seconds, so a line for each side in turn would still hold the battle
// after 3.5.
TEST_F(WarScreens, AChargeOfBothSidesHoldsTheBattleForOneLine) {
    Fight();
    for (Side side : BothSides) war.SetArmyAssault(side);
    PlaySeconds(2);
    EXPECT_TRUE(war.IsPause());
    PlaySeconds(1.5f);
    EXPECT_FALSE(war.IsPause());
}

TEST_F(WarScreens, OnlyARetreatIsHeardDuringAMagic) {
    General("白起").Skill = {32, 24}, General("白起").SkillLevel = {1, 1};
    for (GeneralInfo* general : {&General("白起"), &General("司马错")}) general->BaseMP = 200, general->SetCurMP(200);
    Fight();
    war.m_rightGeneralSword = 100;
    PlaySeconds(0.4f);
    EXPECT_TRUE(Sees("兵员已满")); // the second would bring nobody
    MagicControl::Instance().SetMagic("32", Side::Left);
    PlaySeconds(0.1f);
    EXPECT_TRUE(Sees("施法中") && CanTap("BattleFightPanel/m_buttonRetreat"));
    for (const char* button : {"m_buttonSoldierAssult", "m_buttonGeneralAssult", "Skill1"})
        EXPECT_FALSE(CanTap(std::string("BattleFightPanel/") + button)) << button;
    // The order is given while the enemy's magic runs. Five seconds later the sword still stands
    // at 100, so the key was neither obeyed at once nor kept until the magic was over.
    Input::FeedKey({Key('q')}, true);
    PlaySeconds(5);
    EXPECT_EQ(war.m_rightGeneralSword, 100) << "it does not wait for its time";
}

TEST_F(WarScreens, AnOrderDoesNothingWhenItClosesTheLastWordsOfTheBattle) {
    General("白起").Skill = {32}, General("白起").SkillLevel = {1};
    Fight();
    // The same key press closes this dialogue, whose callback ends the battle, and is also an
    // order. When the order is looked at there is no right general any more.
    DialoguePanel::Show("白起", "收兵！", [this] { war.OnEndOver(); });
    Input::FeedKey({Key('q')}, true);
    Play();
    EXPECT_FALSE(war.rightGeneral);
}

// The phase goes back to Running while the question is open. That alone must not release the
// pause; closing the question does.
TEST_F(WarScreens, TheQuestionOfRetreatHoldsTheBattleWhenAMagicEndsBeneathIt) {
    Fight();
    war.SetPhase(WarPhase::Magic);
    Tap("撤退");
    war.SetPhase(WarPhase::Running);
    Play();
    EXPECT_TRUE(war.IsPause());
    Back();
    EXPECT_FALSE(war.IsPause());
}

TEST_F(WarScreens, ABattleGoesTheSameWayHoweverOftenRetreatIsThoughtOf) {
    // Updates the current game state once in each frame, so that Play carries the battle on to its
    // end.
    struct Screens : Component {
        void LateStep() override { GameStatesManager::Instance().Update(); }
    };
    // Copies, not references: the battle changes both generals, and each run has to start from the
    // same values and the same seed.
    const GeneralInfo before[] = {General("司马错"), General("白起")};
    const auto outcome = [&](float seconds) {
        for (const GeneralInfo& general : before) General(general.Name) = general;
        Random::SeedAll(1);
        Fight();
        const Ref<Object> screens = Object::Create("Screens").AddComponent<Screens>().Owner();
        war.SetArmyAssault(Side::Right);
        for (int step = 1; war.Phase() != WarPhase::End; ++step, Play()) {
            // The run with 0 seconds never asks and is the measure for the others. They ask at
            // every fortieth pass, unless the battle is paused or not being fought just then.
            if (seconds == 0 || step % 40 > 0 || war.IsPause() || !war.IsFighting()) continue;
            Tap("撤退");
            if (war.IsFighting()) { // else a general has fallen in that very step
                PlaySeconds(seconds);
                EXPECT_TRUE(war.IsPause());
            }
            Back();
        }
        // Left alive, it would update the states a second time in each frame of the next run.
        screens->Destroy();
        return BattleFacts();
    };
    const std::string unasked = outcome(0);
    EXPECT_EQ(outcome(0.1f), unasked);
    EXPECT_EQ(outcome(3), unasked);
}

TEST_F(WarScreens, ACutInStandsWhereItsRowSays) {
    const std::string face = LuaDataManager::AssaultCG.At("白起").Shape;
    const struct {
        XMLDataAssaultCG row;
        Side side;
        const char* shown;
    } cases[] = {
        {{"白起", 0, 0, 1, face}, Side::Left, "m_left"},  {{"白起", 0, 0, 1, face}, Side::Right, "m_right"},
        {{"白起", 0, 1, 0, face}, Side::Right, "m_left"}, {{"白起", 0, 0, 0, face}, Side::None, "m_middle"},
        {{"白起", 1, 3, 1, face}, Side::Left, "m_image"}, {{"白起", 0, 3, 1, face}, Side::Left, nullptr},
        {{"白起", 0, 1, 1, "lost"}, Side::Left, nullptr},
    };
    war.SetIsPause(true);
    // With 0 as its second number a row follows the speaker's side: left, right, or the middle for
    // no side. With 1 he stands on the left even when he belongs to the right. With 3 nothing
    // appears unless the row takes the full screen, and a shape without a picture shows nothing
    // either.
    for (const auto& [row, side, shown] : cases) {
        LuaDataManager::AssaultCG.Put(row);
        AssaultCGUIControl::Check("白起", side);
        DialoguePanel::ShowWhole("白起", "!");
        PlaySeconds(0.5f);
        ASSERT_EQ(bool(AssaultCGUIControl::Instance()), shown != nullptr);
        if (!shown) continue;
        const std::string path = std::string("AssaultCG/") + shown;
        EXPECT_TRUE(Views::Find(path)->Active()) << path;
        EXPECT_EQ(Views::Find(path)->Children().at(0)->Active(), row.Frame == 1) << path;
        const Rect box = BoxOf(path);
        if (row.FullScreen == 0) EXPECT_NEAR(box.height, 1.5f * 345, 1);
        // The left edge follows from the place on a canvas 1920 wide: 0 on the left and for the
        // full screen, 1920 less the width on the right, 960 less half the width in the middle.
        EXPECT_NEAR(box.x,
                    path.ends_with("right")    ? 1920 - box.width
                    : path.ends_with("middle") ? 960 - box.width / 2
                                               : 0,
                    1);
        DialoguePanel::DestroyView();
        PlaySeconds(0.5f);
        const Rect after = BoxOf(path);
        if (row.FullScreen == 0) EXPECT_LT(after.y + after.height, 320) << "he has spoken, and leaves the field free";
        TapAt({900, 500});
        EXPECT_FALSE(AssaultCGUIControl::Instance());
    }
}

// The years are negative, so 廉颇 is thirty years older in the second round and needs the other
// face.
TEST_F(WarScreens, AChargeShowsTheGeneralAsHeLooksThatYear) {
    for (const auto& [year, face] : {std::pair{-290, "Face/lian-po-young"}, {-260, "Face/lian-po"}}) {
        GamePublic::Instance().CurrentYear = year;
        AssaultCGUIControl::Check("廉颇", Side::Left);
        EXPECT_EQ(AssaultCGUIControl::Instance()->m_left->GetPicture(), Utility::GetSprite(face)) << year;
        AssaultCGUIControl::DestroyView();
        Play();
    }
}

TEST_F(WarScreens, TheChoiceOfGeneralsDoesWithoutAWarOrAStrategist) {
    BattleSelectPanel_New::Show();
    Play();
    EXPECT_FALSE(CanTap("BattleSelectPanel/m_buttonFight") || CanTap("BattleSelectPanel/m_buttonPosition"));
    EXPECT_TRUE(CanTap("BattleSelectPanel/m_buttonRetreat"));
    BattleSelectPanel_New::DestroyView();

    // Now there is a war, but the right army's strategist is an empty name; the panel must open
    // all the same and let the player fight.
    war.BeginEncounter(LoneArmy("赵武灵王"), LoneArmy("白起"), 0);
    war.RightArmy->Wise = "";
    General("赵武灵王").IsActive = General("白起").IsActive = true;
    BattleSelectPanel_New::Show();
    Play();
    EXPECT_TRUE(Sees("秦昭襄王") && CanTap("BattleSelectPanel/m_buttonFight"));
}
