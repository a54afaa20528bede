/*
 * Checks the rules that run once a battle is over and the sentences shown to the player around
 * one: who is caught, what was lost, who learns, who fights next and what a forecast promises.
 * Most tests build a fresh world with Siege or FoundMap, change a few generals and then call one
 * rule. General() and Game() reach shared global state, so a rule given a const war can still
 * answer differently from one line to the next, and the order of statements matters. Tables whose
 * rows would disturb each other rebuild the world per row, while a few tests keep one war so that
 * its battles add up.
 */
#include "campaign/rules/BattleResults.h"

#include "battle/BattlePorts.h"
#include "battle_ui/rules/Outlook.h"
#include "battle_ui/rules/Verdicts.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/War.h"
#include "campaign/rules/WarReport.h"
#include "tests/rules/world/Realm.h"
#include "world/chronicle/Accounts.h"

using testing::AllOf;
using testing::Contains;
using testing::Ge;
using testing::HasSubstr;
using testing::Le;

namespace {

// Qin's army, Wang and Li, stands before Handan, which Zhao and Lian hold. Wang has just fought Lian.
WarHandover Siege(int result) {
    FoundMap();
    // Each text is its own number in angle brackets, so an expected line such as "<217>" shows
    // which entry the rule picked.
    for (int id : {215, 216, 217, 218, 241, 242})
        LuaDataManager::LanguageUIText.Put({.ID = id, .CN = "<" + std::to_string(id) + ">"});
    for (const char* speed : {"3", "7"})
        LuaDataManager::Item.Put({.Name = std::string("horse") + speed, .Speed = speed});
    // This has to come before the loser is switched off below. The other way round he would be
    // active again and still count as fit to fight.
    for (const auto& [name, general] : Game().DataManager.Generals) general->IsActive = true;
    WarHandover war;
    war.BeginAttack("Handan", Game().DataManager.FindArmyOf("Wang"), 0);
    war.m_generalNameLeft = "Lian";
    war.m_generalNameRight = "Wang";
    war.WarResult = result;
    // Every result except Win puts Wang out of action, so a war begun with NoResult starts with
    // him inactive too.
    General(result == WarHandover::Win ? "Lian" : "Wang").IsActive = false;
    return war;
}

BattleReport ReportOf(WarHandover& war) {
    // Ending the battle changes both the war and the generals, so calling this twice on one war
    // means two battles. The report is returned as a copy, and a later battle cannot alter it.
    EndBattle(war);
    return *war.LastBattle;
}

// Large counts take chance out of the tests: with 9 earlier escapes the loser is expected to be
// caught, with -9 to get away.
constexpr int NeverEscapesAgain = 9; // earlier escapes

} // namespace

TEST(BattleResults, TheChanceOfEscape) {
    // The expected numbers fit a base of 50 plus 5 for each point of the horse's speed, counted up
    // to 5: horse3 gives 50 + 15 = 65, and horse7 gives 50 + 25 = 75 rather than 85. An unknown
    // horse adds nothing. Only the loser's own strategist helps him, and a strategist who
    // surrenders outweighs that help, except for a guard.
    const struct {
        const char* what;
        void (*arrange)(WarHandover&);
        int chance;
    } cases[] = {
        {"fallen, on foot", [](WarHandover&) {}, 50},
        {"a horse that no table knows", [](WarHandover&) { General("Lian").Horse = "nag"; }, 50},
        {"ridden off for the second time",
         [](WarHandover& war) { General("Lian").Horse = "horse3", General("Lian").Escape = 1, war.IsEscape = true; },
         65},
        {"no horse counts above 5", [](WarHandover&) { General("Lian").Horse = "horse7"; }, 75},
        {"a king with a city", [](WarHandover& war) { war.m_generalNameLeft = "Zhao"; }, 80},
        {"a king without",
         [](WarHandover& war) {
             // The horse accounts for 15 of the 20 points above the base, which leaves 5 for being
             // king, against 30 in the row where he still has a city.
             war.m_generalNameLeft = "Zhao", General("Zhao").Horse = "horse3", March({"Zhao", "Lian"});
         },
         70},
        {"his strategist knows a way", [](WarHandover& war) { war.Wise.left.IsEasyEscape = true; }, 100},
        {"the winner's does", [](WarHandover& war) { war.Wise.right.IsEasyEscape = true; }, 50},
        {"he has surrendered", [](WarHandover& war) { war.Wise.left.IsEasyEscape = war.Wise.right.IsSurrender = true; },
         0},
        {"a guard", [](WarHandover& war) { General("Lian").Name = "禁卫军1", war.Wise.right.IsSurrender = true; }, 100},
    };
    for (const auto& [what, arrange, chance] : cases) {
        WarHandover war = Siege(WarHandover::Win);
        arrange(war);
        EXPECT_EQ(EscapeChance(war, Side::Left), chance) << what;
    }
}

