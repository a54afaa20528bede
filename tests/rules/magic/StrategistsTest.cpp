/*
 * Tries out the strategists' skills on two equal generals and compares what changes with a table
 * of expected outcomes and with the text that the player reads. Muster resets both sides, Read
 * takes their figures, and Change turns the difference into a short line, so a whole battle
 * becomes one string. Further tests cover healing above the maximum, reports, surrender,
 * neutralising and hidden skills. The battle and the skill control are shared, and Initialize and
 * UnInitialize mark a skill's beginning and end.
 */
#include "battle/WarControl.h"
#include "battle/rules/Pace.h"
#include "battle_ui/rules/Outlook.h"
#include "campaign/rules/WarReport.h"
#include "engine/Clock.h"
#include "engine/view/Text.h"
#include "magic/wise/WiseControl.h"
#include "tests/rules/world/Realm.h"
#include "ui/toolkit/DialoguePanel.h"

#include <fmt/format.h>
#include <regex>
#include <set>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

const PerSide<std::string> Fighter{"廉颇", "白起"};
using Figures = std::map<std::string, int>;

class Strategists : public testing::Test {
protected:
    WarControl& war = WarControl::Instance();
    WiseControl& wise = WiseControl::Instance();

    void SetUp() override {
        BeginRealEra(1);
        General(Fighter.left).JoinToTheKing("赵武灵王");
        // Without the game's own hidden skills, only those that a test adds with Hide can mix in.
        LuaDataManager::GeneralHiddenAttributes.Clear();
        LuaDataManager::ObjectHiddenAttributes.Clear();
        Muster();
    }

    // Two equal generals, each his own strategist, whose figures leave room both ways.
    void Muster(int leftSkill = 0, int rightSkill = 0) {
        // Must come before the figures are set: ending the last battle takes back what its skills
        // lent, and would otherwise change the new values.
        wise.UnInitialize();
        war.SetIsSolo(false);
        for (Side side : BothSides) {
            GeneralInfo& general = General(Fighter[side]);
            general.Strength = general.Intellect = general.BaseHP = general.BaseMP = 100;
            // 40 of 100 leaves room for the largest gain in HP, 50, and for the largest loss, 20.
            general.SetCurHP(40), general.SetCurMP(40);
            general.SetMorale(50), general.SetTired(50), general.SetLoyal(50);
            general.Spirit = 90, general.Constancy = 5, general.DPLose = 3;
            // There is room for 60 men and 40 are present, so a skill that calls men can bring 20.
            general.SoldierMax = 20, general.KnightMax = 40;
            general.SetSoldierCur(10), general.SetKnightCur(30);
            // Ties of loyalty and blood prevent a surrender, so they are cleared here for the
            // tests that need one to be possible.
            general.Title = general.LoyalKing = general.Blood = "";
            general.UseWiseSkill = side == Side::Left ? leftSkill : rightSkill;
        }
        war.BeginEncounter(LoneArmy(Fighter.left), LoneArmy(Fighter.right), 0);
        war.m_generalNameLeft = Fighter.left;
        war.m_generalNameRight = Fighter.right;
    }

    Figures Read(Side user) const {
        Figures figures;
        for (Side side : BothSides) {
            const GeneralInfo& g = General(Fighter[side]);
            const WiseFlags& f = war.Wise[side];
            int lost = 0;
            // Losses are kept by cause, and only their total is compared.
            for (const auto& [cause, men] : war.Lost[side].men) lost += men;
            const Figures his{{"lost", lost},
                              {"called", war.MenCalled[side]},
                              {"strength", g.Strength},
                              {"intellect", g.Intellect},
                              {"maxHP", g.BaseHP},
                              {"maxMP", g.BaseMP},
                              {"HP", g.CurHP()},
                              {"MP", g.CurMP()},
                              {"morale", g.Morale()},
                              {"tired", g.Tired()},
                              {"loyal", g.Loyal()},
                              {"spirit", g.Spirit},
                              {"defeats", g.DPLose},
                              {"men", g.Men()},
                              {"Surrender", f.IsSurrender},
                              {"TaiGong", f.IsTaiGongZhen},
                              {"Chaos", f.IsArmyChaos},
                              {"BiJin", f.IsBiJinDiJun},
                              {"BaoWei", f.IsBaoWeiDiJun},
                              {"HeZhu", f.HeZhuDiJun},
                              {"AddSword", f.AddSword},
                              {"ReduceSword", f.ReduceSword},
                              {"RetainSword", f.RetainSword},
                              {"Strong", f.AddSoldierStrong},
                              {"Blows", f.AddSoldierStrength},
                              {"Seal", f.IsSealMagic},
                              {"Reborn", f.IsReborn},
                              {"Feign", f.IsFeignDefeat},
                              {"Escape", f.IsEasyEscape},
                              {"Exp", f.IsAddExp * f.ExpLevel},
                              {"Huajie", f.IsHuajieSuccess}};
            // Figures are named from the user's point of view, so the same expected text fits a
            // skill used on the left or on the right.
            for (const auto& [name, value] : his) figures[(side == user ? "" : "foe.") + name] = value;
        }
        return figures;
    }

