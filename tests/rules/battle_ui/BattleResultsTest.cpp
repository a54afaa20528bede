#include "battle_ui/rules/BattleResults.h"

#include "battle/rules/Duels.h"
#include "battle/rules/Summons.h"
#include "battle_ui/rules/Outlook.h"
#include "battle_ui/rules/Verdicts.h"
#include "campaign/rules/BattleOdds.h"
#include "campaign/rules/ComputedRest.h"
#include "campaign/rules/WarReport.h"
#include "tests/rules/world/Realm.h"

using testing::AllOf;
using testing::Contains;
using testing::Ge;
using testing::Le;

namespace {

// Qin's army, Wang and Li, stands before Handan, which Zhao and Lian hold. Wang has just fought Lian.
WarHandover Siege(int result) {
    FoundMap();
    for (int id : {215, 216, 217, 218, 241, 242})
        LuaDataManager::LanguageUIText.Put({.ID = id, .CN = "<" + std::to_string(id) + ">"});
    for (const char* speed : {"3", "7"})
        LuaDataManager::Item.Put({.Name = std::string("horse") + speed, .Speed = speed});
    for (const auto& [name, general] : Game().DataManager.Generals) general->IsActive = true;
    WarHandover war;
    war.BeginAttack("Handan", Game().DataManager.FindArmyOf("Wang"), 0);
    war.m_generalNameLeft = "Lian";
    war.m_generalNameRight = "Wang";
    war.WarResult = result;
    General(result == WarHandover::Win ? "Lian" : "Wang").IsActive = false;
    return war;
}

constexpr int NeverEscapesAgain = 9; // earlier escapes

} // namespace

TEST(BattleResults, TheChanceOfEscape) {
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
    EXPECT_THAT(WordOnRetreat(war), testing::HasSubstr("约七成能脱身"));
    General("Wang").Escape = 4;
    EXPECT_THAT(WordOnRetreat(war), testing::EndsWith("难免被擒。")) << "Li fights on";
    General("Li").IsActive = false, General("Zhao").SetPrisoner("Qin");
    EXPECT_THAT(WordOnRetreat(war), testing::EndsWith("此战便败。\n此战生擒的Zhao，会被敌军救走。"));
    Game().SetIsTournament(true);
    EXPECT_EQ(WordOnRetreat(war), "");
}

TEST(BattleResults, WhoIsTakenAndWhatIsSaid) {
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
        {"got away, but has no place to go to",
         WarHandover::Win,
         -9,
         [](WarHandover&) { City("Song").SetKing("Wei"), General("Zhao").IsActive = false; },
         "Wang: <215> Lian",
         {"Lian", "Zhao"},
         0},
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
        arrange(war);
        const BattleReport report = CheckWarResult(war).value();
        EXPECT_EQ(report.speaker + ": " + report.line, speech);
        for (const char* name : {"Wang", "Li", "Lian", "Zhao"})
            EXPECT_EQ(General(name).Prisoner(), !Holds(taken, name) ? "" : result == WarHandover::Win ? "Qin" : "Zhao");
        EXPECT_EQ(loser.Escape, escapesAfter);
        EXPECT_EQ(loser.DPLose, 1);
    }
}

TEST(BattleResults, HeartsAndExperience) {
    const int level = GeneralInfo::GetLevelExperience(3) - GeneralInfo::GetLevelExperience(2);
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
        CheckWarResult(war);
        EXPECT_THAT(winner.Morale(), AllOf(Ge(60), Le(79)));
        EXPECT_THAT(winner.Morale() - loser.Morale(), AllOf(Ge(5), Le(9)));
        EXPECT_THAT(50 - loser.Loyal(), AllOf(Ge(difficulty), Le(4 * difficulty)));
        EXPECT_EQ(winner.Loyal() > 50, wins % 5 == 4);
        EXPECT_EQ(winner.Experience - 200, experience);
        EXPECT_EQ(winner.Level, experience >= level ? 3 : 2);
        EXPECT_FALSE(war.Wise.right.IsAddExp);
    }
}