TEST(BattleResults, WhatARetreatRisks) {
    const WarHandover war = Siege(WarHandover::NoResult);
    EXPECT_THAT(WordOnRetreat(war, 12), testing::AllOf(HasSubstr("12名士卒"), HasSubstr("约七成能脱身")));
    // Four earlier escapes turn a chance of about seven in ten into near certain capture. The text
    // has to end there, because with Li still active the war itself is not lost.
    General("Wang").Escape = 4;
    EXPECT_THAT(WordOnRetreat(war, 0), testing::EndsWith("难免被擒。")) << "Li fights on";
    // With no other general left, a retreat loses the war, and the text must add that Zhao, caught
    // earlier, will be freed by his side.
    General("Li").IsActive = false, General("Zhao").SetPrisoner("Qin");
    EXPECT_THAT(WordOnRetreat(war, 0), testing::EndsWith("此战便败。\n此战生擒的Zhao，会被敌军救走。"));
    Game().SetIsTournament(true);
    EXPECT_EQ(WordOnRetreat(war, 0), "");
}

TEST(BattleResults, WhoIsTakenAndWhatIsSaid) {
    // Wang speaks in each row, whether he won or lost. The line depends on the result and on the
    // loser's fate: 215 and 217 for an enemy caught or gone, 216 and 218 for one of ours.
    const struct {
        const char* what;
        int result, escapes;
        void (*arrange)(WarHandover&);
        std::string speech;
        Names taken;
        int escapesAfter;
    } cases[] = {
        {"taken", WarHandover::Win, NeverEscapesAgain, [](WarHandover&) {}, "Wang: <215> Lian", {"Lian"}, 0},
        {"got away", WarHandover::Win, -9, [](WarHandover&) {}, "Wang: <217>", {}, -8},
        {"ours got away", WarHandover::Lose, -9, [](WarHandover&) {}, "Wang: <218>", {}, -8},
        {"ours, with his aide",
         WarHandover::Lose,
         NeverEscapesAgain,
         [](WarHandover& war) { war.m_aideNameRight = "Li"; },
         "Wang: <216>",
         {"Wang", "Li"},
         0},
        {"gods take nobody",
         WarHandover::Lose,
         NeverEscapesAgain,
         [](WarHandover&) { Game().ListGod = {"Zhao"}; },
         "Wang: <218>",
         {},
         NeverEscapesAgain},
        {"a tournament",
         WarHandover::Win,
         NeverEscapesAgain,
         [](WarHandover&) { Game().SetIsTournament(true); },
         "Wang: <217>",
         {},
         NeverEscapesAgain},
    };
    for (const auto& [what, result, escapes, arrange, speech, taken, escapesAfter] : cases) {
        SCOPED_TRACE(what);
        WarHandover war = Siege(result);
        war.RightArmy->Major = "Wang";
        GeneralInfo& loser = General(result == WarHandover::Win ? "Lian" : "Wang");
        loser.Escape = escapes;
        // Runs after the defaults above, so that a row can override them.
        arrange(war);
        const BattleReport report = ReportOf(war);
        EXPECT_EQ(report.speaker + ": " + report.line, speech);
        // All four generals are checked, not just the loser, so a capture that spreads to the
        // wrong man fails as well. A prisoner carries the name of the king who holds him.
        for (const char* name : {"Wang", "Li", "Lian", "Zhao"})
            EXPECT_EQ(General(name).Prisoner(), !Holds(taken, name) ? "" : result == WarHandover::Win ? "Qin" : "Zhao");
        // Getting away adds one to the count (-9 becomes -8) and capture sets it back to 0. Where
        // nobody can be taken, against gods or in a tournament, it stays as it was.
        EXPECT_EQ(loser.Escape, escapesAfter);
        EXPECT_EQ(loser.DPLose, 1);
    }
}