    // "foe.morale-15 strength+5"
    static std::string Change(const Figures& from, const Figures& to) {
        std::string text;
        // The map is walked in the order of its keys, capitals first and "foe." among the small
        // letters. Expected outcomes have to be written in that order, as in "Chaos+1
        // foe.morale-10".
        for (const auto& [name, value] : to)
            if (value != from.at(name))
                text += fmt::format("{}{}{:+}", text.empty() ? "" : " ", name, value - from.at(name));
        return text;
    }

    // What changes "at the start | in four seconds of fighting | at the end".
    std::string Try(int id, Side side) {
        Muster(side == Side::Left ? id : 0, side == Side::Right ? id : 0);
        const Figures before = Read(side);
        wise.Initialize();
        const Figures begun = Read(side);
        // 32 steps of an eighth of a second make four seconds, so one point every two seconds
        // shows as +2, every second as +4, and every half second as +8.
        for (int step = 0; step < 32; ++step) Time::Advance(0.125f), wise.Update();
        const Figures fought = Read(side);
        wise.UnInitialize();
        war.SetIsSolo(false);
        // The last part is read after UnInitialize and shows what was only lent: a strength of 100
        // goes to 105 and back, which gives "strength+5||strength-5".
        return Change(before, begun) + "|" + Change(begun, fought) + "|" + Change(fought, Read(side));
    }

    static void Hide(const std::string& owner, Names skills, std::vector<int> chances) {
        // A name that belongs to no general is taken for an item.
        const bool isGeneral = DataManager::Instance().Generals.Contains(owner);
        (isGeneral ? LuaDataManager::GeneralHiddenAttributes : LuaDataManager::ObjectHiddenAttributes)
            .Put({.Name = owner, .Wise = skills, .Chance = chances});
    }
};

struct Skill {
    // Several ids in a row are grades of one skill and pair up with the outcomes by position.
    std::vector<int> ids;
    int percent;
    Names outcomes; // one for each id, or all that the one id may give
};

