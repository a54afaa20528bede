/*
 * Casts magics on the small battlefield that Casting sets up and checks what they cost, whom they
 * hurt, what they show and whether the battle goes on afterwards. Some tests run through the
 * game's whole table. Others put a magic "x" of their own into the shared tables, to try a single
 * rule or to spoil the data on purpose. The usual order is to change the tables, Begin a battle,
 * Cast, await the end of the magic phase, and then read the generals, the men and the tree of
 * scene objects.
 */
#include "core/Numbers.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Frame.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/SceneView.h"
#include "magic/MagicItemBase.h"
#include "tests/rules/magic/Casting.h"

#include <map>
#include <set>

using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using Utility::GetDataInt;

namespace {

class Magics : public Casting {
protected:
    // The magic "x", which costs 15.
    static void Invent(XMLDataMagicEffect effect, int attack = 0) {
        // The name "Mine" ties the two rows together: the magic "x" finds its effect through
        // SCRIPT. The effect comes by value, so the caller's own row keeps its name.
        effect.SCRIPT = "Mine";
        LuaDataManager::MagicEffects.Put(effect);
        LuaDataManager::Magic.Put({.Sequence = "x",
                                   .MP = "15",
                                   .ATTACK = std::to_string(attack),
                                   .SCRIPT = "Mine",
                                   .Directory = "Effects/flash",
                                   .Frame = 1});
    }
    static void InventScript(const std::string& text) {
        Invent({.Class = "Magic501"});
        // Assigning a new table first drops the functions of an earlier script, so a test that
        // leaves out Initialize or Update really has none.
        ASSERT_THAT(LuaScriptsLoader::Run({"Mine.lua", "Mine = {} " + text}), IsEmpty());
    }

    void ExpectBattleGivenBack(int piecesLeft = 0) const {
        EXPECT_EQ(War().Phase(), WarPhase::Running);
        EXPECT_NE(Caster().State(), ManState::Magic);
        // Leftovers have a second and a half to vanish. Pieces may be allowed to outlast the
        // magic, and piecesLeft is then an upper limit, not an exact count.
        RunSeconds(1.5f);
        EXPECT_EQ(CountBelow<MagicItemBase>() + CountBelow<SceneView>(), 0);
        EXPECT_LE(CountBelow<Piece>(), piecesLeft);
    }
};

void CollectPictures(const Object& object, std::set<std::string>& names) {
    // A piece may have no picture at the moment, so that is tested before its name is asked for.
    if (const Piece* piece = object.Get<Piece>(); piece && piece->Sprite->Sprite)
        names.insert(piece->Sprite->Sprite->Name());
    for (const Object* child : object.Children()) CollectPictures(*child, names);
}

} // namespace

TEST_F(Magics, EachDoesItsWorkFromBothSidesAndLeavesNothing) {
    // These are cast from 90 instead of 500. Magic605, for one, strikes at 95 but no longer at 96,
    // as a later test shows.
    const Names nearCaster{"Magic508", "Magic549", "Magic556", "Magic605"};
    // Kinds that must leave the enemy's men alone.
    const Names onGeneral{"Magic537", "Magic543", "Magic605"};
    for (const auto& [id, magic] : LuaDataManager::Magic)
        for (Side side : BothSides) {
            SCOPED_TRACE(id + " " + magic->NAME + (side == Side::Left ? " from the left" : " from the right"));
            const XMLDataMagicEffect& effect = LuaDataManager::MagicEffects.At(magic->SCRIPT);
            const std::string& kind = effect.Class;
            Begin(side, 100, Holds(nearCaster, kind) ? 90 : 500);
            // Half his HP, so that healing has room to show in full.
            Own().SetCurHP(500);
            War().Sword(side) = 100;
            Cast(id);
            ASSERT_EQ(Caster().State(), ManState::Magic);
            EXPECT_EQ(War().Sword(side), 0);
            EXPECT_LT(AwaitEnd(), 10);
            // Some kinds leave pieces standing after their end. Magic585 may leave 100, as many as
            // the enemy has men to bind.
            ExpectBattleGivenBack(kind == "Magic513" ? 10 : kind == "Magic540" ? 20 : kind == "Magic585" ? 100 : 0);
            EXPECT_EQ(Own().CurMP(), FullMP - GetDataInt(magic->MP));

            const bool summons = kind == "Magic509" || kind == "Magic524", heals = kind == "Magic101";
            const bool binds = kind == "Magic585", drums = kind == "Magic501";
            EXPECT_EQ(Own().CurHP(), 500 + (heals ? GetDataInt(magic->ATTACK) : 0));
            // The caster starts without men, so whoever stands on his side was summoned: at level
            // 3 that is 10 * 4 = 40.
            EXPECT_EQ(std::ssize(War().SoldiersOf(side)), summons ? 10 * (effect.m_level + 1) : 0);
            // Both generals start at a morale of 50, so the difference shows the drums' work
            // whichever side it changes.
            EXPECT_EQ(Own().Morale() - Enemy().Morale(), drums ? 30 : 0);
            for (Ref<SoldierControl> soldier : War().SoldiersOf(Other(side))) ASSERT_EQ(soldier->m_isMagicLock, binds);
            // This holds both ways: the kinds named must spare all 100 men, and any other kind
            // must cost the enemy at least one.
            EXPECT_EQ(Enemy().Men() == 100, summons || heals || binds || drums || Holds(onGeneral, kind));
            ASSERT_THAT(TakeErrors(), IsEmpty());
        }
}