TEST(BattleResults, HeartsAndExperience) {
    // Gains are expressed as parts of the step from level 2 to level 3, so the test does not
    // depend on the experience table's actual figures.
    const int level = GeneralInfo::GetLevelExperience(3) - GeneralInfo::GetLevelExperience(2);
    // Winning is worth half a step. A lesson of 1 adds a quarter and a lesson of 3 a whole step,
    // while 0 and 7 add nothing. Only the third row, with one and a half steps, is enough to reach
    // level 3.
    const struct {
        int difficulty, lesson, wins, experience;
    } cases[] = {
        {0, 0, 0, level / 2}, {1, 1, 4, level / 4 + level / 2}, {2, 3, 5, level + level / 2}, {2, 7, 9, level / 2}};
    for (const auto& [difficulty, lesson, wins, experience] : cases) {
        SCOPED_TRACE(wins);
        WarHandover war = Siege(WarHandover::Win);
        Game().SetDifficulty(difficulty);
        GeneralInfo &winner = General("Wang"), &loser = General("Lian");
        for (GeneralInfo* general : {&winner, &loser}) general->SetLoyal(50), general->Experience = 200;
        winner.SetMorale(50), loser.SetMorale(5), winner.DPWin = wins;
        war.Wise.right.IsAddExp = true, war.Wise.right.ExpLevel = lesson;
        EndBattle(war);
        EXPECT_THAT(winner.Morale(), AllOf(Ge(60), Le(79)));
        // The loser starts at 5 but must end 5 to 9 points below the winner. As the winner has at
        // least 60, the loser ends with at least 51.
        EXPECT_THAT(winner.Morale() - loser.Morale(), AllOf(Ge(5), Le(9)));
        // On difficulty 0 both bounds are 0, so the loser's loyalty must not move at all.
        EXPECT_THAT(50 - loser.Loyal(), AllOf(Ge(difficulty), Le(4 * difficulty)));
        // DPWin holds the wins before this battle, so 4 and 9 make this the fifth and the tenth,
        // and those are the ones that raise loyalty.
        EXPECT_EQ(winner.Loyal() > 50, wins % 5 == 4);
        EXPECT_EQ(winner.Experience - 200, experience);
        EXPECT_EQ(winner.Level, experience >= level ? 3 : 2);
        // The lesson is used up by one battle. If the flag stayed set, the next battle would pay
        // for it again.
        EXPECT_FALSE(war.Wise.right.IsAddExp);
    }
}

TEST(BattleResults, CountsTheMenOfAllItsBattles) {
    WarHandover war = Siege(WarHandover::Win);
    GeneralInfo &enemy = General("Lian"), &own = General("Wang");
    for (GeneralInfo* general : {&enemy, &own}) general->SoldierMax = 50, general->KnightMax = 0;
    int battles = 0;
    // The last column is a running total for our side: 50 - 38 = 12, then 38 + 10 - 45 = 3 more
    // makes 15, then 45 - 3 = 42 more makes 57. Men called up during a battle must be added to
    // those who began it, or the second row would show a gain. The enemy loses 30 - 7 = 23 each
    // time.
    for (const auto& [before, called, left, fallen] : {std::tuple{50, 0, 38, 12}, {38, 10, 45, 15}, {45, 0, 3, 57}}) {
        war.MenBefore = {30, before}, war.MenCalled = {0, called};
        enemy.SetSoldierCur(7), own.SetSoldierCur(left);
        const PerSide<int> menLeft = ReportOf(war).menLeft;
        EXPECT_EQ(std::pair(menLeft.left, menLeft.right), std::pair(7, left));
        EXPECT_EQ(std::pair(war.MenFallen.left, war.MenFallen.right), std::pair(23 * ++battles, fallen));
    }
    const auto& [theirs, ours] = ReportOfWar(war).parties;
    EXPECT_EQ(std::tuple(theirs.called, ours.called, ours.Fallen()), std::tuple(0, 10, 57));
    // Of our 57 missing men 20 ran away, so 37 are entered as dead. The enemy's 69 are not part of
    // that figure.
    war.LostInWar.right.men[Losses::Flight] = 20;
    Settle(war);
    EXPECT_EQ(Accounts::Instance().Dead, 37) << "who has run away lives";
}