// "||" stands for a success that changes none of the figures read, as with skill 3.
const Skill Skills[] = {
    {{1, 18, 38}, 100, {"morale+15||", "morale+25||", "morale+40||"}},
    {{2, 19, 39}, 100, {"foe.morale-15||", "foe.morale-25||", "foe.morale-40||"}},
    {{3}, 100, {"||"}},
    {{4, 25, 51}, 100, {"foe.spirit-15||", "foe.spirit-25||", "foe.morale-10 foe.spirit-40||"}},
    {{5, 27, 50}, 100, {"tired-15||", "tired-25||", "tired-40||"}},
    {{6, 34, 55}, 100, {"foe.loyal-8||", "foe.loyal-15||", "foe.loyal-25||"}},
    {{7, 35, 53}, 100, {"foe.ReduceSword-1||", "foe.ReduceSword-2||", "foe.ReduceSword-3||"}},
    {{8, 36, 56}, 100, {"RetainSword+15||", "RetainSword+25||", "RetainSword+45||"}},
    {{9, 37, 52}, 100, {"AddSword+1||", "AddSword+2||", "AddSword+3||"}},
    {{10}, 100, {"Feign+1||"}},
    {{11, 40, 57}, 100, {"|HP+2|", "|HP+4|", "|HP+8|"}},
    {{12, 41, 58}, 100, {"|MP+2|", "|MP+4|", "|MP+8|"}},
    {{13, 42, 60}, 100, {"MP+25||", "MP+40||", "MP+60||"}},
    {{14, 43, 61}, 100, {"HP+20||", "HP+35||", "HP+50||"}},
    {{15, 28}, 50, {"Chaos+1 foe.morale-10||Chaos-1", "Chaos+1 foe.morale-10||Chaos-1"}},
    {{44, 62}, 50, {"Chaos+1 foe.morale-20||Chaos-1", "Chaos+1 foe.morale-30||Chaos-1"}},
    {{16, 45, 63}, 100, {"Strong+1||", "Strong+2||", "Strong+3||"}},
    {{17, 46, 64}, 100, {"Blows+2||", "Blows+3||", "Blows+5||"}},
    {{20, 48, 66}, 50, {"HeZhu+1 foe.morale-10||", "HeZhu+2 foe.morale-20||", "HeZhu+3 foe.morale-30||"}},
    {{21, 47, 65}, 100, {"Exp+1||", "Exp+2||", "Exp+3||"}},
    {{22, 49, 67}, 100, {"strength+5||strength-5", "strength+8||strength-8", "strength+15||strength-15"}},
    {{23}, 50, {"BiJin+1||"}},
    {{24}, 80, {"Huajie+1||"}},
    {{26, 54}, 50, {"BaoWei+1||", "BaoWei+1||"}},
    {{29, 31}, 50, {"TaiGong+1||", "TaiGong+1||"}},
    {{30},
     100,
     [] {
         // The loss is drawn at random, so there is one outcome for each number from 20 to 39. All
         // of them must turn up, and at least one of the foe's 40 men is left.
         Names losses;
         for (int men = 20; men < 40; ++men) losses.push_back(fmt::format("foe.lost+{0} foe.men-{0}||", men));
         return losses;
     }()},
    {{32}, 17, {"Surrender+1||"}},
    {{33}, 50, {"Escape+1||"}},
    {{59}, 50, {"foe.Seal+1||"}},
    {{68}, 100, {"HP+50 MP+60||"}},
    {{69}, 100, {"|HP+8 MP+8|"}},
    {{70}, 40, {"foe.men-40 men-40||foe.men+40 men+40"}},
    {{71},
     100,
     {"HP+40 MP+40 maxHP+100 maxMP+100||maxHP-100 maxMP-100", "MP+10||", "strength+100||strength-100",
      "foe.HP+20 foe.MP+20 foe.maxHP+50 foe.maxMP+50||foe.maxHP-50 foe.maxMP-50", "foe.MP-15||",
      "foe.strength+50||foe.strength-50"}},
    {{72}, 100, {"loyal+15||"}},
    {{73}, 100, {"called+20 men+20||"}},
    {{74},
     50,
     {"intellect-30 strength+30||intellect+30 strength-30",
      "foe.intellect-30 strength+30||foe.intellect+30 strength-30"}},
    {{75}, 50, {"foe.strength-50||foe.strength+50"}},
    {{76}, 50, {"foe.HP-20||"}},
    {{77}, 50, {"foe.MP-20||"}},
    {{78}, 100, {"defeats-1||"}},
    {{79}, 30, {"Reborn+1||"}},
    {{80}, 67, {"foe.intellect-20||foe.intellect+20"}},
    {{81}, 67, {"intellect+30||intellect-30"}},
};

// Each figure and each chance that the player reads must be one that the skill has shown.
void HoldDescription(int id, int percent, std::string outcome) {
    const std::string text = DataManager::Instance().GetWiseDescription(id);
    EXPECT_NE(text, "");
    // A chance given in words at the start of the text must be the one in the table. The line
    // after this loop asks any uncertain skill to mention chance or success at all.
    for (const auto& [words, chance] : Figures{{"四成机会", 40}, {"五成机会", 50}, {"六成七机会", 67}})
        if (text.starts_with(words)) EXPECT_EQ(percent, chance) << text;
    EXPECT_TRUE(percent == 100 || text.find("机会") != text.npos || text.find("成功") != text.npos) << text;
    // Steady recovery is described by its interval, not by a number, so the interval is compared
    // with the points gained in four seconds. The search for digits is then skipped.
    for (const auto& [words, points] : Figures{{"每两秒恢复", 2}, {"每秒恢复", 4}, {"每半秒恢复", 8}}) {
        if (text.find(words) == text.npos) continue;
        EXPECT_THAT(outcome, testing::EndsWith(fmt::format("+{}|", points))) << text;
        return;
    }
    const std::regex number("[0-9]+");
    // The sign before and the space or bar after make the number match whole: a 5 in the text is
    // not satisfied by +15 or +50. A figure that appears only at the very end, where something is
    // given back, does not count either.
    for (std::sregex_iterator figure(text.begin(), text.end(), number); figure != std::sregex_iterator(); ++figure)
        EXPECT_THAT(outcome, testing::ContainsRegex("[-+]" + figure->str() + "[ |]")) << text;
}

} // namespace