TEST_F(Magics, ShowNoPictureThatTheyHaveNotAnnounced) {
    for (const auto& [id, magic] : LuaDataManager::Magic) {
        std::set<std::string> shown;
        Begin(Side::Right, 20, 90);
        // Pictures are collected before each frame is run, so those that stand there straight
        // after the cast are included.
        for (Cast(id); War().Phase() == WarPhase::Magic; RunFrames(1))
            CollectPictures(War().m_warScene->Owner(), shown);
        for (const PicturePtr& picture : MagicControl::PicturesOf({id})) shown.erase(picture->Name());
        EXPECT_THAT(shown, IsEmpty()) << id;
    }
    // A group that contains itself and an entry "none" must neither recurse without end nor lose
    // the pictures of the member after them.
    LuaDataManager::MagicGroup.At("110").Group = {"110", "none", "87"};
    EXPECT_THAT(MagicControl::PicturesOf({"110"}), testing::IsSupersetOf(MagicControl::PicturesOf({"87"})));
}

TEST_F(Magics, GoTheSameWayHoweverLongTheyAreHeld) {
    std::map<std::string, std::string> lastOfKind; // mostly its mightiest
    // Later rows overwrite earlier ones, which leaves one magic for each class and keeps the test
    // short.
    for (const auto& [id, magic] : LuaDataManager::Magic)
        lastOfKind[LuaDataManager::MagicEffects.At(magic->SCRIPT).Class] = id;
    for (const auto& [kind, id] : lastOfKind) {
        std::string facts[2];
        for (bool isHeld : {false, true}) {
            Begin(Side::Left, 40, 90);
            // Seeded after Begin, so both runs draw the same numbers from the cast onwards,
            // whatever the setup has drawn.
            Random::SeedAll(1);
            Cast(id);
            facts[isHeld] = FactsAfterwards(isHeld);
        }
        EXPECT_EQ(facts[0], facts[1]) << kind;
    }
}

TEST_F(Magics, HurtALoneGeneralByTheirOwnRules) {
    const struct {
        XMLDataMagicEffect effect;
        int attack;
        float distance;
        // Written as hits times the HP of one hit where there are several. A share is rounded
        // down: 45 in two hits makes 2 * 22 = 44, 100 in eight makes 8 * 12 = 96, and 52 in five
        // makes 5 * 10 = 50.
        int damage;
    } cases[] = {
        {{.Class = "Magic102", .m_range = 80}, 40, 500, 40},
        {{.Class = "Magic606"}, 40, 500, 40}, // once, though it strikes in every step
        {{.Class = "Magic537"}, 45, 500, 2 * 22},
        {{.Class = "Magic543"}, 120, 500, 20 + 10 * 10},
        {{.Class = "Magic546", .m_level = 1}, 100, 500, 8 * 12},
        {{.Class = "Magic546", .m_level = 99}, 110, 0, 11 * 10},
        {{.Class = "Magic548"}, 40, 500, 40},
        {{.Class = "Magic550"}, 40, 500, 40},
        {{.Class = "Magic592"}, 40, 1000, 40},
        {{.Class = "Magic592"}, 40, 0, 40},
        {{.Class = "Magic598"}, 40, 500, 40},
        {{.Class = "Magic605"}, 52, 95, 5 * 10},
        {{.Class = "Magic605"}, 52, 96, 0},
        {{.Class = "Magic508", .m_level = 2}, 40, 500, 0},
    };
    for (const auto& [effect, attack, distance, damage] : cases)
        for (Side side : BothSides) {
            Invent(effect, attack);
            Begin(side, 0, distance);
            // A mark left over from something else must not shield him, and it must be gone when
            // the magic ends.
            Target().m_isHitByMagic = true; // by an obstacle
            Cast("x");
            AwaitEnd();
            EXPECT_EQ(Damage(), damage) << effect.Class << " at " << distance;
            EXPECT_FALSE(Target().m_isHitByMagic);
        }
}