TEST(BattleResults, TheReportNamesWhatHasFelledTheMen) {
    using Toll = std::map<std::string, int>;
    // Men lost are listed from the largest share down, and the tail is merged under its biggest
    // name: after b7, c6 and e3, the remaining 2 + 1 + 1 appear as "d等4". Five men lost out of 40
    // are too few to mention. A troop code is replaced by its display name, while a name in 「」
    // stays as it is. After an escape the text does not say who beat him.
    const struct {
        Losses lost;
        int left, result;
        bool isEscape;
        const char* cause;
    } cases[] = {
        {{Toll{{"「Chariots」", 18}, {"spear", 9}, {"Lian", 2}}, "Lian"},
         5,
         WarHandover::Lose,
         false,
         "兵亡于「Chariots」18、Spearmen9、Lian2；败于Lian"},
        {{Toll{{"Lian", 3}, {Losses::Flight, 20}}, "Lian"}, 17, WarHandover::Lose, true, "兵亡于Lian3，逃散20"},
        {{Toll{{"a", 1}, {"b", 7}, {"c", 6}, {"d", 2}, {"e", 3}, {"f", 1}}},
         20,
         WarHandover::Win,
         false,
         "兵亡于b7、c6、e3、d等4"},
        {{Toll{{"spear", 5}}}, 35, WarHandover::Win, false, ""}, // so few
        {{{}, "spear"}, 40, WarHandover::Lose, false, "败于Spearmen"},
        {{{}, "「Axe」"}, 40, WarHandover::Lose, false, "败于「Axe」"},
        {{{}, "「Axe」", true}, 40, WarHandover::Lose, false, "智逊敌将，中「Axe」一击致命"},
        {{Toll{{"a", 1}, {"b", 19}}, "", false, {{"Li", 50}, {"Wang", 98}}}, // nothing has come of it with Li
         20,
         WarHandover::Win,
         false,
         "中反间：Wang忠诚98→50；兵亡于b等20"},
    };
    for (const auto& [lost, left, result, isEscape, cause] : cases) {
        WarHandover war = Siege(result);
        // Both stand at 50 now, and the last row records what they had before. Li's 50 shows no
        // change and is left out, while Wang's 98 is reported as a fall to 50.
        for (const char* name : {"Li", "Wang"}) General(name).SetLoyal(50);
        LuaDataManager::Force.Put({.ShortName = "spear", .Name = "Spearmen"});
        war.MenBefore.right = 40, war.Lost.right = lost, war.IsEscape = isEscape;
        EXPECT_EQ(ReportOfBattle(war, {0, left}).cause, cause);
    }
}

TEST(BattleResults, AWarIsLostToWhoWinsItsLastBattle) {
    WarHandover war = Siege(WarHandover::Lose);
    war.RightArmy->Generals = {"Wang"};
    LuaDataManager::Force.Put({.ShortName = "spear", .Name = "Spearmen"});
    // Two defeats in a row with different causes. The second must replace the first, including its
    // mark for a killing blow, when the whole war is summed up.
    for (const Losses& lost : {Losses{{}, "Lian", true}, Losses{{}, "spear"}}) {
        war.Lost.right = lost;
        EndBattle(war);
    }
    EXPECT_EQ(ReportOfWar(war).cause, "败于Spearmen");
}

TEST(BattleResults, EveryTenthUseOfAnItemTeaches) {
    WarHandover war = Siege(WarHandover::Win);
    GeneralInfo& general = General("Wang");
    general.Weapon = "剑", general.Horse = "马", general.Thing = "书";
    // The battle itself counts as one use: 9 becomes 10 and 19 becomes 20, which both teach, while
    // the horse only goes from 3 to 4. The weapon raises strength, the third item intellect.
    general.UseTime.Set("剑", 9), general.UseTime.Set("马", 3), general.UseTime.Set("书", 19);
    EXPECT_EQ(ReportOf(war).lessons, "Wang使用武器剑的熟练度增加,武力加1\nWang使用物品书的熟练度增加,智力加1\n");
    EXPECT_EQ(general.GetUseTime("马"), 4);
}

TEST(BattleResults, WhatMakesRoomForANewMagicIsNamed) {
    WarHandover war = Siege(WarHandover::Win);
    GeneralInfo& general = General("Wang");
    for (int id : {1, 2, 3, 4})
        LuaDataManager::Magic.Put({.Sequence = std::to_string(id), .NAME = "magic" + std::to_string(id)});
    general.Skill = {1, 2, 3, 4};
    // The fourth magic needs one level more than he has, and his experience below is one point
    // short of that level, so winning this battle is what unlocks it.
    general.SkillLevel = {1, 1, 1, general.Level + 1};
    general.Experience = GeneralInfo::GetLevelExperience(general.Level + 1) - 1;
    EXPECT_THAT(ReportOf(war).lessons, HasSubstr("习得「magic4」，换下「magic1」"));
    // A second battle must not announce the same magic again.
    EXPECT_EQ(ReportOf(war).lessons, "");
}

