/*
 * Checks how a general is built from his table row, grows, wears or uses up items, learns skills
 * and is named or sorted in lists. Constructors and item use look rows up by name, so a row goes
 * into the shared tables before anything acts on it. Tests that need lords, cities or a stock
 * begin with FoundRealm; it clears the tables, so their own rows go in afterwards. The rest work
 * on a bare GeneralInfo or on free functions.
 */
#include "tests/rules/world/Realm.h"
#include "world/EraInPlay.h"
#include "world/Gauges.h"
#include "world/GeneralNames.h"
#include "world/ItemValue.h"
#include "world/WorldScreens.h"

#include <climits>

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;
using Tables = LuaDataManager;

namespace {

GeneralInfo FromRow(DataGeneral row) {
    row.NAME = "New";
    EraInPlay::Tables().General.Put(row);
    return GeneralInfo("New");
}

// Qin's stock is where Bai takes the item from, so it is stocked before he tries it. A refused
// item stays there.
Outcome Use(const DataItem& item) {
    Tables::Item.Put(item);
    King("Qin").ObjectsAdd(item.Name);
    return General("Bai").TryUseItem(item.Name);
}

Bonus FiguresOf(const GeneralInfo& general) {
    return {general.Strength, general.Intellect, general.BaseHP, general.BaseMP};
}

} // namespace

TEST(General, ComesFromHisRowWithWhatIsUnknownRepaired) {
    FoundRealm();
    Tables::Item.Put({.Name = "jade", .TYPE = "JEWEL_THING", .INT = "5"});
    const GeneralInfo general = FromRow({.STR = "70",
                                         .INT = "90",
                                         .BaseHP = "100",
                                         .BaseMP = "40",
                                         .BaseEXP = "800",
                                         .Weapon = "lost",
                                         .Thing = "jade",
                                         .BattleArray = "square",
                                         .UseBattleArray = "wedge",
                                         .Force = "chariot",
                                         .UseForce = "bow",
                                         .SKILL = "7, 23,9,999,12,40,5"});
    // Experience 800 makes him level 4, two above the lowest level of 2. Each of the two adds 1 HP
    // and, at intellect 90, 2 MP: 100 + 2 and 40 + 4. The other 5 intellect comes from the jade.
    EXPECT_THAT(FiguresOf(general), FieldsAre(70, 95, 102, 44));
    // Current HP stays at 100 under the raised maximum. Men come at five a level: 4 * 5 = 20.
    EXPECT_THAT(std::tuple(general.Level, general.CurHP(), general.SoldierCur()), FieldsAre(4, 100, 20));
    EXPECT_THAT(std::tie(general.Weapon, general.Horse, general.Thing), FieldsAre("stick", "nag", "jade"));
    EXPECT_THAT(general.BattleArray, ElementsAre("square", "wedge"));
    EXPECT_THAT(general.Force, testing::IsSubsetOf({"spear", "bow"}));
    EXPECT_THAT(general.Skill, ElementsAre(23, 40));
    EXPECT_THAT(general.SkillLevel, ElementsAre(1, 12));
    EXPECT_THAT(general.WiseSkill, ElementsAre(11));
    EXPECT_THAT(general.Type, testing::AllOf(testing::Ge(1), testing::Le(4)));
}

TEST(General, StaysOutOfPlayWithoutAnOwnedCity) {
    FoundRealm();
    // Song exists but nobody holds it. A row without a city reports no error, so three rows give
    // two messages.
    for (const char* city : {"", "Atlantis", "Song"}) EXPECT_EQ(FromRow({.CITY = city, .Status = "登"}).Status, "未");
    EXPECT_THAT(TakeErrors(), ElementsAre("City not found: Atlantis", "generalInfo: New ,City: Song"));
}

