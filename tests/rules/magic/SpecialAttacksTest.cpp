/*
 * Checks special attacks from the rules up to the running battle: how likely they are, who has
 * which, what a hit does, and when one may be released. The first two tests need only data. The
 * others use the Casting battlefield, start an attack through MagicExtendControl or the battle's
 * port, and let time pass before they compare both generals. HP and MP are set after Begin,
 * because Begin fills them up.
 */
#include "magic/rules/SpecialAttacks.h"
#include "battle/BattlePorts.h"
#include "magic/MagicExtendControl.h"
#include "magic/Piece.h"
#include "tests/rules/magic/Casting.h"

using testing::ElementsAre;
using testing::IsEmpty;
using SpecialAttack = Casting;

TEST(SpecialAttacks, NeedALeadInPowerAndInIntellect) {
    const struct {
        // Against an intellect of 60, a lead of 20 gives nothing, while 21 gives a chance of 10
        // and a cool-down of 9. A lead of 150 gives 30 and 3. An enemy strength of 190 takes away
        // the chance that a lead of 35 would bring, unless intellect alone decides.
        int intellect, enemyIntellect, enemyStrength;
        bool byIntellect;
        int chance, coolDown;
    } cases[] = {{80, 60, 50, false, 0, 9},   {81, 60, 50, false, 10, 9},  {105, 60, 50, false, 15, 8},
                 {210, 60, 50, false, 30, 3}, {261, 60, 50, false, 35, 3}, {95, 60, 190, false, 0, 9},
                 {95, 60, 190, true, 10, 0}};
    for (const auto& [intellect, enemyIntellect, enemyStrength, byIntellect, chance, coolDown] : cases) {
        GeneralInfo own, enemy;
        own.Intellect = intellect, enemy.Intellect = enemyIntellect, enemy.Strength = enemyStrength;
        EXPECT_EQ(SpecialAttacks::Chance(own, enemy, byIntellect), chance) << intellect;
        EXPECT_EQ(SpecialAttacks::CoolDown(own, enemy, byIntellect), coolDown) << intellect;
    }
}

TEST(SpecialAttacks, ComeFromTheManHisItemsAndOnlyThenHisTitle) {
    FoundRealm();
    for (int id : {1, 2, 3, 4}) LuaDataManager::MagicExtend.Put({.Sequence = id});
    LuaDataManager::GeneralPromotion.Put({.Title = "Marshal", .MagicExtend = 4});
    General("Bai").Title = "Marshal";
    // A title by itself gives nothing. It adds its attack only once the man or an item of his has
    // one.
    EXPECT_THAT(SpecialAttacks::Of(General("Bai")), IsEmpty());
    LuaDataManager::ObjectMagicExtend.Put({.Name = "nag", .Magic = {0, 2, 99}});
    // Of the item's 0, 2 and 99 only the 2 has a row, and the title's 4 now follows it.
    EXPECT_THAT(SpecialAttacks::Of(General("Bai")), ElementsAre(2, 4));
    LuaDataManager::GeneralMagicExtend.Put({.Name = "Bai", .Magic = {1, 2}});
    Game().GeneralMustKillMagic.Set("Bai", 3);
    // The order is the man's own, his item's, the one set in the game, and his title's. The 2
    // comes from two sources and is kept twice.
    EXPECT_THAT(SpecialAttacks::Of(General("Bai")), ElementsAre(1, 2, 2, 3, 4));
}

TEST_F(SpecialAttack, DoesWhatItsRowSaysAtEachHit) {
    constexpr int Once = 301, Twice = 302, Unknown = 999, Blank = 998;
    const struct {
        int attrib, hit;
        // He starts with 100 and 10, the enemy with 1000 and 10, and a hit is worth 30. Attribute
        // 4 with two hits gives 100 + 60 and 1000 - 60. Attribute 5 takes the enemy's MP from 10
        // to 0, not below, and still restores the full 30 HP.
        std::array<int, 4> after; // his HP and MP, the enemy's
        bool killsMen = false;
    } cases[] = {{0, Once, {100, 10, 970, 10}},  {0, Twice, {100, 10, 940, 10}},      {0, Blank, {100, 10, 1000, 10}},
                 {2, 0, {130, 10, 1000, 10}},    {1, Once, {100, 10, 970, 10}, true}, {3, Unknown, {100, 40, 1000, 10}},
                 {4, Twice, {160, 10, 940, 10}}, {5, Once, {130, 10, 1000, 0}},       {6, Once, {100, 10, 1000, 10}}};
    // This row exists but names no hit, so nothing happens, whereas an ID without a row still
    // counts as one hit.
    LuaDataManager::MagicExtendAnimConfig.Put({.ID = Blank});
    for (const auto& [attrib, hit, after, killsMen] : cases) {
        LuaDataManager::MagicExtend.Put({.Sequence = 1, .Attack = 30, .Attrib = attrib, .Release = 102, .Hit = hit});
        Begin(Side::Left, 100, 60);
        Own().SetCurHP(100), Own().SetCurMP(10), Enemy().SetCurMP(10);
        MagicExtendControl::Instance().Show(Side::Left, 1);
        EXPECT_EQ(Caster().State(), ManState::MagicExtend);
        RunSeconds(2);
        EXPECT_EQ((std::array{Own().CurHP(), Own().CurMP(), Enemy().CurHP(), Enemy().CurMP()}), after) << attrib;
        EXPECT_EQ(Enemy().Men() < 100, killsMen);
        EXPECT_EQ(Caster().State(), ManState::Idle);
        EXPECT_EQ(CountBelow<Piece>(), 0);
    }
}