TEST(BattleResults, AWarEndsWithTheLosersLastGeneralAndOnlyTheWinnersComeHome) {
    WarHandover war = Siege(WarHandover::Win);
    // Lian is out already, but Zhao can still fight, so the war goes on and he is the next
    // opponent.
    General("Lian").SetPrisoner("Qin");
    EXPECT_FALSE(IsWarOver(war));
    EXPECT_EQ(NextPair(war).left, "Zhao");
    General("Zhao").IsActive = false;
    EXPECT_TRUE(IsWarOver(war));
    // With nobody fit to fight, the choice falls back on the one who fought last, so the pair
    // still has a name on the left.
    EXPECT_EQ(NextPair(war).left, "Lian");

    // Settling treats captives by side: Li returns to the winning Qin, while Lian remains their
    // prisoner. Generals put out of action, such as Zhao, become active again.
    General("Li").SetPrisoner("Zhao");
    Settle(war);
    EXPECT_THAT(King("Qin").Generals, Contains("Li"));
    EXPECT_EQ(General("Lian").Prisoner(), "Qin");
    EXPECT_TRUE(General("Zhao").IsActive);
}

TEST(BattleResults, WhoseTroopsAreBeatenByTheEnemysIsRelieved) {
    const WarHandover war = Siege(WarHandover::Win);
    GeneralInfo &own = General("Wang"), &other = General("Li"), &enemy = General("Zhao");
    LuaDataManager::Force.Put({.ShortName = "bow", .ID = 2, .Index = 2, .Name = "Archers", .Force = {-8, 0, 0}});
    // Wang's archers are at a disadvantage against spearmen, while Li's spearmen meet their own
    // kind on equal terms.
    own.UseForce = "bow", other.UseForce = enemy.UseForce = "spear";
    EXPECT_EQ(WhoShouldMeet(war, own, enemy), "Li");
    other.SetCurHP(1);
    EXPECT_EQ(WhoShouldMeet(war, own, enemy), "Wang") << "not by a wounded man";
    other.SetCurHP(other.BaseHP);
    // Once the enemy has archers too, Wang is no longer at a disadvantage and keeps his place,
    // although Li's spearmen would do better.
    enemy.UseForce = "bow";
    EXPECT_EQ(WhoShouldMeet(war, own, enemy), "Wang");
}

TEST(BattleResults, WhoeverRelievesAWoundedManIsWorthMostInTheField) {
    WarHandover war = Siege(WarHandover::Win);
    war.RightArmy->Generals = {"Wang", "Li", "Bai"};
    GeneralInfo &own = General("Wang"), &enemy = General("Zhao");
    LuaDataManager::Force.Put({.ShortName = "bow", .ID = 2, .Index = 2, .Name = "Archers"});
    LuaDataManager::Force.Put({.ShortName = "horse", .ID = 3, .Index = 3, .Name = "Riders", .Force = {0, -8, 0, 0}});
    // Health is always measured out of 80 and men out of 100, with no knights, so the rows differ
    // only in the four values they list.
    const auto become = [](GeneralInfo& general, int strength, int health, int men, const char* troops) {
        general.Strength = strength, general.BaseHP = 80, general.SoldierMax = 100, general.UseForce = troops;
        general.SetCurHP(health), general.SetSoldierCur(men), general.SetKnightCur(0);
    };
    // At 10 of 80 health Wang has to be relieved despite his strength of 90, which leaves the
    // choice between Li and Bai.
    become(own, 90, 10, 100, "spear");
    become(enemy, 67, 72, 78, "bow");
    struct Fighter {
        int strength, health, men;
        const char* troops;
    };
    constexpr Fighter Usual{70, 70, 60, "bow"};
    // The first fighter in a row is the one who must be chosen. The rows weigh strength, health,
    // men and troop type against each other: 85 strength with 40 men beats 70 with 60, yet 66 with
    // 100 men beats that same 70.
    const struct {
        const char* why;
        Fighter better, other = Usual;
    } cases[] = {
        {"a small band of the right kind makes no champion", {73, 57, 100, "horse"}, {60, 57, 40, "spear"}},
        {"among equals, the right kind decides", {70, 70, 60, "spear"}},
        {"strength is worth more than some men", {85, 70, 40, "bow"}},
        {"many men are worth more than some strength", {66, 70, 100, "bow"}},
        {"a wounded champion rests", {60, 60, 50, "bow"}, {90, 30, 100, "spear"}},
        {"nobody goes alone if another has men", {60, 60, 50, "bow"}, {90, 80, 0, "spear"}},
    };
    // Each row runs with Li and Bai in either role, so an answer that merely follows their order
    // in the army would fail.
    for (const auto& [why, better, other] : cases)
        for (const auto& [first, second] : {std::pair("Li", "Bai"), {"Bai", "Li"}}) {
            become(General(first), better.strength, better.health, better.men, better.troops);
            become(General(second), other.strength, other.health, other.men, other.troops);
            EXPECT_EQ(WhoShouldMeet(war, own, enemy), first) << why;
        }
}