TEST(General, CloneHasTheFiguresButNotTheGrowthOrTheLists) {
    FoundRealm();
    General("Bai").SetLevel(12);
    General("Bai").SetCurHP(1);
    GeneralInfo child;
    child.Clone("Bai");
    child.Force.push_back("bow");
    EXPECT_THAT(std::tuple(child.Level, child.BaseHP, child.CurHP(), child.SoldierCur(), child.King()),
                FieldsAre(12, 100, 100, 60, ""));
    EXPECT_THAT(General("Bai").Force, ElementsAre("spear"));
}

TEST(Growth, LevelsFollowTheTableOfExperience) {
    for (auto [level, needed] : {std::pair{1, 0}, {2, 200}, {3, 377}, {4, 771}, {5, 1302}, {10, 6012}, {151, 9999999}})
        EXPECT_EQ(GeneralInfo::GetLevelExperience(level), needed);
    // This lookup wants more than the figure: 377 is still level 2, 378 is level 3. Results stay
    // within 2 and 150.
    for (auto [experience, level] : {std::pair{0, 2}, {377, 2}, {378, 3}, {772, 4}, {INT_MAX, 150}})
        EXPECT_EQ(GeneralInfo::GetLevel(experience), level);

    FoundRealm();
    GeneralInfo& bai = General("Bai");
    // 327 is 50 short of the 377 for level 3. While IsLevelUp is false the experience is kept but
    // the level waits until CheckIsLevelUp applies it. Here, unlike in GetLevel, reaching the
    // figure exactly counts.
    bai.Experience = 327;
    Game().IsLevelUp = false;
    bai.AddExperience();
    EXPECT_EQ(bai.Level, 2);
    Game().IsLevelUp = true;
    bai.CheckIsLevelUp();
    EXPECT_EQ(bai.Level, 3) << "reaching the figure is enough";
    // Experience stops at INT_MAX instead of overflowing, the level stops at 150, and each of the
    // 148 levels above 2 has added 1 HP.
    for (int battle = 0; battle < 3000; ++battle) bai.AddExperience();
    EXPECT_THAT(std::tuple(bai.Level, bai.Experience, bai.BaseHP), FieldsAre(150, INT_MAX, 100 + 148));

    bai.Level = INT_MIN;
    bai.Experience = -50;
    bai.AddExperience();
    EXPECT_THAT(bai.Level, testing::AllOf(testing::Ge(0), testing::Le(2))) << "no climb from the depths";
}

TEST(Growth, GathersTenthsByRowOrByGift) {
    FoundRealm();
    // The row counts tenths per level, and the fraction is dropped after the levels are summed: 3
    // * 25 = 75 tenths give 7 HP, 3 * 4 = 12 give 1 strength.
    Tables::GeneralLevelUp.Put({.Name = "Bai", .HP = 25, .Strength = 4});
    General("Bai").AddLevelUp(3);
    EXPECT_THAT(FiguresOf(General("Bai")), FieldsAre(51, 50, 107, 40));

    // Without a row of his own, his intellect sets the MP gain. Ten levels turn tenths into whole
    // points: 15 tenths a level give 15.
    for (auto [gift, gain] : {std::pair{70, 10}, {71, 15}, {89, 15}, {90, 20}, {100, 25}, {110, 30}}) {
        GeneralInfo general;
        general.Intellect = gift;
        general.AddLevelUp(10);
        EXPECT_EQ(general.BaseMP, gain);
    }
}

