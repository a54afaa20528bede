// Healing, scripts' own magics, and what the heavens and the underworld send.
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "config/BaseRows.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"
#include "world/Gauges.h"

// Heals the caster.
class Magic101 : public MagicItemBase {
    MagicEffect Does() const override { return {MagicEffect::Heals}; }
    Job Play() override {
        // MagicAttack is the amount of health given here; no blow is struck.
        Utility::AddGeneralHP(Caster().m_generalInfo, MagicAttack);
        PlaySound(MagicInfo->Sound);
        // Play lasts as long as the picture, though the healing itself is done at once.
        co_await Ended(Once(OwnClip(), CasterPosition()).Scaled(1));
    }
};
COMPONENT(Magic101)

// The script table that SCRIPT names does everything, and calls MagicControl.OnMagicOver. If it fails, the magic ends.
class Magic501 : public MagicItemBase {
    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    void Init() override {
        // Set before Initialize is called, and kept so that Step need not build the name anew each
        // time.
        m_update = MagicInfo->SCRIPT + ".Update";
        Call(MagicInfo->SCRIPT + ".Initialize", {int(OwnSide), MagicID});
    }
    void OnMoveToGeneralFinish() override {}
    void Step() override {
        // Update is optional: without the HasFunction test, a table that lacks it would count as a
        // failed call and end the magic. Nothing is called while the step has no length.
        if (StepSeconds() > 0 && !m_update.empty() && LuaFunctionHelper::HasFunction(m_update)) Call(m_update, {});
    }
    void Call(const std::string& function, const Values& arguments) {
        // The script may have ended the magic itself during the call, and IsAlive keeps it from
        // being ended a second time.
        if (!LuaFunctionHelper::CallFunction(function, arguments) && IsAlive()) UnInitialize();
    }

    std::string m_update;
};
COMPONENT(Magic501)

// A dark gate opens behind the enemy's army, and swallows who stands before it.
class Magic566 : public MagicItemBase {
    static constexpr int Gate = 30001, Demon = 30014, Thunder = 30015;
    const Clip m_shadow{"/", "Shadow"};

    Clips Shown() const override { return Family(Gate, {m_shadow}); }

    Job Play() override {
        co_await GoToEnemyArmy(-50);
        // Valid after GoToEnemyArmy. One copy serves the shadow, the gate and the blows, so they
        // stay in line for the whole magic.
        const float x = m_armyCenterPoint.x;
        Loop(m_shadow, {x, 0, 160}).Scaled(150).OnGround().FadeIn(0.2f);
        Loop(Gate, {x, 0, 150}).FadeIn(0.2f);
        // Exactly level 1, not "from 1 up": both figures grow to an even 0.4 out of a flat 0.1.
        if (m_level == 1)
            for (int model : {Thunder, Demon})
                Loop(model, {x, 0, 150}).FadeIn(0.5f).Grow({0.1f, 0.1f, 0.4f}, {0.4f, 0.4f, 0.4f}, 0.7f);
        // Strikes in every step for three seconds, at depth 100, which is 50 before the gate.
        // Level 0 reaches 200, other levels 300.
        for (Lasting open(3); open; co_await NextStep()) Strike({x, 0, 100}, m_level ? 300 : 200);
    }
};
COMPONENT(Magic566)