TEST_F(Strategists, EverySkillDoesWhatItsDescriptionSaysForEitherSideAndGivesBackWhatItLent) {
    constexpr int Trials = 300;
    std::set<int> tried;
    for (const Skill& skill : Skills) {
        for (size_t i = 0; i < skill.ids.size(); ++i) {
            const int id = skill.ids[i];
            SCOPED_TRACE("skill " + std::to_string(id));
            // A single id may end in any outcome of its row, while an id among several has just
            // the one at its own place.
            const Names expected = skill.ids.size() == 1 ? skill.outcomes : Names{skill.outcomes[i]};
            std::set<std::string> seen;
            int successes = 0;
            for (int trial = 0; trial < Trials; ++trial) {
                // The sides take turns, so each has 150 of the 300 trials.
                const Side side = BothSides[trial % 2];
                const std::string outcome = Try(id, side);
                // The flag is still readable after Try has closed the battle. A skill that failed
                // must have changed nothing in any of the three parts.
                if (war.Wise[side].IsWiseSkillSuccess)
                    ++successes, seen.insert(outcome);
                else
                    ASSERT_EQ(outcome, "||");
            }
            // Works in both directions: no outcome may be missing, and none may appear that is not
            // listed.
            EXPECT_THAT(seen, testing::UnorderedElementsAreArray(expected));
            // At 50 % the share over 300 trials has a standard deviation of about 2.9 points, so 9
            // is a little more than three of them. Certain skills get no tolerance.
            EXPECT_NEAR(100.0 * successes / Trials, skill.percent, skill.percent == 100 ? 0 : 9);
            HoldDescription(id, skill.percent, expected.front());
            tried.insert(id);
        }
    }
    // A skill that is in the game's table but not in the one above fails here.
    EXPECT_EQ(tried.size(), LuaDataManager::Wise.Keys().size());
}

TEST_F(Strategists, ABoostAboveTheMaximumEndsWithTheBattleEvenIfThatIsNeverFought) {
    GeneralInfo& general = General(Fighter.right);
    Muster(0, 61);
    general.SetCurHP(80);
    wise.Initialize();
    // 80 + 50 passes the maximum of 100, so the maximum is raised to 130 for this battle.
    EXPECT_EQ(std::pair(general.CurHP(), general.BaseHP), std::pair(130, 130));
    general.UseWiseSkill = 0;
    // A second start without an UnInitialize between must take the extra 30 back first, and the HP
    // come down with the maximum.
    wise.Initialize();
    EXPECT_EQ(std::pair(general.CurHP(), general.BaseHP), std::pair(100, 100));
}

TEST_F(Strategists, ThePlayerHearsHowFarAWoundedEnemyWillHaveRecovered) {
    for (const int hp : {40, 60})
        for (const int skill : {0, 1, 14, 43, 61, 68}) {
            Muster(skill, 0);
            GeneralInfo& enemy = General(Fighter.left);
            enemy.SetCurHP(hp);
            // The forecast is made from the HP before the rest. The rest and the skill are then
            // really applied, and the words must name the HP that result. From 60, skill 61 goes
            // beyond the usual maximum of 100, which the forecast has to allow for.
            const std::string told = WordOnRest(enemy, skill);
            enemy.SetCurHP(enemy.CurHP() + RestHP);
            wise.Initialize();
            EXPECT_THAT(told, testing::EndsWith("体力复至" + std::to_string(enemy.CurHP()))) << hp << " " << skill;
        }
}

TEST_F(Strategists, APlayersGeneralWhoHasBeenMadeToDoubtIsNamedAfterTheBattleAndTheWar) {
    Muster(55, 0);
    // There is no Muster between the two battles, so his loyalty carries over, from 50 to 25 and
    // then to 0.
    for (int battle = 1; battle <= 2; ++battle) {
        war.Lost = {};
        wise.Initialize();
        EXPECT_EQ(ReportOfBattle(war, {}).cause,
                  fmt::format("中反间：{}忠诚{}", Fighter.right, battle == 1 ? "50→25" : "25→0"));
        // The war's report joins the two drops into one, from the first value to the last.
        war.LostInWar.right.Add(war.Lost.right);
    }
    EXPECT_EQ(ReportOfWar(war).cause, "中反间：" + Fighter.right + "忠诚50→0");
}