TEST(BattleResults, CountsTheMenOfAllItsBattles) {
    WarHandover war = Siege(WarHandover::Win);
    GeneralInfo &enemy = General("Lian"), &own = General("Wang");
    for (GeneralInfo* general : {&enemy, &own}) general->SoldierMax = 50, general->KnightMax = 0;
    int battles = 0;
    for (const auto& [before, left, fallen] : {std::tuple{50, 38, 12}, {38, 45, 12}, {45, 3, 54}}) {
        war.MenBefore = {30, before};
        enemy.SetSoldierCur(7), own.SetSoldierCur(left);
        const PerSide<int> menLeft = CheckWarResult(war)->menLeft;
        EXPECT_EQ(std::pair(menLeft.left, menLeft.right), std::pair(7, left));
        EXPECT_EQ(std::pair(war.MenFallen.left, war.MenFallen.right), std::pair(23 * ++battles, fallen));
    }
}

TEST(BattleResults, TheReportNamesWhatHasFelledTheMen) {
    using Toll = std::map<std::string, int>;
    const struct {
        Losses lost;
        int left, result;
        bool isEscape;
        const char* cause;
    } cases[] = {
        {{Toll{{"「Chariots」", 18}, {"spear", 9}, {"Lian", 2}}, Toll{{"spear", 40}, {"Lian", 60}}},
         5,
         WarHandover::Lose,
         false,
         "18兵亡于「Chariots」，9兵亡于Spearmen，余8兵亡于他故；主将伤于Lian"},
        {{Toll{{"Lian部", 3}, {Losses::Flight, 20}}, Toll{{"Lian", 60}}},
         17,
         WarHandover::Lose,
         true,
         "20兵逃散，余3兵亡于他故"},
        {{Toll{{"Lian部", 20}}, {}}, 20, WarHandover::Win, false, "20兵亡于Lian部"},
        {{Toll{{"spear", 5}}, {}}, 35, WarHandover::Win, false, ""}, // so few
        {{{}, Toll{{"Lian", 60}}}, 40, WarHandover::Lose, false, "主将伤于Lian"},
    };
    for (const auto& [lost, left, result, isEscape, cause] : cases) {
        WarHandover war = Siege(result);
        LuaDataManager::Force.Put({.ShortName = "spear", .Name = "Spearmen"});
        war.MenBefore.right = 40, war.Lost.right = lost, war.IsEscape = isEscape;
        EXPECT_EQ(ReportOfBattle(war, {0, left}).cause, cause);
    }
}

TEST(BattleResults, EveryTenthUseOfAnItemTeaches) {
    WarHandover war = Siege(WarHandover::Win);
    GeneralInfo& general = General("Wang");
    general.Weapon = "剑", general.Horse = "马", general.Thing = "书";
    general.UseTime.Set("剑", 9), general.UseTime.Set("马", 3), general.UseTime.Set("书", 19);
    EXPECT_EQ(CheckWarResult(war)->lessons, "Wang使用武器剑的熟练度增加,武力加1\nWang使用物品书的熟练度增加,智力加1\n");
    EXPECT_EQ(general.GetUseTime("马"), 4);
    war.BeginAttack("Handan", war.RightArmy, 0);
    EXPECT_FALSE(CheckWarResult(war)) << "a new war has no result";
}

TEST(BattleResults, AWarEndsWithTheLosersLastGeneralAndOnlyTheWinnersComeHome) {
    WarHandover war = Siege(WarHandover::Win);
    General("Lian").SetPrisoner("Qin");
    EXPECT_FALSE(IsWarOver(war));
    EXPECT_EQ(DrawComputersGeneral(war), "Zhao");
    General("Zhao").IsActive = false;
    EXPECT_TRUE(IsWarOver(war));
    EXPECT_EQ(DrawComputersGeneral(war), "Lian");
    EXPECT_FALSE(BringGeneralsHome(war));

    General("Li").SetPrisoner("Zhao");
    EXPECT_TRUE(BringGeneralsHome(war));
    EXPECT_THAT(King("Qin").Generals, Contains("Li"));
    EXPECT_EQ(General("Lian").Prisoner(), "Qin");
    EXPECT_TRUE(General("Zhao").IsActive);
}