TEST_F(SpecialAttack, DoesWhatThePlayerReads) {
    for (int id : LuaDataManager::MagicExtend.Keys()) {
        const std::string text = LuaDataManager::Message.At("Special" + std::to_string(id)).Value;
        // Gives 1 or 0, so that a phrase can switch a term of the sums below on or off.
        const auto says = [&text](const char* words) { return int(text.find(words) != text.npos); };
        const int power = LuaDataManager::MagicExtend.At(id).Attack, hits = 1 + says("两击") + 2 * says("三击");
        Begin(Side::Left, 100, 60);
        Own().SetCurHP(500), Own().SetCurMP(100);
        MagicExtendControl::Instance().Show(Side::Left, id);
        RunSeconds(4);
        // Only the enemy's lost HP is multiplied by the hits: a power of 30 struck twice leaves
        // 1000 - 60 = 940, while recovery counts once.
        const std::array told{500 + says("自己回复体力") * power, 100 + says("自己回复技力") * power,
                              FullHP - (says("伤敌将体力") + says("伤其体力")) * hits * power,
                              FullMP - says("夺敌将技力") * power};
        EXPECT_EQ((std::array{Own().CurHP(), Own().CurMP(), Enemy().CurHP(), Enemy().CurMP()}), told) << id << text;
        EXPECT_EQ(Enemy().Men() < 100, says("身边的士卒")) << id << text;
    }
}

TEST_F(SpecialAttack, GoesTheSameWayHoweverLongItIsHeld) {
    for (int id : LuaDataManager::MagicExtend.Keys()) {
        std::string facts[2];
        for (bool isHeld : {false, true}) {
            Begin(Side::Left, 50, 60);
            // Both runs start from the same seed, so holding the attack is the only difference
            // between them.
            Random::SeedAll(1);
            MagicExtendControl::Instance().Show(Side::Left, id);
            facts[isHeld] = FactsAfterwards(isHeld);
        }
        EXPECT_EQ(facts[0], facts[1]) << id;
    }
}

TEST_F(SpecialAttack, ComesOnlyWithinReachAndAfterItsCoolDown) {
    Names banners;
    BattlePorts::Instance().showBanner = [&](const std::string& text) { banners.push_back(text); };
    Game().GeneralMustKillMagic.Set("白起", 1);
    const auto releases = [] {
        bool hasBegun = false;
        // A blow only has a chance of releasing the attack, so up to a hundred are tried before it
        // counts as refused.
        for (int blow = 0; blow < 100 && !hasBegun; ++blow)
            BattlePorts::Instance().trySpecialAttack(Side::Right, hasBegun);
        return hasBegun;
    };
    Begin(Side::Right, 0, 81);
    // A lead of 150 brings a chance of 30 and a cool-down of 3 seconds, which the waits of 2.8 and
    // then 0.3 seconds enclose.
    Own().Intellect = Enemy().Intellect + 150;
    EXPECT_FALSE(releases());
    Caster().SetPosition({80, 0, 0});
    EXPECT_TRUE(releases());
    EXPECT_THAT(banners, ElementsAre(testing::StartsWith("我方必杀技: ")));
    RunSeconds(2.8f);
    EXPECT_FALSE(releases());
    RunSeconds(0.3f);
    EXPECT_TRUE(releases());
    // By intellect there is no cool-down, so only the attack still under way can refuse this one.
    Game().IsIntellect = true;
    EXPECT_FALSE(releases()) << "one is under way";
}