TEST(BattleResults, AVictorWithFewMenLeftMakesRoomForAFreshArmyButNotForALittleBetterOne) {
    const WarHandover war = Siege(WarHandover::Win);
    GeneralInfo &own = General("Wang"), &other = General("Li"), &enemy = General("Zhao");
    for (GeneralInfo* general : {&own, &other}) {
        general->Strength = 70, general->BaseHP = 80, general->SoldierMax = 90, general->UseForce = enemy.UseForce;
        general->SetCurHP(80), general->SetKnightCur(0), general->SetSoldierCur(90);
    }
    // The two are alike except for their men. With 24 against 90 the victor gives way, but with 80
    // against 90 the gain is too small to replace him.
    own.SetSoldierCur(24);
    EXPECT_EQ(WhoShouldMeet(war, own, enemy), "Li");
    own.SetSoldierCur(80);
    EXPECT_EQ(WhoShouldMeet(war, own, enemy), "Wang");
}

TEST(BattleResults, ThePlayerIsOfferedWhoFoughtLastOrTheNextWhoMay) {
    WarHandover war = Siege(WarHandover::Win);
    EXPECT_EQ(NextPair(war).right, "Wang");
    const GeneralInfo& enemy = General("Zhao");
    EXPECT_EQ(WordOnWeary(war, General("Wang"), enemy), "");
    EXPECT_EQ(WhoShouldMeet(war, General("Wang"), enemy), "Wang");
    General("Wang").SetSoldierCur(General("Wang").SoldierMax / 5);
    EXPECT_EQ(WhoShouldMeet(war, General("Wang"), enemy), "Li");
    General("Wang").SetCurHP(1);
    EXPECT_THAT(WordOnWeary(war, General("Wang"), enemy), HasSubstr("宜遣Li"));
    General("Wang").IsActive = false;
    // The king is now in the army and by far the strongest, yet Li must be offered, because the
    // king is held back while another can fight.
    war.RightArmy->Generals = {"Wang", "Qin", "Li"};
    General("Qin").Strength = 900;
    EXPECT_EQ(NextPair(war).right, "Li") << "the king stays as long as he can";
    war.RightArmy->Generals = {"Wang", "Li"};
    // With both out of action the last fighter is still named, but no advice is given, since there
    // is nobody to send instead.
    General("Li").IsActive = false;
    EXPECT_EQ(NextPair(war).right, "Wang") << "nobody is left";
    EXPECT_EQ(WordOnWeary(war, General("Wang"), enemy), "");
    General("Wang").BattlePosition = 1;
    EXPECT_THAT(WordOnWeary(war, General("Wang"), enemy), HasSubstr("宜居后军"));
    war.m_generalNameRight.clear();
    EXPECT_EQ(NextPair(war).right, "Wang") << "a new war";
}

TEST(BattleResults, TheKingIsNotSentIntoALostWarWithoutAWord) {
    WarHandover war = Siege(WarHandover::Lose);
    war.RightArmy->Generals = {"Wang", "Qin", "Li"};
    GeneralInfo &king = General("Qin"), &enemy = General("Zhao");
    king.SetCurHP(king.BaseHP), king.SetSoldierCur(king.SoldierMax), king.SetKnightCur(king.KnightMax);
    EXPECT_EQ(WordOnWeary(war, king, enemy), "") << "Li could still win it";
    // Wang is inactive after the defeat, so Li was the last one who could fight besides the king.
    // Without him the king's capture would lose everything, and he is warned although he is at
    // full strength.
    General("Li").IsActive = false;
    EXPECT_EQ(WordOnWeary(war, king, enemy), "君上若被擒，社稷危矣");
}

TEST(BattleResults, TheFreshestMeetsTheNextInATournament) {
    WarHandover war = Siege(WarHandover::Win);
    war.RightArmy->Generals = {"Wang", "Qin", "Li"};
    Game().SetIsTournament(true);
    for (const char* name : {"Wang", "Qin", "Li"}) {
        GeneralInfo& general = General(name);
        // Nobody has men here, so health and strength alone decide.
        general.SetCurHP(general.BaseHP = 80), general.SetSoldierCur(0), general.SetKnightCur(0);
    }
    const GeneralInfo& enemy = General("Zhao");
    General("Wang").SetCurHP(3);
    General("Li").Strength = 60;
    EXPECT_EQ(WhoShouldMeet(war, General("Wang"), enemy), "Li");
    // In a war the king would be held back. Here he replaces Li as soon as he is stronger.
    General("Qin").Strength = 70;
    EXPECT_EQ(WhoShouldMeet(war, General("Li"), enemy), "Qin") << "nobody is taken there";
}

