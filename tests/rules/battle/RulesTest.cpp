/*
 * Checks the battle rules with fixed inputs: where formations put men, what a blow or spell does,
 * which grid cell is found as a target, how quickly men act or flee, and what a banner reads. Most
 * dice results are passed in as plain numbers, so the rows can sit right on the edge of a rule;
 * only the blow strengths are really drawn at random. Formation results go through one helper that
 * folds a list of places into a short text, which makes a whole formation comparable as one
 * string. Rules with a one-time chance are called twice with the same flag, to show that the first
 * call changes what the second may do.
 */
#include "battle/men/Looks.h"
#include "battle/rules/Damage.h"
#include "battle/rules/Formations.h"
#include "battle/rules/Grid.h"
#include "battle/rules/Pace.h"
#include "tests/rules/Support.h"
#include "world/GeneralInfo.h"

#include <fmt/core.h>
#include <map>
#include <set>

namespace {

// From the enemy backwards, "456:2k 504:2+2k": so many on foot and mounted at that distance; `b` for the back block.
std::string Ranks(const std::vector<Place>& places) {
    // The key sorts by distance and then front before back, so the text comes out in a fixed order
    // whatever order the places have. A new rank starts with both counts at zero; index 0 counts
    // men on foot and index 1 mounted men.
    std::map<std::pair<int, bool>, std::array<int, 2>> ranks;
    for (const Place& place : places) ++ranks[{place.d, !place.isFront}][place.isCavalry];
    std::string text;
    for (const auto& [rank, men] : ranks) {
        text += fmt::format("{}{}{}:", text.empty() ? "" : " ", rank.first, rank.second ? "b" : "");
        // The plus appears only when both kinds share a rank: 2 and 2 give "2+2k", 4 mounted alone
        // give "4k".
        if (men[0]) text += fmt::format("{}{}", men[0], men[1] ? "+" : "");
        if (men[1]) text += fmt::format("{}k", men[1]);
    }
    return text;
}

TEST(Formations, StandInTheirRanks) {
    // Rows that leave out isDense get false. The counts in a text must add up to the men sent: for
    // 10 on foot and 4 mounted, "456:2k 504:2+2k 552:4 648b:4" holds 2+4+4 on foot and 2+2
    // mounted. In the dense 雁 and 钩 rows the ranks stand 24 apart instead of 48.
    const struct {
        const char* name;
        int foot, cavalry;
        const char* ranks;
        bool isDense;
    } cases[] = {
        {"方", 0, 0, ""},
        {"方", 10, 4, "456:2k 504:2+2k 552:4 648b:4"},
        {"none", 21, 0, "456:5 504:5 552:5 648b:4 696b:2"},
        {"方", 32, 0, "360:3 408:5 456:5 504:5 552:5 648b:4 696b:4 744b:1"},
        {"方", 38, 0, "360:5 408:5 456:5 504:6 552:6 648b:4 696b:4 744b:3"},
        {"方", 60, 40, "264:10k 312:10k 360:10k 408:10k 456:10 504:10 552:10 648b:10 696b:10 744b:10"},
        {"圆", 1, 0, "552b:1"},
        {"冲", 3, 0, "312:2 552b:1"},
        {"圆", 100, 0, "168:10 216:10 264:10 312:10 408b:4 456b:6 504b:9 552b:12 600b:11 648b:9 696b:6 744b:3"},
        {"箭", 2, 0, "504:1 696b:1"},
        {"锥", 30, 0, "360:3 408:6 456:6 504:3 696b:4 744b:4 792b:4"},
        {"雁", 0, 10, "408:1k 456:2k 504:2k 552:2k 696b:1k 744b:2k"},
        {"雁", 9, 1, "480:1k 504:2 528:2 552:2 648:1 672:2", true},
        {"玄", 28, 2, "264:1+2k 306:3 516:9 558:9 768b:3 810b:3"},
        {"鱼", 6, 0, "558:1 726:1 726b:4"},
        {"钩", 10, 5, "456:2k 480:1+1k 504:1+1k 528:1+1k 552:3 648b:2 696b:2", true},
    };
    for (const auto& [name, foot, cavalry, ranks, isDense] : cases) {
        EXPECT_EQ(Ranks(Formation(name, foot, cavalry, isDense)), ranks) << name;
    }
}

TEST(Formations, SpreadAcrossTheField) {
    // Keeps the order in which Formation returned the places, so the expectations fix the filling
    // order too: 0, 32, -32, 64, -64 fills a rank from the middle outwards. Sorting here would
    // lose that.
    const auto depthsAt = [](const std::vector<Place>& places, int d) {
        std::vector<int> depths;
        for (const Place& place : places)
            if (place.d == d) depths.push_back(place.z);
        return depths;
    };
    using testing::ElementsAre;
    EXPECT_THAT(depthsAt(Formation("方", 21, 0, false), 552), ElementsAre(0, 32, -32, 64, -64));
    // Dense order halves the gap between neighbours, from 32 to 16, with the same five men in the
    // rank.
    EXPECT_THAT(depthsAt(Formation("方", 21, 0, true), 552), ElementsAre(0, 16, -16, 32, -32));
    EXPECT_THAT(depthsAt(Formation("雁", 20, 10, false), 504), ElementsAre(-24, 48, 0, 24));
    EXPECT_THAT(depthsAt(Formation("玄", 20, 0, true), 558), ElementsAre(0, 12, -144, -132, 144, 156));
    EXPECT_THAT(depthsAt(Formation("鱼", 20, 0, false), 222), ElementsAre(0, 80, -80, 160, -160));
    EXPECT_THAT(depthsAt(Formation("钩", 20, 10, false), 552), ElementsAre(0, -32, 32, -64, 64, -96, 96));
    EXPECT_THAT(depthsAt(Formation("钩", 20, 10, false), 216), ElementsAre(-112, 96));
    EXPECT_THAT(depthsAt(Formation("钩", 60, 40, false), 408), ElementsAre(-160, 128, -128, 96, -96, 64));
    EXPECT_THAT(depthsAt(Formation("钩", 10, 5, true), 456), ElementsAre(-24, 16));
}

TEST(Formations, PlaceEveryManAsWhatHeIs) {
    // Tries every size from 0 to 210 with no, a third, about three quarters and only cavalry; 10
    // men give 0, 3, 8 and 10 mounted. Above 100 men the dense order is used. The first mismatch
    // ends the test, since the rest would likely repeat it.
    for (const char* name : {"方", "圆", "锥", "雁", "玄", "鱼", "钩"})
        for (int men = 0; men <= 210; ++men)
            for (int cavalry : {0, men / 3, men - men / 4, men}) {
                const std::vector<Place> places = Formation(name, men - cavalry, cavalry, men > 100);
                ASSERT_EQ(std::ssize(places), men) << name;
                ASSERT_EQ(std::ranges::count(places, true, &Place::isCavalry), cavalry) << name << men;
            }
}

constexpr Wound Parried, Killed{Wound::Kills};
constexpr Wound Hurt(int damage) {
    return {Wound::Hurts, damage};
}

TEST(Damage, OfAGeneralsBlow) {
    // Rows come in pairs around a limit. An even match lands on a roll of 60 and is parried on 61;
    // a strength lead of 45 moves the limit to 80, and -45 to 40. Killing outright needs a lead
    // above 20, and its own roll must stay low: at a lead of 101, 19 kills and 20 only hurts. A
    // parried blow, or one with isGod set, leaves the chance unspent.
    const struct {
        Threat threat;
        int roll, killRoll;
        Wound wound;
        bool spendsTheRisk;
    } cases[] = {
        {{}, 60, 0, Hurt(7), true},
        {{}, 61, 0, Parried, false},
        {{.strengthLead = 45}, 80, 0, Hurt(7), true},
        {{.strengthLead = 45}, 81, 0, Parried, false},
        {{.strengthLead = -45}, 40, 0, Hurt(7), true},
        {{.strengthLead = -45}, 41, 0, Parried, false},
        {{.cityDefense = 39999}, 0, 0, Hurt(10), true},
        {{.cityDefense = 500000}, 0, 0, Hurt(17), true},
        {{.strengthLead = 20, .allowsSeckill = true}, 0, 0, Hurt(7), true},
        {{.strengthLead = 21, .allowsSeckill = true}, 0, 4, Killed, true},
        {{.strengthLead = 50, .allowsSeckill = true}, 0, 5, Hurt(7), true},
        {{.strengthLead = 51, .allowsSeckill = true}, 0, 9, Killed, true},
        {{.strengthLead = 101, .allowsSeckill = true}, 0, 19, Killed, true},
        {{.strengthLead = 101, .allowsSeckill = true}, 0, 20, Hurt(7), true},
        {{.strengthLead = 101, .isGod = true, .allowsSeckill = true}, 0, 0, Hurt(7), false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        bool isRolled = false;
        EXPECT_EQ(WoundByGeneral(one.threat, 7, one.roll, one.killRoll, isRolled), one.wound);
        EXPECT_EQ(isRolled, one.spendsTheRisk);
        // The flag still holds what the first call left in it. Even the best killing roll, 0, must
        // not kill once the chance is spent.
        EXPECT_NE(WoundByGeneral(one.threat, 7, one.roll, 0, isRolled), Killed) << "a second time";
    }
}

TEST(Damage, OfSoldiersAndSpells) {
    EXPECT_EQ(WoundBySoldier({}, 29), Parried);
    EXPECT_EQ(WoundBySoldier({.intellect = 10}, 30), Hurt(1));
    EXPECT_EQ(WoundBySoldier({.intellect = 170}, 30), Hurt(5));
    EXPECT_EQ(WoundBySoldier({.intellect = 170, .hasStrongSoldiers = true}, 30), Hurt(7));
    EXPECT_EQ(WoundBySoldier({.intellect = 70, .cityDefense = 90000, .soldierStrength = 1, .difficulty = 2}, 30),
              Hurt(8));

    // With a lead of 50, a roll of 9 kills at first and then does the plain 30. A roll that misses
    // the kill adds damage instead, on both casts: 38 for a lead of 69 and a roll of 10.
    const struct {
        int lead, roll;
        Wound first, later;
    } spells[] = {{9, 0, Hurt(30), Hurt(30)},   {10, 6, Killed, Hurt(30)},    {49, 7, Hurt(34), Hurt(34)},
                  {50, 9, Killed, Hurt(30)},    {69, 10, Hurt(38), Hurt(38)}, {70, 14, Killed, Hurt(30)},
                  {99, 15, Hurt(42), Hurt(42)}, {100, 19, Killed, Hurt(30)},  {100, 20, Hurt(50), Hurt(50)}};
    for (const auto& [lead, roll, first, later] : spells) {
        // Declared outside the inner loop so that the second cast sees the chance already used.
        bool isRolled = false;
        for (const Wound& wound : {first, later})
            EXPECT_EQ(WoundByMagic({.intellectLead = lead, .allowsSeckill = true}, 30, roll, isRolled), wound) << lead;
    }

    EXPECT_TRUE(Avoids(AvoidChance(40), 1, 59));
    EXPECT_FALSE(Avoids(AvoidChance(40), 1, 60));
}

TEST(Damage, AWeakGeneralNeverHeals) {
    std::set<int> weak, strong;
    // Two hundred draws make it likely that each possible value turns up. The sets drop repeats
    // and sort, so the checks below fail both on a missing value and on one out of range, such as
    // a negative blow.
    for (int i = 0; i < 200; ++i) weak.insert(RollBlow(12, false)), strong.insert(RollBlow(96, true));
    EXPECT_THAT(weak, testing::ElementsAre(0, 1, 2, 3));
    EXPECT_THAT(strong, testing::ElementsAre(8, 9, 10));
}

TEST(Grid, MapsPlacesToCells) {
    EXPECT_EQ(Grid::CellOf({1100, 0, 200}), (Cell{183, 50}));
    // A float this large can't be converted to int without undefined behaviour, so it has to be
    // limited first; it lands in the last column, 183. Positions past the low edges give -1
    // instead of being pulled in.
    EXPECT_EQ(Grid::CellOf({1e30f, 0, 0}), (Cell{183, 25}));
    EXPECT_EQ(Grid::CellOf({-1111, 0, -207}), (Cell{0, 0}));
    EXPECT_EQ(Grid::CellOf({-1112, 0, -208}), (Cell{-1, -1}));
    // NaN compares false with everything, so a plain range check could let it through; a negative
    // column marks it as outside.
    EXPECT_LT(Grid::ColumnOf(NAN), 0);
}

TEST(Grid, FindsATargetBehindBeforeOneAhead) {
    Grid grid;
    // Captures the grid by reference, so each call searches it as it stands after the latest Put.
    const auto target = [&] { return grid.FindTarget(Side::Left, {50, 20}); };
    grid.Put({51, 20}, {}, Side::Right, true);  // in his own row
    grid.Put({52, 26}, {}, Side::Right, true);  // too far aside
    grid.Put({53, 21}, {}, Side::Right, false); // a general
    grid.Put({44, 21}, {}, Side::Right, true);  // too far behind
    grid.Put({183, 21}, {}, Side::Right, true);
    EXPECT_EQ(target(), std::nullopt);
    // Earlier cells stay filled, so each new one must beat all before it, and the order matters. A
    // nearer column wins, then a row closer to his own; 22 beats 18 though both are two rows off.
    // Last, a man five columns behind beats everyone ahead.
    for (Cell better : {Cell{182, 21}, {60, 15}, {60, 18}, {60, 22}, {45, 25}}) {
        grid.Put(better, {}, Side::Right, true);
        EXPECT_EQ(target(), better);
    }
    // A man of the searcher's own side takes over that cell, so the search falls back to the best
    // one ahead.
    grid.Put({45, 25}, {}, Side::Left, true);
    EXPECT_EQ(target(), (Cell{60, 22}));
}

TEST(Pace, OfASoldiersBlows) {
    EXPECT_FLOAT_EQ(SoldierCoolDown(2, 40, 0, 3), 2.8f);
    EXPECT_FLOAT_EQ(SoldierCoolDown(2, -40, 2, 0), 1.2f);
    EXPECT_FLOAT_EQ(SoldierCoolDown(2, std::nullopt, 2, 0), 1);
    EXPECT_FLOAT_EQ(SoldierCoolDown(2, 0, 1, 5), 1);
}

TEST(Pace, OfMenWhoLoseHeart) {
    for (const auto& [morale, seconds] :
         {std::pair{60, 0}, {59, 10}, {50, 10}, {49, 8}, {30, 8}, {29, 4}, {10, 4}, {9, 2}, {1, 2}, {0, 1}})
        EXPECT_EQ(FlightPeriod(morale).value_or(0), seconds) << morale;
    // Numbers are cut to whole men, so three soldiers at level 1 lose none and four lose one.
    // Level 4 takes a single man of 100, far fewer than the 30 of level 3.
    for (const auto& [level, soldiers, fleeing] :
         {std::tuple{1, 3, 0}, {1, 4, 1}, {2, 19, 3}, {3, 100, 30}, {4, 100, 1}})
        EXPECT_EQ(PanicCount(level, soldiers), fleeing) << level;
}

TEST(Pace, OfTheSwordGauge) {
    // The gauge stays within 0 and 100: 99 stops at 100, and 1 stops at 0 while leaving, where 100
    // drops by 3. A heavy ReduceSword can halt the filling but doesn't drain it, so 50 stays 50.
    const struct {
        int strength, intellect;
        WiseFlags skills;
        bool isLeaving;
        float from, to;
    } cases[] = {{90, 120, {}, false, 50, 56},
                 {200, 0, {.AddSword = 2}, false, 50, 60},
                 {15, 0, {.ReduceSword = -3}, false, 50, 50},
                 {90, 0, {}, false, 99, 100},
                 {90, 0, {}, true, 100, 97},
                 {90, 0, {}, true, 1, 0}};
    for (const auto& one : cases) {
        GeneralInfo general;
        general.Strength = one.strength;
        general.Intellect = one.intellect;
        EXPECT_FLOAT_EQ(FilledSword(one.from, general, one.skills, one.isLeaving, 1), one.to) << &one - cases;
    }
}

TEST(Banner, MakesNoKingOfAGeneral) {
    // A banner normally shows the surname, which may have two characters, as in 公孙. 王陵 and 侯嬴 stay
    // whole because 王 or 侯 alone would read as "king" or "marquis", while a closing title such as
    // 君 or 王 is dropped.
    for (const auto& [name, banner] : {std::pair("白起", "白"),
                                       {"公孙衍", "公孙"},
                                       {"春申君", "春申"},
                                       {"王陵", "王陵"},
                                       {"侯嬴", "侯嬴"},
                                       {"宋康王", "宋"}}) {
        GeneralInfo general;
        general.Name = name;
        EXPECT_EQ(BannerName(general), banner);
    }
}

} // namespace