// Eight gods come down, and the enemy's soldiers stand in chains.
class Magic585 : public MagicItemBase {
    static constexpr int FirstRightGod = 23001, FirstLeftGod = 23009;
    const Clip m_chains{"/Effects/chains", "#3,7,8,9,10"};

    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return Family(FirstRightGod, {m_chains}); }

    Job Play() override {
        co_await GoToEnemyArmy(-100);
        // Must come before the chains: FallWhenFree looks at the soldier's state at once, and
        // would drop the chains of a man not yet held.
        WarControl::Instance().SetSoldierMagicLock(EnemySide);
        for (Ref<SoldierControl> soldier : WarControl::Instance().SoldiersOf(EnemySide)) {
            Piece& chains = Piece::Make(soldier->Owner(), m_chains, {}, true).Scaled(0.5f).FadeIn(0.5f);
            // The job belongs to the chains and not to this magic, and Play does not await it, so
            // chains can hang as long as their soldier is held, whatever the gods do.
            StartJob(chains, FallWhenFree(chains, soldier));
        }
        // Eight models in a row for each side: 23001 to 23008, and 23009 to 23016.
        const int firstGod = OwnSide == Side::Left ? FirstLeftGod : FirstRightGod;
        Pieces gods;
        for (int i = 0; i < 8; ++i) {
            // The half step keeps the gods off the ends of the arc. The first stands at 11.25
            // degrees, 245 to one side and at depth 60; the last at 168.75, its mirror image.
            const float turn = Radians(180 * (i + 0.5f) / 8); // they stand round the army's far side
            const Vec3 place{m_armyCenterPoint.x - 250 * std::cos(turn), 0, 40 + 100 * std::sin(turn)};
            // Each begins 80 above its place and slides down while it fades in.
            gods.push_back(Loop(firstGod + i, place + Vec3{0, 80, 0}).FadeIn(0.5f).Slide(place));
        }
        co_await WaitReal(1);
        for (Ref<Piece> god : gods) god->FadeAway(0.5f);
        co_await WaitReal(0.5f);
    }

    static Job FallWhenFree(Ref<Piece> chains, Ref<SoldierControl> soldier) {
        while (soldier->State() == ManState::Magic) co_await NextStep();
        chains->FadeAway(0.3f);
    }
};
COMPONENT(Magic585)

// A disc of stars rises from the caster, a pillar of light comes down on the enemy, and twenty stars fall after it.
class Magic594 : public MagicItemBase {
    static constexpr int Disc = 39001, Impact = 39002, Star = 39011, Pillar = 39012, FirstRing = 39013;

    Clips Shown() const override { return Family(Disc); }

    Job Play() override {
        co_await RaiseDisc();
        // Taken after the disc has risen, then kept: pillar, rings and stars all fall round this
        // one point, even if the army moves on.
        const Vec3 centre = EnemyCentre();
        co_await Glide(centre);
        const Ref<Piece> pillar = Loop(Pillar, centre + Vec3{0, 150, 0}).Slide(centre, 0.3f);
        co_await WaitReal(0.3f);
        Strike(centre, 150);
        pillar->FadeAway(0.5f);
        for (int ring = 0; ring < 5; ++ring) {
            // Two ring models take turns. A ring grows for half a second and the next follows
            // after 0.1, so several are seen at once.
            Loop(FirstRing + ring % 2, centre).OnGround().Grow({0.4f, 0.4f, 0.4f}, {2, 2, 2}, 0.5f).FadeAway(0.5f);
            co_await Wait(0.1f);
        }
        for (int star = 0; star < 20; ++star) {
            StartJob(this, Fall(centre + Scatter(150, 80)));
            co_await Wait(0.1f);
        }
        // Fall is not awaited, and the last star still needs half a second to come down and half a
        // second for its impact to fade.
        co_await Wait(1);
    }

    Job RaiseDisc() {
        const Ref<Piece> disc = Loop(Disc, CasterPosition()).FadeIn(0.5f);
        co_await Wait(0.5f);
        co_await WaitReal(1);
        disc->Slide(disc->Position() + Vec3{0, 150, 0});
        co_await WaitReal(0.5f);
        disc->Destroy();
    }

    // The blow waits for the landing, so a star strikes whoever stands there when it arrives.
    Job Fall(Vec3 place) {
        Loop(Star, place + Vec3{0, 200, 0}).Slide(place).VanishAfter(0.5f, Clock::Unpaused);
        co_await WaitReal(0.5f);
        Loop(Impact, place).FadeAway(0.5f);
        Strike(place, 50);
    }
};
COMPONENT(Magic594)