TEST(Growth, LevelsAddRoomForMenAndThenMountThem) {
    // Room grows by five men a level up to 100, or 200 when doubled. Beyond that, foot places turn
    // into mounted ones: level 25 would make 125, so 25 of the 100 are mounted. At level 41 the
    // surplus of 105 is cut to 100.
    const struct {
        bool doubled;
        int from, to, soldierMax, soldiers, knightMax, knights;
    } cases[] = {
        {false, 10, 20, 100, 50, 0, 0},  {false, 20, 25, 75, 75, 25, 25}, {false, 10, 35, 25, 25, 75, 25},
        {false, 20, 41, 0, 0, 100, 100}, {true, 20, 40, 200, 100, 0, 0},  {true, 40, 50, 150, 150, 50, 50},
    };
    for (const auto& [doubled, from, to, soldierMax, soldiers, knightMax, knights] : cases) {
        Game().IsSoldierDouble = doubled;
        GeneralInfo general;
        general.SetLevel(from);
        // 999 is cut to the room at the starting level. Gaining levels adds no men: the 50 from
        // level 10 fill the 25 foot places at level 35, and the other 25 ride.
        general.SetSoldierCur(999);
        general.SetLevel(to);
        EXPECT_THAT(std::tuple(general.SoldierMax, general.SoldierCur(), general.KnightMax, general.KnightCur()),
                    FieldsAre(soldierMax, soldiers, knightMax, knights));
    }
}

TEST(Items, EnchantmentAndPracticeFollowTheItem) {
    FoundRealm();
    GeneralInfo& bai = General("Bai");
    Game().SetEnchantNum("Bai", "sword", 3);
    ASSERT_TRUE(Use({.Name = "sword", .TYPE = "JEWEL_WEAPON", .STR = "25", .MaxHP = "2"}));
    EXPECT_THAT(King("Qin").GetObjects(), ElementsAre("stick"));
    int points = 0;
    // Practice stops at 100, so 120 uses earn 10 strength, one for every ten that count.
    for (int battle = 0; battle < 120; ++battle) points += bai.AddUseTime("sword", 1);
    EXPECT_EQ(points, 10);
    const Bonus armed = FiguresOf(bai);
    EXPECT_THAT(armed, FieldsAre(50 + 25 + 7 + 10, 50, 102, 40));
    EXPECT_EQ(Game().DataManager.GetItemUseTimeAndEnchant("Bai", "sword"),
              "\n强化+3,武力+7,体力+0\n熟练度+100,武力+10");

    // Laying the sword down lowers the maximum to 100 and the current HP with it. Enchantment and
    // practice stop counting too, but are remembered for when he takes it up again.
    bai.SetCurHP(102);
    ASSERT_TRUE(bai.TryUseItem("stick"));
    EXPECT_THAT(FiguresOf(bai), FieldsAre(50, 50, 100, 40));
    EXPECT_EQ(bai.CurHP(), 100);
    ASSERT_TRUE(bai.TryUseItem("sword"));
    EXPECT_EQ(FiguresOf(bai), armed);
    EXPECT_FALSE(bai.TryUseItem("sword"));

    ASSERT_TRUE(Use({.Name = "jade", .TYPE = "JEWEL_THING"}));
    EXPECT_THAT(King("Qin").GetObjects(), ElementsAre("stick")) << "an empty slot gives nothing back";
}

TEST(Items, TeachOnceAndAreUsedUpOnlyThen) {
    FoundRealm();
    Tables::LanguageUIText.Put({.ID = 94, .CN = "学会"});
    // 1040 means row 40 of Magic, while a plain 23 means row 23 of Wise.
    const std::pair<DataItem, const char*> cases[] = {{{.Force = "2"}, "学会 Archers"},
                                                      {{.Battle = "2"}, "学会 Wedge"},
                                                      {{.Skill = "23"}, "学会 ruse23"},
                                                      {{.Skill = "1040"}, "学会 magic40"}};
    for (auto [book, line] : cases) {
        book.Name = line;
        book.TYPE = "JEWEL_MISC";
        EXPECT_THAT(Use(book), FieldsAre(true, line));
        EXPECT_THAT(Use(book), FieldsAre(false, "不可重复学习!"));
        EXPECT_EQ(King("Qin").GetObjectsNum(line), 1);
    }
    EXPECT_THAT(General("Bai").GetSkills(), ElementsAre(40, 11));
    EXPECT_THAT(General("Bai").GetWiseSkill(), ElementsAre(23, 11));
    EXPECT_FALSE(Use({.Name = "riddle", .TYPE = "JEWEL_MISC", .Skill = "999"}));
}