TEST(Verdicts, EachFateAndItsAnnouncement) {
    using Fate = Verdict::Fate;
    // Captives who share a fate share one clause, and different fates are separated by a
    // semicolon. Killing Lian, whose strength is set to 87, costs 17 points of closeness. In the
    // last row killing Zhao costs 10 and releasing Lian wins back 8, a net loss of 2.
    const struct {
        Fate zhao, lian;
        std::string words, fact;
        int closeness;
    } cases[] = {
        {Fate::Prison, Fate::Prison, "Zhao,Lian <241>!", "Lian of Zhao is held by Qin in Handan", 0},
        {Fate::Prison, Fate::Kill, "Zhao <241>; Lian <242>!", "Lian is 斩", -17},
        {Fate::Kill, Fate::Release, "Zhao <242>; Lian 释放回去了!", "Handan of Zhao: Lian", 8 - 10},
    };
    for (const auto& [zhao, lian, words, fact, closeness] : cases) {
        const WarHandover war = Siege(WarHandover::Win);
        General("Lian").Strength = 87;
        for (const char* name : {"Zhao", "Lian"}) General(name).SetPrisoner("Qin");
        const int before = King("Zhao").GetCloseness("Qin");
        std::vector<Verdict> verdicts = CaptivesOfWar(war);
        verdicts.at(0).fate = zhao, verdicts.at(1).fate = lian;
        EXPECT_EQ(CarryOut(verdicts, war), words);
        EXPECT_THAT(Facts(), Contains(fact));
        EXPECT_EQ(King("Zhao").GetCloseness("Qin") - before, closeness);
    }
}

TEST(Outlook, NamesTheBetterTroopsAndTheStrategistsPlan) {
    FoundMap();
    GeneralInfo &own = General("Wang"), &enemy = General("Lian");
    own.UseForce = "spear", enemy.UseForce = "bow";
    // With men on both sides the troop types are compared. With none, types mean nothing and the
    // text says that the enemy has no men either.
    for (const auto& [men, words] : {std::pair{50, "我Spearmen克敌Archers"}, {0, "敌将也无兵"}}) {
        for (GeneralInfo* general : {&own, &enemy}) general->SoldierMax = 100, general->SetSoldierCur(men);
        own.SetKnightCur(0), enemy.SetKnightCur(0);
        EXPECT_EQ(WordOnTroops(own, enemy), words);
    }
    // The description is written from the side of whoever uses the plan. For the enemy's plan the
    // two sides trade places, and each word may be swapped only once: turning 我 into 敌 and then 敌
    // into 我 would undo the first step.
    LuaDataManager::WiseDescription.Put({.Sequence = "75", .Description = "主将激我敌将与敌人。"});
    EXPECT_EQ(WordOnPlan(75, Side::Right), "主将激我敌将与敌人。");
    EXPECT_EQ(WordOnPlan(75, Side::Left), "敌将激敌我将与我军。");
}

TEST(Outlook, WarnsOfFatigueBeforeItCostsMorale) {
    FoundMap();
    GeneralInfo& own = General("Wang");
    own.SetTired(50); // with ten more he is not yet weary
    EXPECT_EQ(WordOnFatigue(own), "");
    // One point more and the next ten would bring him to 61, past the limit, so the warning starts
    // here.
    own.SetTired(51);
    EXPECT_THAT(WordOnFatigue(own), HasSubstr("疲劳51"));
}

TEST(Outlook, TellsWhetherAnEnemyCanCallUpMen) {
    FoundMap();
    GeneralInfo& enemy = General("Lian");
    enemy.Skill = {29}, enemy.SkillLevel = {1}, enemy.BaseMP = 100;
    LuaDataManager::Magic.Put({.Sequence = "29", .MP = "30"});
    // The port is shared by the whole process, so the previous function is kept and put back at
    // the end. Otherwise later tests would get this fixed effect of 20 men.
    const auto restored = std::exchange(BattlePorts::Instance().effectOf, [](const std::string&) {
        return MagicEffect{MagicEffect::CallsMen, 20};
    });
    // The magic costs 30 points: 70 are enough, 29 are one too few.
    for (const auto& [points, words] : {std::pair{70, "敌将能召援兵，每次至多20人"}, {29, ""}}) {
        enemy.SetCurMP(points);
        EXPECT_EQ(WordOnFreshMen(enemy), words);
    }
    BattlePorts::Instance().effectOf = restored;
}