TEST(BattleResults, ThePlayerIsOfferedAManWhoIsFitToFight) {
    const struct {
        const char* what;
        void (*arrange)();
        const char* offered;
    } cases[] = {
        {"who fought last goes on", [] { General("Li").Strength = General("Wang").Strength + 20; }, "Wang"},
        {"unless he is beaten", [] { General("Wang").IsActive = false; }, "Li"},
        {"badly wounded", [] { General("Wang").SetCurHP(30); }, "Li"},
        {"or without men", [] { General("Wang").SetSoldierCur(0); }, "Li"},
        {"then the likeliest to win goes", [] { General("Wang").SetSoldierCur(0), General("Meng").Strength = 70; },
         "Meng"},
        {"even if nobody is fit",
         [] {
             for (const char* name : {"Wang", "Li", "Meng"}) General(name).SetCurHP(30);
             General("Li").SetCurHP(80);
         },
         "Li"},
    };
    for (const auto& [what, arrange, offered] : cases) {
        WarHandover war = Siege(WarHandover::Win);
        war.RightArmy->Generals.push_back("Meng");
        for (const char* name : {"Wang", "Li", "Meng", "Lian"}) {
            GeneralInfo& general = General(name);
            general.BaseHP = general.SoldierMax = 100, general.KnightMax = 0;
            general.SetCurHP(100), general.SetSoldierCur(50);
        }
        arrange();
        EXPECT_EQ(ProposeGeneral(war, General("Lian")), offered) << what;
    }
}