TEST_F(Magics, SummonHorsemenFirstAndNoMoreThanAreMissing) {
    // For a caster on the left, one kind enters at -1000 and runs right, while the other enters at
    // 1000 and runs left.
    for (const auto& [kind, x, facing] : {std::tuple{"Magic509", -1000, Side::Right}, {"Magic524", 1000, Side::Left}}) {
        Invent({.Class = kind, .m_level = 3});
        Begin(Side::Left, 0);
        // Level 3 would bring 40 men, but only 5 horsemen and 7 foot soldiers are missing, so 12
        // come. Indices 0 to 4 are the horsemen.
        Own().KnightMax = 5, Own().SoldierMax = 7;
        Caster().armyAssaultFlag = true;
        Cast("x");
        AwaitEnd();
        const Soldiers& fresh = War().leftSoliders;
        ASSERT_EQ(fresh.size(), 12u);
        EXPECT_EQ(Own().Men(), 12);
        EXPECT_TRUE(fresh[4]->m_isCavalry && !fresh[5]->m_isCavalry);
        EXPECT_EQ(fresh[4]->Position(), (Vec3{float(x), 0, 36}));
        EXPECT_EQ(fresh[11]->Position(), (Vec3{x * 0.964f, 0, 144}));
        EXPECT_EQ(fresh[11]->State(), ManState::Run);
        EXPECT_EQ(fresh[11]->Facing(), facing);
        // Taken before the battle is closed, because Own() reaches him through the battle's
        // general.
        const GeneralInfo& own = Own();
        War().UnInitialize();
        EXPECT_EQ(own.Men(), 12) << "they stay with him";
    }
}

TEST_F(Magics, AreAimedAtTheCentreOfAllWhomTheEnemyHas) {
    Begin(Side::Right, 20);
    for (int i = 0; i < 8; ++i) War().leftSoliders[i]->SetPosition({-900, 0, 20.0f * i});
    Cast("32");
    RunSeconds(1.2f);
    ASSERT_EQ(War().Phase(), WarPhase::Magic);
    // Eight men at -900 outweigh the twelve left near the middle: (360 - 7200) / 20 = -342, with a
    // tolerance of 20.
    EXPECT_NEAR(War().CameraPosition().x, (12 * 30 - 8 * 900) / 20, 20);
}

TEST_F(Magics, ChainsFallFromWhoIsFree) {
    Begin(Side::Right, 3);
    Cast("89");
    AwaitEnd();
    RunSeconds(1);
    EXPECT_EQ(CountBelow<Piece>(), 3);
    // One bound man dies and another is set free by a change of state. Both lose their chains, and
    // the third keeps his.
    War().leftSoliders[0]->ChangeState(ManState::Die);
    War().leftSoliders[1]->ChangeState(ManState::Idle);
    RunSeconds(1);
    EXPECT_EQ(CountBelow<Piece>(), 1);
}

TEST_F(Magics, ObstaclesStayUntilTheyHaveStruckThreeTimes) {
    Begin(Side::Right, 0);
    Target().SetPosition({-600, 0, 0});
    Cast("8");
    AwaitEnd();
    RunSeconds(5);
    // The newest object under the men's root is taken for an obstacle, and a soldier is put right
    // on it.
    const Object& block = *War().m_warScene->m_manRoot->Children().back();
    ASSERT_EQ(CountBelow<Piece>(), 3);
    SoldierControl& soldier = SoldierControl::Make(Enemy().UseForce, Side::Left, block.Position(), false);
    War().AddSolider(Side::Left, soldier);
    soldier.life = 100;
    RunSeconds(1);
    EXPECT_LT(CountBelow<Piece>(), 3);
    // Three strikes of one point use up an obstacle. With one gone he has lost 3, with two gone 6,
    // and his 100 points outlast them all.
    EXPECT_EQ(100 - soldier.life, 3 * (3 - CountBelow<Piece>()));
}