TEST(Items, WhoHasLearntSaysWhetherHeWillUseIt) {
    FoundRealm();
    std::string situation;
    WorldScreens::Instance().inform = [&](const std::string&, const std::string&, const std::string& said) {
        situation = said;
    };
    // Bai already knows skill 11 and three skills go into battle, so 52, his fourth, waits in
    // reserve. The bow waits because he fights with the spear.
    const std::tuple<const char*, DataItem, const char*> cases[] = {{"second", {.Skill = "1023"}, "Learnt"},
                                                                    {"third", {.Skill = "1040"}, "Learnt"},
                                                                    {"fourth", {.Skill = "1052"}, "LearntInReserve"},
                                                                    {"troops", {.Force = "2"}, "LearntInReserve"}};
    for (auto [name, book, said] : cases) {
        book.Name = name;
        book.TYPE = "JEWEL_MISC";
        Tables::Item.Put(book);
        King("Qin").ObjectsAdd(name);
        ASSERT_TRUE(General("Bai").UseItem(name));
        EXPECT_EQ(situation, said) << name;
    }
}

TEST(Items, PotionsHealAndRefusalsAreShown) {
    FoundRealm();
    GeneralInfo& bai = General("Bai");
    bai.SetCurHP(80);
    bai.SetTired(30);
    ASSERT_TRUE(Use({.Name = "wine", .TYPE = "JEWEL_MISC", .HP = "50", .Spirit = "5", .Tire = "40"}));
    EXPECT_THAT(std::tuple(bai.CurHP(), bai.Morale(), bai.Tired()), FieldsAre(100, 85, 0));
    EXPECT_THAT(King("Qin").GetObjects(), IsEmpty());

    Tables::LanguageUIText.Put({.ID = 73, .CN = "需要等级"});
    // Bai is of level 2. The halberd was never stocked, yet the refusal names the level. UseItem
    // shows the text that TryUseItem would hand back.
    Tables::Item.Put({.Name = "halberd", .TYPE = "JEWEL_WEAPON", .Level = "9"});
    std::string shown;
    WorldScreens::Instance().showMessage = [&](const std::string& text) { shown = text; };
    EXPECT_FALSE(bai.UseItem("halberd"));
    EXPECT_EQ(shown, "需要等级 9");
}

TEST(Skills, ThreeGoIntoBattleAndTheFirstTitleFits) {
    GeneralInfo general;
    general.Skill = {11, 23, 40, 52};
    general.SkillLevel = {1, 1, 5, 9};
    general.UseSkill = {11, 23, 52};
    general.Level = 8;
    EXPECT_THAT(general.GetSkills(), ElementsAre(11, 23, 40));
    general.Level = 9;
    EXPECT_THAT(general.GetSkills(), ElementsAre(11, 23, 52));
    // With only two chosen, the answer is the last three he knows, so 11 drops out although it is
    // among the chosen.
    general.UseSkill.pop_back();
    EXPECT_THAT(general.GetSkills(), ElementsAre(23, 40, 52));

    // Rows are tried in order. Marshal fails on strength, which is 0 here; Colonel fits at level 9
    // and wins over Captain, which asks nothing but comes later.
    Tables::GeneralPromotion.Put({.Title = "Marshal", .Level = 5, .Strength = 1});
    Tables::GeneralPromotion.Put({.Title = "Colonel", .Level = 9});
    Tables::GeneralPromotion.Put({.Title = "Captain"});
    general.GetTitle();
    EXPECT_EQ(general.Title, "Colonel");
}

