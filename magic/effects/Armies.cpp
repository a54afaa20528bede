// What an army brings along: fresh men, obstacles, chariots and oxen.
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "config/BaseRows.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"
#include "world/GeneralInfo.h"

// Fills the caster's ranks, horsemen first, in columns of ten at one end of the field. Something hides them until the
// camera comes; then their standards go up.
class Summons : public MagicItemBase {
protected:
    explicit Summons(Clip cover) : m_cover(std::move(cover)) {}

    // The same figure later caps how many men are made, so what is announced and what happens
    // cannot drift apart.
    MagicEffect Does() const override { return {MagicEffect::CallsMen, ByLevel({10, 20, 30, 40})}; }
    Clips Shown() const override { return {m_cover, m_standard}; }

    Job Summon(Side end) {
        const Soldiers fresh = CreateSoldiers(end);
        // The men are covered in the same step in which they are made, before the first wait, so
        // they are not seen bare.
        const Pieces covers = Hide(fresh);
        co_await WaitReal(0.3f);
        Reveal(covers);
        co_await Glide({Forward(end) * -940.0f, 0, -180});
        // With 30 men this picks 2, 15 and 28: rows 2, 5 and 8 of the first, second and third
        // column, a slanting line of standards. Fewer than three men get none.
        for (size_t i = 2; i < fresh.size(); i += 13) {
            // Time has passed since they were made, and a man may have fallen.
            if (!fresh[i]) continue;
            Piece& standard = Loop(m_standard, fresh[i]->Position());
            standard.Sprite->Tint = WarControl::Instance().Liveries[OwnSide].cloth;
            // Only the height grows, so the standard rises from the ground. FadeAway also takes it
            // out of the magic, which ends before the two seconds are over.
            standard.Grow({0.4f, 0, 0.4f}, {0.4f, 0.4f, 0.4f}, 0.3f).FadeAway(2);
        }
        // The flag is the army's and not the men's, so the newcomers have to be set running one by
        // one.
        for (Ref<SoldierControl> soldier : fresh)
            if (soldier && Caster().GetArmyAssaultFlag()) soldier->SetRun();
        co_await WaitReal(0.5f);
        // Started but not awaited: Play ends 0.3 seconds later, whether or not the camera has
        // arrived.
        StartGlide({CasterPosition().x, 0, -180});
        co_await WaitReal(0.3f);
    }

private:
    Pieces Hide(const Soldiers& fresh) {
        Random& looks = Random::Looks();
        Pieces covers;
        // One cover for two men: 30 men get 15. The men need no test here, since no step has
        // passed since they were made.
        for (size_t i = 0; i < fresh.size(); i += 2) {
            const Vec3 place = fresh[i]->Position() + Vec3{looks.Between(-12, 12), 0, -20};
            covers.push_back(Loop(m_cover, place).Scaled(looks.Between(0.55f, 0.75f)).InFront());
        }
        return covers;
    }

    static void Reveal(const Pieces& covers) {
        // Neighbouring covers part to opposite sides, and each has faded out by the time its slide
        // ends.
        for (size_t i = 0; i < covers.size(); ++i)
            covers[i]->Slide(covers[i]->Position() + Vec3{i % 2 ? 45.0f : -45.0f, 0, 0}, 0.9f).FadeAway(0.9f);
    }

    const Clip m_cover, m_standard{"/Effects/standard", "#2,1,2,3,4,5,6"};

    Soldiers CreateSoldiers(Side end) {
        WarControl& war = WarControl::Instance();
        GeneralInfo& general = *Caster().m_generalInfo;
        // At level 2 the figure is 30, but a general who lacks 12 men gets 12. One with full ranks
        // gets none, and the magic still plays to its end with empty lists.
        const int count = std::min(Does().figure, general.MissingMen());
        // The tally is in men, not in soldiers on the field: 20 soldiers of 5 men each add 100.
        war.MenCalled[OwnSide] += count * war.MenPerSoldier();
        Soldiers fresh;
        for (int i = 0; i < count; ++i) {
            // Asked anew for each man, as the count goes up below. With 7 horsemen of at most 10,
            // the first three are mounted and the rest go on foot.
            const bool isKnight = general.KnightCur() < general.KnightMax;
            // Man 23 stands in column 2, row 3: x is -1000 + 72 = -928 and z is 180 - 108 = 72.
            // Forward turns x round for the other end.
            const Vec3 place{Forward(end) * (-1000.0f + 36 * (i / 10)), 0, 180.0f - 36 * (i % 10)};
            SoldierControl& soldier = SoldierControl::Make(general.UseForce, OwnSide, place, isKnight);
            soldier.Face(Other(end));
            war.AddSolider(OwnSide, soldier);
            war.AddBackSolider(OwnSide, soldier);
            isKnight ? general.SetKnightCur(general.KnightCur() + 1) : general.SetSoldierCur(general.SoldierCur() + 1);
            fresh.push_back(soldier);
        }
        return fresh;
    }
};

// Behind his own lines, in the dust of their march.
class Magic509 : public Summons {
public:
    Magic509() : Summons({"/Effects/march-dust", "#2,1,2,3,4,5,6,7,8"}) {}

private:
    Job Play() override {
        // Play is no coroutine here: the sound starts as soon as it is called, and the job handed
        // back is Summon's.
        PlaySound("M016SND01");
        return Summon(OwnSide);
    }
};
COMPONENT(Magic509)