TEST(Outlook, WarnsOfSpecialAttacksThatTheEnemyCanMake) {
    FoundMap();
    GeneralInfo &own = General("Wang"), &enemy = General("Lian");
    own.Intellect = 60;
    LuaDataManager::MagicExtend.Put({.Sequence = 1, .Name = "Axe"});
    LuaDataManager::MagicExtend.Put({.Sequence = 2, .Name = "Balm", .Attrib = 2});
    // Wang's intellect is 60, so the enemy leads by 9, 15 or 39. A lead of 9 gives nothing, 15
    // gives the chance of a killing blow, and 39 adds the special attack. The chance stays at 7%
    // for the larger lead. Switching kills off removes every mention of them but leaves the attack
    // itself.
    const struct {
        int intellect, attack;
        bool allowsKill;
        const char *words, *killChance; // the second of magics, too
    } cases[] = {{69, 1, true, "", ""},
                 {75, 1, true, "", "首次命中Wang，7%一击致命！"},
                 {99, 1, true, "敌将近身使「Axe」，或一击致命", "首次命中Wang，7%一击致命！"},
                 {99, 1, false, "敌将近身使「Axe」", ""},
                 {99, 2, true, "敌将近身使「Balm」", "首次命中Wang，7%一击致命！"}};
    for (const auto& [intellect, attack, allowsKill, words, killChance] : cases) {
        enemy.Intellect = intellect;
        Game().IsSeckill = allowsKill;
        Game().GeneralMustKillMagic.Set("Lian", attack);
        EXPECT_EQ(WordOnSpecialAttacks(enemy, own), words);
        EXPECT_EQ(WordOnKillChance(enemy, own), killChance);
    }
}

TEST(Outlook, TellsTheChanceAndThePriceOfAWar) {
    // Losses are rounded to the nearest five, so 97 reads as 95 and 147 as 150. The tone follows
    // their share of the men: 147 of 200 is more than half, 157 of 200 already a ruinous victory.
    // With hardly any chance, or against gods, losses are not mentioned.
    const std::pair<Forecast, const char*> cases[] = {
        {{.chance = 4, .men = 99, .fallen = 99}, "几无胜算"},
        {{.chance = 33, .men = 200, .fallen = 97}, "约三成胜算，胜则折兵约95"},
        {{.chance = 33, .men = 200, .fallen = 147}, "约三成胜算，胜则折兵约150，过半"},
        {{.chance = 33, .men = 200, .fallen = 157}, "约三成胜算，胜亦是惨胜"},
        {{.chance = 83, .men = 200, .fallen = 200}, "约八成胜算，胜亦是惨胜"},
        {{.chance = 100, .men = 122, .fallen = 118}, "恐成惨胜，折兵约120，所剩无几"},
        {{.chance = 100, .men = 122, .fallen = 122}, "恐成惨胜，兵卒尽没"},
        {{.chance = 100, .men = 90, .fallen = 43}, "胜券在握，胜则折兵约45"},
        {{.chance = 100, .men = 90}, "胜券在握，胜则兵卒无损"},
        {{.isAgainstGods = true}, "必败，神灵只败于阵前"}};
    for (const auto& [forecast, words] : cases) EXPECT_EQ(WordOnWar(forecast), words);
}

TEST(Outlook, MarksSkippingWhenABattleWouldWinNoMore) {
    // The first forecast of a row is for skipping the battle, the second for fighting it. Losing
    // 28 men instead of 20 is close enough to skip, 60 instead of 20 is not. At 90 against 70,
    // fighting is worth a 70% chance of winning but not a 30% one.
    const Forecast sure{.chance = 100, .men = 100, .fallen = 20}, hopeless{.men = 100, .fallen = 100};
    const std::tuple<Forecast, Forecast, bool> cases[] = {
        {sure, sure, true},
        {{.chance = 100, .men = 100, .fallen = 28}, sure, true},
        {{.chance = 100, .men = 100, .fallen = 60}, sure, false},
        {{.chance = 100, .men = 100, .fallen = 90}, {.chance = 70, .men = 100, .fallen = 70}, false},
        {{.chance = 100, .men = 100, .fallen = 90}, {.chance = 30, .men = 100, .fallen = 70}, true},
        {{.chance = 90, .men = 100, .fallen = 60}, {.chance = 60, .men = 100, .fallen = 60}, true},
        {hopeless, sure, false},
        {hopeless, hopeless, false}, // in the field he may still retreat
        {{.isAgainstGods = true}, hopeless, false}};
    for (const auto& [skipped, fought, should] : cases)
        EXPECT_EQ(ShouldSkip(skipped, fought), should) << skipped.chance << " " << fought.chance;
}
