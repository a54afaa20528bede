// Lightning, on the army or on its general.
#include "battle/WarControl.h"
#include "battle/field/SpellLight.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "core/Random.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"
#include "world/Pointers.h"

// Many bolts at once. Each seeks a soldier; where he has been struck, now and then the general, or else the ground.
class Volley : public MagicItemBase {
protected:
    struct Figures {
        int bolts, firstModel, region, scatterX;
        float cameraZ;
    };

    // The figures come by value, so they stay valid across the waits. The bolts are thrown without
    // a wait between them, so all appear in one step, under a single flash of light.
    Job Throw(Figures figures) {
        const Vec3 centre = EnemyCentre();
        co_await WaitReal(0.3f);
        co_await Glide({centre.x, 0, figures.cameraZ});
        WarControl::Instance().m_warScene->Light->Flash();
        Pieces bolts;
        for (int i = 0; i < figures.bolts; ++i) {
            const Ref<HumanEntity> man = ChooseMan();
            // The scatter is around the army's centre as it was before the glide, while a man is
            // struck where he stands now.
            const Vec3 place = man ? man->Position() : centre + Scatter(figures.scatterX, 80);
            if (man) Piece::Make(man->Owner(), Flash, {0, 8 / Piece::UsualScale, 0}, false).Scaled(1).VanishAtEnd();
            Random& looks = Random::Looks();
            bolts.push_back(Once(figures.firstModel + looks.Range(0, 3), place).Scaled(looks.Between(0.3f, 0.5f)));
            Strike(place, figures.region);
        }
        co_await WaitReal(0.5f);
        for (Ref<Piece> bolt : bolts) bolt->FadeAway(0.5f);
    }

private:
    static constexpr int Flash = 15007, GeneralPercent = 20;

    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return Family(Flash); }

    // A soldier is chosen at most once. If none is found, or the one drawn has been chosen before,
    // the bolt may go to the general; an empty answer sends it to the ground.
    Ref<HumanEntity> ChooseMan() {
        const Ref<SoldierControl> soldier = WarControl::Instance().GetRandomSolider(EnemySide);
        if (soldier && !Holds(m_soliderHit, soldier)) return m_soliderHit.emplace_back(soldier);
        // The general is chosen at most once, and after that no more percentages are drawn.
        if (m_hitGeneral || DrawPercent() >= GeneralPercent) return {};
        m_hitGeneral = true;
        return Enemy();
    }

    // Kept for the whole magic. It only steers the choice: a soldier listed here can still stand
    // within reach of another bolt.
    Soldiers m_soliderHit;
    bool m_hitGeneral = false;
};

class Magic510 : public Volley {
    // Hands back Throw's job directly, so this magic differs from the other volley only in its
    // figures.
    Job Play() override {
        return Throw(
            {.bolts = ByLevel({10, 20, 30}), .firstModel = 15001, .region = 24, .scatterX = 150, .cameraZ = -50});
    }
};
COMPONENT(Magic510)

class Magic511 : public Volley {
    // Half as many bolts as Magic510 at each level, but each strikes with a region of 100 instead
    // of 24.
    Job Play() override {
        return Throw(
            {.bolts = ByLevel({5, 10, 15}), .firstModel = 15008, .region = 100, .scatterX = 100, .cameraZ = -180});
    }
};
COMPONENT(Magic511)

// One bolt that hurts the general twice.
class Magic537 : public MagicItemBase {
    static constexpr int Bolt = 15008;

    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return {Bolt}; }

    // The attack is split into two halves a tenth of a second apart. The waits after the first hit
    // add up to a second, as long as the main bolt takes to fade.
    Job Play() override {
        co_await WaitReal(0.3f);
        co_await Glide(EnemyPosition());
        co_await Wait(0.3f);
        WarControl::Instance().m_warScene->Light->Flash();
        const Vec3 place = EnemyPosition() + Vec3{0, 0, -20};
        Loop(Bolt, place).FadeAway(1);
        // The one number sets place, width and direction: -0.55 puts a mirrored bolt 16.5 to the
        // left, 0.3 a narrower one 9 to the right.
        for (float x : {-0.55f, 0.3f}) Loop(Bolt, place + Vec3{x * 30, 0, 40}).Scaled({x, 0.45f, 0.4f}).FadeAway(0.7f);
        StrikeGeneral(MagicAttack / 2);
        co_await Wait(0.1f);
        StrikeGeneralAgain(MagicAttack / 2);
        co_await Wait(0.9f);
    }
};
COMPONENT(Magic537)

// A bolt on the general, and ten small ones while he glows.
class Magic543 : public MagicItemBase {
    static constexpr int SmallBolt = 42001, Glow = 42002, Closing = 42003, Opening = 42004;

    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return Family(SmallBolt); }

    // A sixth at first and then ten twelfths make up the whole attack, apart from any rounding.
    // Change the number of small bolts and their share has to change too.
    Job Play() override {
        co_await WaitReal(0.3f);
        co_await Glide(EnemyPosition() + Vec3{0, 0, -50});
        Loop(Opening, EnemyPosition() + Vec3{0, 30, -20}).Scaled(1).FadeAway(0.5f);
        StrikeGeneral(MagicAttack / 6);
        co_await Wait(0.2f);

        // Read once, so the glow, the small bolts and the closing picture stay together even if
        // the general moves. The harm goes to him, not to this place.
        const Vec3 place = EnemyPosition() + Vec3{0, 20, -20};
        const Ref<Piece> glow = Loop(Glow, place).Scaled(1);
        for (int i = 0; i < 10; ++i) {
            // Takes only x and z from the glow, because the bolts stand on the ground and the glow
            // hangs 20 above him.
            Once(SmallBolt, Vec3{place.x, 0, place.z} + Scatter(10, 10)).Scaled(1).VanishAtEnd();
            StrikeGeneralAgain(MagicAttack / 12);
            co_await Wait(0.1f);
        }
        glow->FadeAway(0.3f);
        co_await Wait(0.3f);
        Loop(Closing, place).Scaled(1).FadeAway(0.5f);
        co_await Wait(0.5f);
    }
};
COMPONENT(Magic543)