// Behind the enemy's, out of the bushes.
class Magic524 : public Summons {
public:
    Magic524() : Summons({"/Effects/thicket", "#3,1"}) {}

private:
    // Only the place is the enemy's. The men still belong to the caster's side and count in his
    // ranks.
    Job Play() override { return Summon(EnemySide); }
};
COMPONENT(Magic524)

// An obstacle. It stays after its magic, until it has struck in three steps.
class Magic513Block : public Component {
public:
    // Name and attack are copied, because the block lives on after the magic that set it up.
    Magic513Block(Side side, const DataMagic& magic)
        : m_side(side), m_name(magic.NAME), m_attack(Utility::GetDataInt(magic.ATTACK)) {}

private:
    void Step() override {
        WarControl& war = WarControl::Instance();
        // Steps go on during a pause; without this the block could strike and wear out while the
        // battle stands still.
        if (Time::Delta(Clock::Game) == 0) return;
        war.SpellName = m_name;
        if (!war.OnMagicHitChecking(m_side, m_attack, Owner().Position(), 100)) return;
        // Only steps that found an enemy get this far, and they need not follow one another. The
        // count goes 3, 2, 1, and the third strike brings it to 0.
        if (--m_life > 0) return;
        Ref(Owner().Get<Piece>())->FadeAway(0.5f);
        // The picture still needs half a second to fade, and must not strike during that time.
        Remove();
    }

    Side m_side;
    std::string m_name;
    int m_attack, m_life = 3;
};

// Obstacles in the middle of the field, wherever the armies are.
class Magic513 : public MagicItemBase {
    static constexpr int Block = 51001;
    const Clip m_dust{"/Effects/dust", "#1,1,2,3,4,5,6,7,8"};

    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return {Obstacle(), m_dust}; }

    // Stakes, unless the magic's own pictures are caltrops.
    Clip Obstacle() const { return MagicInfo->Directory == "/Effects/caltrops/" ? OwnClip() : Clip(Block); }

    Job Play() override {
        co_await WaitReal(0.3f);
        co_await Glide({0, 0, -50});
        for (int i = ByLevel({3, 5, 10}); i > 0; --i) {
            // Leave is what keeps the block on the field; as a child of the magic it would vanish
            // with it half a second later.
            Piece& block = Loop(Obstacle(), Scatter(100, 150)).HeadingAs(OwnSide).FadeIn(1).Leave();
            block.Owner().AddComponent<Magic513Block>(OwnSide, *MagicInfo);
            Once(m_dust, block.Position() + Vec3{0, 0, -1}).Scaled(0.5f).VanishAtEnd(); // it is still faint
        }
        co_await WaitReal(0.5f);
    }
};
COMPONENT(Magic513)

// What runs through the enemy's army, from 400 before its centre to 400 behind.
class Charge : public MagicItemBase {
protected:
    static constexpr float RunUnits = 800;

    Job Run(Ref<Piece> runner, Vec3 goal, float speed, Burns burns) {
        for (bool isThere = false; !isThere;) {
            co_await NextStep();
            isThere = runner->MoveTowards(goal, speed);
            Strike(runner->Position(), 30, burns);
        }
        // The magic lasts until its last runner is done, so an early one would otherwise stand at
        // its goal until then.
        runner->Destroy();
    }
};

// Burning oxen.
class Magic559 : public Charge {
    static constexpr int Ox = 37001, Flame = 37002;

    Clips Shown() const override { return Family(Ox); }

    Job Play() override {
        co_await WaitReal(0.3f);
        const float centreX = EnemyCentre().x;
        for (int i = ByLevel({4, 8, 12}); i > 0; --i) {
            // If the centre is at x 300 and the enemy's end lies towards positive x, an ox starts
            // around -100 and runs to around 700. Only x follows the army; the depth is scattered
            // about the middle of the field.
            const Vec3 start = Vec3{centreX, 0, 0} + Scatter(50, 50) - Ahead(RunUnits / 2);
            Piece& ox = Loop(Ox, start).HeadingAs(OwnSide).FadeIn(0.2f);
            for (float x : {-30, 30}) {
                const Vec3 place{x + Random::Looks().Range(-10, 10), 40.0f + Random::Looks().Range(-10, 10), -15};
                // The ox is the parent, so the flames run with it and go when it is destroyed. Its
                // scale applies to them as well, hence 1 instead of the usual 0.4.
                Piece::Make(ox.Owner(), Flame, place, true).Scaled(1);
            }
            // The goal is scattered in depth only, so the oxen fan out. At 200 units a second the
            // run takes about four seconds of game time.
            Launch(Run(ox, start + Ahead(RunUnits) + Scatter(0, 200), 200, Fire));
        }
        StartGlide({centreX, 0, -150});
    }
};
COMPONENT(Magic559)

// Chariots.
class Magic567 : public Charge {
    static constexpr int Chariot = 14001;

    Clips Shown() const override { return Family(Chariot); }

    Job Play() override {
        constexpr float Depths[] = {50, -50, 100, -100};
        co_await GoToEnemyArmy(-150);
        // The highest count equals the number of Depths; a larger one here needs more entries
        // there.
        for (int i = 0; i < ByLevel({2, 4}); ++i) {
            const Vec3 start = Vec3{m_armyCenterPoint.x, 0, Depths[i]} - Ahead(RunUnits / 2);
            Piece& chariot = Loop(Chariot, start).Scaled(0.6f).HeadingAs(OwnSide).FadeIn(0.2f);
            // Start and goal have the same depth, so each chariot runs straight, and its 800 units
            // take two seconds of game time.
            Launch(Run(chariot, start + Ahead(RunUnits), 400, NoFire));
        }
    }
};
COMPONENT(Magic567)