TEST_F(Strategists, NobodySurrendersWhoIsBoundOrInAContest) {
    // One bond to each entry, so that a failure points to a single rule. The index printed below
    // tells which.
    void (*const bonds[])() = {
        [] { General(Fighter.left).LoyalKing = "赵武灵王"; },
        [] { General(Fighter.left).Blood = "赵武灵王"; },
        [] { General(Fighter.left).Constancy = 10; },
        [] { WarControl::Instance().m_generalNameLeft = General(Fighter.left).King(); },
        [] { Game().ListGod = {General(Fighter.left).King()}; },
        [] { Game().SetIsTournament(true); },
        [] { Game().SetIsMarrySolo(true); },
        [] { WarControl::Instance().SetIsSolo(true); },
    };
    for (const auto& bind : bonds) {
        // Unbound he would give in about 17 times in 100. Sixty trials without it would then come
        // about by luck only once in some 70,000.
        for (int trial = 0; trial < 60; ++trial) {
            Muster(0, 32);
            // After Muster, which clears most of these bonds again.
            bind();
            wise.Initialize();
            ASSERT_FALSE(war.Wise.right.IsSurrender) << &bind - bonds;
        }
        // Muster does not reset these two. Left standing, they would prevent the surrender in
        // later cases and make those pass for the wrong reason.
        Game().ListGod.clear();
        Game().Interlude = {};
    }
}

TEST_F(Strategists, WhoIsNeutralisedHasNoSkillAndNoLine) {
    Hide(Fighter.left, {"24"}, {0});
    Hide(Fighter.right, {"1"}, {100});
    int undone = 0;
    for (int trial = 0; trial < 400; ++trial) {
        // Both sides use the neutralising skill. Trials in which the left one does not succeed
        // prove nothing here and are skipped.
        Muster(24, 24);
        wise.Initialize();
        if (!war.Wise.left.IsHuajieSuccess) continue;
        ++undone;
        ASSERT_FALSE(war.Wise.right.IsHuajieSuccess || war.Wise.right.IsWiseSkillSuccess);
        ASSERT_THAT(wise.Items(Side::Right), IsEmpty());
        ASSERT_THAT(wise.m_HiddenAttributesWords, ElementsAre(StartsWith("敌方武将 廉颇 触发隐藏技能 墨守九距, ")));
    }
    // The first roll succeeds in 80 % and the second in 80 % of the rest, together 96 %, or 384 of
    // 400. The standard deviation is about 4, so 12 allows three of them.
    EXPECT_NEAR(undone, 384, 12) << "the strategist has a roll of 80 %, and then the general";
}

TEST_F(Strategists, OneHiddenSkillOfEachSourceWorksAndAtMostThreeAreTold) {
    Muster();
    war.RightArmy->Wise = "";
    General(Fighter.right).Weapon = "剑";
    // 999 brings nothing and 2 has a chance of 0, so 1 is the first to work. It ends the search,
    // and the 18 after it adds nothing: morale goes from 50 to 65.
    Hide(Fighter.right, {"", "999", "2", "1", "18"}, {100, 100, 0, 100, 100});
    // The item is a source of its own, so its 22 works beside the general's skill, but its 49 does
    // not come on top.
    Hide("剑", {"22", "49"}, {100});
    // A skill with no chance listed does not work, so nothing is told of him.
    Hide(Fighter.left, {"72"}, {});
    wise.Initialize();
    EXPECT_THAT(wise.m_HiddenAttributesWords, ElementsAre("我方武将 白起 触发隐藏技能 誓师, 开战时主将士气加15。",
                                                          "我方物品 剑 触发隐藏技能 激将, 本场主将武力加5。"));
    EXPECT_EQ(General(Fighter.right).Morale(), 65);

    wise.m_HiddenAttributesGeneralName = {"廉颇", "白起", "乐毅", "苏秦", "屈原"};
    wise.m_HiddenAttributesWords = {"a", "b", "c", "d", "e"};
    wise.ShowHiddenAttributesWord();
    EXPECT_THAT(wise.m_HiddenAttributesWords, IsEmpty()) << "they are told together";
    const std::string told = DialoguePanel::Instance()->m_text->GetText();
    // Two line breaks make three lines. The other two entries are dropped, not kept for later,
    // since the list is empty by now.
    EXPECT_EQ(std::ranges::count(told, '\n'), 2) << told;
}