TEST_F(Magics, CombinationCastsThreeInTimeAndOnlyItselfIsPaidFor) {
    InventScript("function Mine.Initialize(side, id) "
                 "  assert(side == 2 and MagicControl.GetIsNoCameraFollow(id)) "
                 "  Utility.AddMagicAnimationObject('19002', Vector3(0, 0, 0), true) MagicControl.OnMagicOver(id) end");
    // Four members are listed, yet the counts below stop at three.
    LuaDataManager::MagicGroup.At("110").Group = {"x", "x", "x", "x"};
    Begin(Side::Right, 0, 500, "司马错");
    War().SetCameraPosition(Caster().Position());
    Cast("110");
    RunFrames(1);
    // Added up, the checks fall at 0.2, 0.4, 0.7, 0.9, 1.7, 1.9 and 3.9 seconds, so the casts must
    // come between 0.2 and 0.4, 0.7 and 0.9, and 1.7 and 1.9. The script leaves one lasting piece
    // for each cast, which makes them countable.
    for (const auto& [seconds, cast] :
         {std::pair{0.2f, 0}, {0.2f, 1}, {0.3f, 1}, {0.2f, 2}, {0.8f, 2}, {0.2f, 3}, {2, 3}}) {
        RunSeconds(seconds);
        EXPECT_EQ(CountBelow<Piece>(), cast);
    }
    ExpectBattleGivenBack(3);
    EXPECT_EQ(Own().CurMP(), FullMP - GetDataInt(LuaDataManager::Magic.At("110").MP) / 2) << "an aide halves it";
}

TEST_F(Magics, EndWhateverIsWrongWithThem) {
    using Tables = LuaDataManager;
    // The cases share their tables and run in this order. The last one adds just a group and finds
    // "x" as an earlier case left it.
    const struct {
        void (*spoil)();
        const char* complaint;
        float seconds; // at most
    } cases[] = {
        {[] { Invent({.Class = "Magic999"}); }, "has no effect", 0},
        {[] { Invent({.Class = "MagicGroup"}); }, "GetMagicGroupInfo", 1},
        {[] { Invent({.Class = "Magic101"}), Tables::Magic.At("x").Directory = "Nowhere"; }, "finds no picture", 1},
        {[] { Invent({.Class = "Magic562"}), Tables::ThingsMagic.Remove("45001"); }, "45001", 2},
        {[] { InventScript(""); }, "Mine.Initialize", 0},
        {[] { InventScript("function Mine.Initialize() end function Mine.Update() error('oh') end"); }, "oh", 1},
        {[] { Tables::MagicGroup.Put({.Sequence = "x", .Group = {"x"}}); }, "under way already", 1},
    };
    for (const auto& [spoil, complaint, seconds] : cases) {
        SCOPED_TRACE(complaint);
        spoil();
        Begin(Side::Left, 10);
        Cast("x");
        EXPECT_LE(AwaitEnd(), seconds);
        // Each alone would accept an empty list, so at least one complaint is demanded as well.
        EXPECT_THAT(TakeErrors(), testing::AllOf(Not(IsEmpty()), Each(HasSubstr(complaint))));
        ExpectBattleGivenBack();
    }
}

TEST_F(Magics, LastUntilTheirScriptEndsThem) {
    InventScript("function Mine.Initialize() end");
    Begin(Side::Left, 10);
    Cast("x");
    // This is AwaitEnd's own limit, 1800 steps at 30 a second: the magic has not ended by itself,
    // and OnMagicOver below has to end it.
    EXPECT_EQ(AwaitEnd(), 60);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("has not ended")));
    MagicControl::Instance().OnMagicOver("x");
    ExpectBattleGivenBack();
}

TEST_F(Magics, EndWhenAScriptTakesTheirPicturesAway) {
    Begin(Side::Left, 0);
    Cast("92");
    RunSeconds(0.8f);
    War().m_warScene->m_manRoot->Child("Magic 92")->DestroyChildren();
    // At most five steps may pass before the loss of the pictures is noticed.
    EXPECT_LT(AwaitEnd(), 0.2f);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("92 broke off")));
    ExpectBattleGivenBack();
}

TEST_F(Magics, TheirEndUndoesNeitherFlightNorPauseNorDeath) {
    Begin(Side::Right, 0);
    Cast("89");
    RunSeconds(0.9f);
    Caster().SetEscape();
    while (War().Phase() == WarPhase::Magic) {
        // The pause is lifted before each step and set again during it, so whichever step ends the
        // magic also contains a pause that must survive.
        War().SetIsPause(false);
        Frame::Step({.input = [] { War().SetIsPause(true); }}); // in the very step in which the magic ends
    }
    EXPECT_TRUE(War().IsPause());
    EXPECT_EQ(Caster().State(), ManState::Escape);

    Begin(Side::Right, 0);
    Enemy().SetCurHP(1);
    Cast("99");
    AwaitEnd();
    RunSeconds(2.5f);
    EXPECT_EQ(CountBelow<MagicItemBase>(), 0);
    EXPECT_EQ(War().Phase(), WarPhase::Dead);
    // A fallen general ends the battle for good, and another cast must not turn the phase back to
    // Magic.
    Cast("99");
    EXPECT_EQ(War().Phase(), WarPhase::Dead);
    War().UnInitialize();
    Cast("99");
    EXPECT_THAT(TakeErrors(), testing::AllOf(Not(IsEmpty()), Each(HasSubstr("no battle is being fought"))));
}