TEST(Verdicts, EachFateAndItsAnnouncement) {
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

TEST(Outlook, CountsTheMenWhomAMagicBringsWhileItCanBePaidFor) {
    FoundMap();
    LuaDataManager::Magic.Put({.Sequence = "24", .MP = "40", .SCRIPT = "levy"});
    LuaDataManager::MagicEffects.Put({.SCRIPT = "levy", .Class = "Magic509", .m_level = 1});
    GeneralInfo &own = General("Wang"), &enemy = General("Lian");
    for (GeneralInfo* general : {&own, &enemy}) {
        general->Strength = general->Intellect = 80;
        general->BaseHP = general->BaseMP = general->SoldierMax = 100, general->KnightMax = 0;
        general->SetCurHP(100), general->SetCurMP(100), general->SetSoldierCur(40);
    }
    const int chance = ChanceToWin(own, enemy, 0);
    enemy.Skill = {24}, enemy.SkillLevel = {0};
    EXPECT_LT(ChanceToWin(own, enemy, 0), chance - 5);
    EXPECT_EQ(MarkOfSummons(enemy), " 召40") << "twice";
    for (int points : {100, 79, 39}) {
        enemy.SetCurMP(points);
        EXPECT_EQ(Fighter(enemy).Calls(), CallsLeft(enemy)) << "what is foretold is what a battle allows";
    }
    enemy.SetCurMP(100);
    enemy.SetSoldierCur(75);
    EXPECT_EQ(MarkOfSummons(enemy), " 召25");
    enemy.SetSoldierCur(40);
    enemy.SetCurMP(8);
    EXPECT_GT(ChanceToWin(own, enemy, 0), chance) << "nor has he any other magic left";
    EXPECT_EQ(MarkOfSummons(enemy), "");
}

TEST(Outlook, WeighsMenStrengthLifeTroopsAndWalls) {
    FoundMap();
    GeneralInfo &own = General("Wang"), &enemy = General("Lian");
    const auto word = [&](int walls) { return WordOnChance(ChanceToWin(own, enemy, walls)); };
    for (GeneralInfo* general : {&own, &enemy}) {
        general->Strength = general->Intellect = 80;
        general->BaseHP = general->SoldierMax = 100, general->KnightMax = 0;
        general->SetCurHP(100), general->SetSoldierCur(50);
    }
    EXPECT_EQ(word(0), "约五成胜算");
    EXPECT_EQ(word(10000), "约六成胜算");
    EXPECT_EQ(word(-20000), "约三成胜算");
    own.SetSoldierCur(80);
    EXPECT_EQ(word(0), "约七成胜算");
    enemy.Strength += 5;
    EXPECT_EQ(word(0), "约五成胜算") << "thirty men outweigh hardly five points of strength";
    enemy.SetCurHP(10);
    EXPECT_EQ(word(0), "胜券在握") << "he falls at the first blow";

    enemy.SetCurHP(100), enemy.Strength = own.Strength, own.UseForce = "spear", enemy.UseForce = "bow";
    const std::pair<int, const char*> cases[] = {{50, "我Spearmen克敌Archers"}, {0, "敌将也无兵"}};
    for (const auto& [men, words] : cases) {
        own.SetSoldierCur(men), enemy.SetSoldierCur(men);
        EXPECT_EQ(WordOnTroops(own, enemy), words);
        EXPECT_EQ(ChanceToWin(own, enemy, 0) > 50, men > 0);
    }
}

TEST(Outlook, NamesTheWeightiestReason) {
    const std::pair<void (*)(GeneralInfo& own, GeneralInfo& enemy), const char*> cases[] = {
        {[](GeneralInfo&, GeneralInfo&) {}, ""},
        {[](GeneralInfo&, GeneralInfo& enemy) { enemy.Strength += 20; }, "难在敌将武力高出20"},
        {[](GeneralInfo& own, GeneralInfo&) { own.Strength += 20; }, "胜在我将武力高出20"},
        {[](GeneralInfo& own, GeneralInfo&) { own.SetCurHP(20); }, "难在我将体力不支"},
        {[](GeneralInfo& own, GeneralInfo& enemy) { own.SetSoldierCur(10), enemy.Strength += 5; }, "难在敌兵多出40人"},
        {[](GeneralInfo& own, GeneralInfo&) { own.SetSoldierCur(0); }, "难在我将无兵"},
        {[](GeneralInfo& own, GeneralInfo& enemy) { own.UseForce = "spear", enemy.UseForce = "bow"; },
         "胜在我Spearmen克敌Archers"},
    };
    for (const auto& [arrange, reason] : cases) {
        WarHandover war = Siege(WarHandover::Win);
        war.BeginEncounter(LoneArmy("Lian"), LoneArmy("Wang"), 0);
        GeneralInfo &own = General("Wang"), &enemy = General("Lian");
        for (GeneralInfo* general : {&own, &enemy}) {
            general->Strength = general->Intellect = 80;
            general->BaseHP = general->BaseMP = general->SoldierMax = 100, general->KnightMax = 0;
            general->SetCurHP(100), general->SetCurMP(50), general->SetSoldierCur(50);
            general->BattlePosition = 0, general->UseForce = "";
        }
        arrange(own, enemy);
        EXPECT_EQ(WordOnReason(war, own, enemy), reason);
    }
}

TEST(Outlook, ForeseesWhatAStrategistDoesToTheTwo) {
    FoundMap();
    GeneralInfo &own = General("Wang"), &enemy = General("Lian");
    for (GeneralInfo* general : {&own, &enemy}) {
        general->Strength = 80;
        general->BaseHP = general->SoldierMax = 100, general->KnightMax = 0;
        general->SetCurHP(100), general->SetSoldierCur(50);
    }
    constexpr int HalveStrength = 75, FillRanks = 73;
    const int even = ChanceToWin(own, enemy, 0), halved = ChanceToWin(own, enemy, 0, {HalveStrength});
    EXPECT_LT(halved, even - 15);
    EXPECT_GE(halved, even / 2) << "it comes off every other time";
    EXPECT_GT(ChanceToWin(own, enemy, 0, {0, FillRanks}), even + 15);

    WarHandover war = Siege(WarHandover::NoResult);
    const int before = ForecastBattles(war).chance;
    General(war.GetWiseName(Side::Left)).UseWiseSkill = HalveStrength;
    EXPECT_LT(ForecastBattles(war).chance, before);

    LuaDataManager::WiseDescription.Put({.Sequence = "75", .Description = "主将激我敌将。"});
    EXPECT_EQ(WordOnPlan(HalveStrength, Side::Right), "主将激我敌将。");
    EXPECT_EQ(WordOnPlan(HalveStrength, Side::Left), "敌将激敌我将。");
}

TEST(Outlook, TellsTheChanceAndThePriceOfAWar) {
    const struct {
        Forecast forecast; // chance; men, fallen, least, most
        const char *war, *price, *worth;
    } cases[] = {
        {{4, 99, 98, 99, 99}, "全战几无胜算", "兵将难保", "不敌便撤，可保兵将"},
        {{33, 200, 147, 121, 198}, "全战约三成胜算", "胜则折兵120至200，败则尽没", "号令得当，胜算更高，折兵更少"},
        {{98, 90, 43, 43, 46}, "全战约九成胜算", "胜则折兵约45，败则尽没", "号令得当，胜算更高，折兵更少"},
        {{99, 90, 81, 60, 90}, "全战胜券在握，却是惨胜", "胜则折兵60至90", "号令得当，折兵更少"},
        {{100, 90, 0, 0, 0}, "全战胜券在握", "胜则兵卒无损", "兵器坐骑，临阵磨练"},
    };
    const WarHandover war = Siege(WarHandover::NoResult);
    for (const auto& [forecast, chance, price, worth] : cases) {
        EXPECT_EQ(WordOnForecast(war, forecast), chance);
        EXPECT_EQ(WordOnSkipping(forecast), price);
        EXPECT_EQ(WordOnFighting(forecast), worth);
    }
    EXPECT_EQ(WordOnSkipping({.isAgainstGods = true}), "必败，神灵只败于阵前");
}

// One man beats any one of them, but not all.
TEST(Outlook, CountsAllBattlesOfAWar) {
    WarHandover war = Siege(WarHandover::NoResult);
    const auto chance = [&](int enemies) {
        war.RightArmy->Generals = {"Wang"};
        City(war.LeftCity).Generals.assign(enemies, "Lian");
        return ForecastBattles(war).chance;
    };
    for (const char* name : {"Wang", "Lian"}) {
        GeneralInfo& general = General(name);
        general.IsActive = true, general.BaseHP = general.SoldierMax = 100, general.KnightMax = 0;
        general.SetCurHP(100), general.SetSoldierCur(50);
    }
    General("Wang").Strength += 16;
    EXPECT_GT(chance(1), 75);
    EXPECT_EQ(chance(1), ChanceToWin(war, General("Wang"), General("Lian"))) << "one figure for one battle";
    EXPECT_EQ(WordOnForecast(war, ForecastBattles(war)), "此阵" + WordOnChance(chance(1)));
    EXPECT_GT(ForecastRest(war).least, ForecastBattle(war, "Lian", "Wang").least) << "passed over, no surprises";
    EXPECT_EQ(WordOnSkipping(ForecastRest(war)).find("胜则折兵"), 0u) << "only gods can't be beaten unseen";
    EXPECT_LT(chance(5), 20);
    EXPECT_EQ(WordOnStrongest(war, 10), "");
    General("Wang").SetCurHP(10);
    EXPECT_EQ(WordOnStrongest(war, 10), "，我军无人敌得过Lian");
    EXPECT_EQ(WordOnStrongest(war, 90), "，唯Lian须几将轮番去战");
}

TEST(BattleResults, ABattleCanBePassedOverAlone) {
    for (const bool isStrong : {true, false}) {
        WarHandover war = Siege(WarHandover::NoResult);
        for (const char* name : {"Zhao", "Lian", "Wang", "Li"}) {
            General(name).SoldierMax = 100, General(name).KnightMax = 0, General(name).SetSoldierCur(50);
            General(name).IsActive = true, General(name).SetCurHP(General(name).BaseHP);
        }
        General("Wang").Strength = isStrong ? 250 : 1;
        General("Wang").SetSoldierCur(isStrong ? 100 : 1);
        General("Lian").Escape = General("Wang").Escape = 9; // and nobody gets away
        EXPECT_THAT(PassBattle(war, "Lian", "Wang"),
                    testing::AllOf(testing::StartsWith(isStrong ? "Wang胜Lian，折兵" : "Wang败于Lian，折兵"),
                                   testing::EndsWith(isStrong ? "Lian被擒。" : "Wang被擒。")));
        EXPECT_EQ(General("Wang").IsActive, isStrong);
        EXPECT_EQ(General("Lian").IsActive, !isStrong);
        EXPECT_EQ(war.MenFallen.right, (isStrong ? 100 : 1) - General("Wang").Men());
        EXPECT_FALSE(IsWarOver(war)) << "Zhao and Li are left";
    }
}