TEST(GeneralNames, SortByAnyColumn) {
    FoundRealm();
    General("Bai").Level = General("Wang").Level = 5;
    General("Qin").Level = 3;
    General("Wang").Thing = "玉璧";
    General("Li").Thing = "兵法";
    // Levels sort downwards. Generals without a thing come last, ordered by name, and the unknown
    // key "?" gives the same order as "thing".
    const std::pair<const char*, Names> cases[] = {{"level", {"Bai", "Wang", "Qin", "Li"}},
                                                   {"NAME", {"Bai", "Li", "Qin", "Wang"}},
                                                   {"thing", {"Li", "Wang", "Bai", "Qin"}},
                                                   {"?", {"Li", "Wang", "Bai", "Qin"}}};
    for (const auto& [key, sorted] : cases) {
        Names names = {"Qin", "Bai", "Wang", "Li"};
        Utility::SortGenerals(names, key);
        EXPECT_EQ(names, sorted) << key;
    }
    EXPECT_THAT(Utility::SortByChines({"赵括", "李牧", "白起", "廉颇", "李", "abc", "樗里疾", "啊"}),
                ElementsAre("樗里疾", "abc", "啊", "白起", "李", "李牧", "廉颇", "赵括"));
    // A Chinese character gives 200 plus the place of its pinyin initial, counted from 0: 击, read
    // with j, gives 209. Characters the lookup cannot place give 0.
    for (auto [character, code] :
         {std::pair{U'a', 65}, {U'啊', 200}, {U'击', 209}, {U'挖', 222}, {U'座', 225}, {U'，', 0}, {U'蹻', 0}})
        EXPECT_EQ(Utility::GetSpellByOneChar(character), code);
}

TEST(GeneralNames, ShortFormsMarksAndSeparators) {
    Tables::GeneralShortName.Put({"秦昭襄王", "秦昭王"});
    EXPECT_EQ(Utility::GetGeneralShortName("秦昭襄王"), "秦昭王");
    EXPECT_EQ(Utility::GetGeneralNameFromShortName("秦昭王"), "秦昭襄王");
    EXPECT_EQ(Utility::GetGeneralShortName("白起"), "白起");

    Tables::Wise.Put({.Sequence = "1", .WiseLevel = "2", .NAME = "伏兵"});
    Tables::Wise.Put({.Sequence = "2", .WiseLevel = "3", .NAME = "围魏救赵"});
    // Four spaces pad the two-character name to the width of a four-character one, so the marks
    // line up.
    EXPECT_EQ(Utility::GetWiseSkillName(1), "伏兵    <color=green>(中)</color>");
    EXPECT_EQ(Utility::GetWiseSkillName(2), "围魏救赵<color=green>(高)</color>");

    EXPECT_TRUE(Utility::IsFreeOfSeparators("白起，武安君"));
    for (const char* name : {"白,起", "白|起", "白\n起"}) EXPECT_FALSE(Utility::IsFreeOfSeparators(name));
}

TEST(Gauges, KeepWhatHappensWhileTheyRun) {
    FoundRealm();
    const GeneralPtr general = DataManager::Instance().GetGeneralInfo("Bai");
    general->BaseHP = general->BaseMP = 100;
    general->SetCurHP(50);
    general->SetCurMP(50);
    // The gain is cut to the 50 that fit. The 30 lost halfway must survive, 50 + 50 - 30 = 70, so
    // the gauge adds to the current value rather than setting it.
    Utility::AddGeneralHP(general, 500);
    Utility::ReduceGeneralMP(general, 10);
    Utility::ReduceGeneralMP(general, 15);
    // A negative loss is ignored: 50 - 10 - 15 = 25.
    Utility::ReduceGeneralMP(general, -51);
    RunSeconds(0.5f);
    general->SetCurHP(general->CurHP() - 30);
    RunSeconds(0.5f);
    EXPECT_EQ(general->CurHP(), 70);
    EXPECT_EQ(general->CurMP(), 25);

    // A general who falls to 0 while a gauge runs is not raised again by the rest of it.
    Utility::AddGeneralHP(general, 30);
    general->SetCurHP(0);
    RunSeconds(1);
    EXPECT_EQ(general->CurHP(), 0);
}
