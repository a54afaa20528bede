// Swords and spears.
#include "battle/WarControl.h"
#include "config/AnimationComponent.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"

// Swords appear among the enemy, hang still for a second, and fly apart.
class Magic553 : public MagicItemBase {
    // Fly adds its kind, 0 to 15, to this number, so the clips must stand in the same order as the
    // headings in Speeds.
    static constexpr int FirstSword = 46001;
    // Along x and z, a second; the other eight swords fly the opposite ways.
    static constexpr Vec2 Speeds[] = {{0, 200}, {100, 100}, {140, 60},  {170, 30},
                                      {200, 0}, {170, -30}, {140, -60}, {100, -100}};

    Clips Shown() const override { return Family(FirstSword); }

    // Each wave launches its swords in one step and then waits 1.2 seconds. A sword hangs for a
    // second before it flies, so the next wave appears soon after the last one has begun to move.
    Job Play() override {
        co_await GoToEnemyArmy(-150);
        for (int wave = ByLevel({1, 3}); wave > 0; --wave) {
            PutCamera(m_armyCenterPoint);
            for (int i = ByLevel({6, 10}); i > 0; --i) Launch(Fly(Utility::RandomInt(0, 16)));
            co_await Wait(1.2f);
        }
    }

    // One number picks both picture and heading, so the sword points the way it flies. Kind 10
    // shows clip 46011 and takes Speeds[2] turned about, (-140, -60).
    Job Fly(int kind) {
        const Vec2 speed = Speeds[kind % 8] * (kind < 8 ? 1 : -1);
        const Ref<Piece> sword = Loop(FirstSword + kind, m_armyCenterPoint + Scatter(100, 50)).FadeIn(0.5f);
        // The fade-in fills the first of these two half seconds. No strike falls until both have
        // passed.
        co_await Wait(0.5f);
        co_await WaitReal(0.5f);
        // The fade starts here and also ends the loop: sword turns false once the piece is gone,
        // and it is tested after every step, before it is used again.
        for (sword->FadeAway(1); sword; co_await NextStep()) {
            // The second figure of a speed goes to z, since swords fly level with the ground.
            // StepSeconds keeps the distance independent of the step rate.
            sword->MoveTo(sword->Position() + Vec3{speed.x, 0, speed.y} * StepSeconds());
            Strike(sword->Position(), 50);
        }
    }
};
COMPONENT(Magic553)

// A ring of swords rises around the caster, and falls on the enemy one by one.
class Magic561 : public MagicItemBase {
    static constexpr int RisingSword = 25003, FallingSword = 25006;
    // Fall adds this to a place, while RaiseRing takes its y as an absolute height.
    static constexpr Vec3 Sky{0, 200, 0};
    const Clip m_sparks{"/Effects/sparks", "#2,1,2,3,4,5,6"};

    Clips Shown() const override { return Family(RisingSword, {m_sparks}); }

    // The ring has to be gone before the camera leaves the caster, so RaiseRing is awaited. The
    // army's centre is read only after that, and once, so all the swords fall around one point.
    Job Play() override {
        const int swords = ByLevel({4, 8, 12});
        co_await WaitReal(0.3f);
        co_await RaiseRing(swords);
        const Vec3 centre = EnemyCentre();
        co_await Glide({centre.x, 0, -100});
        // A Fall takes about a second and they start a tenth apart, so up to ten or so are under
        // way together.
        for (int i = 0; i < swords; ++i) {
            Launch(Fall(centre + Scatter(150, 80)));
            co_await Wait(0.1f);
        }
    }

    // Needs at least one sword, because ring.back() is used after the loop.
    Job RaiseRing(int swords) {
        Pieces ring;
        for (int i = 0; i < swords; ++i) {
            // The added half step keeps swords off angle zero: four of them stand at 45, 135, 225
            // and 315 degrees.
            const Vec3 place = Utility::GetCirclePoint(CasterPosition(), 50, 360.0f / swords * (i + 0.5f));
            ring.push_back(Once(RisingSword, place + Vec3{0, 30, 0}));
            TurnAtEvents(ring.back());
        }
        // All the swords were made in the same step with the same clip, so waiting for the last
        // one serves for the whole ring.
        co_await Ended(ring.back());
        co_await WaitReal(0.5f);
        for (Ref<Piece> sword : ring)
            sword->Slide({sword->Position().x, Sky.y, sword->Position().z}).VanishAfter(0.5f, Clock::Unpaused);
        // As long as the swords take to vanish, so that Play moves the camera only when they are
        // gone.
        co_await WaitReal(0.5f);
    }

    // Mirrors the sword at the first three events of its animation and ignores later ones. The
    // counter lives in the handler, so each sword keeps its own count.
    static void TurnAtEvents(Ref<Piece> sword) {
        static constexpr Vec3 Turns[] = {{1, -1, 1}, {-1, -1, 1}, {-1, 1, 1}};
        sword->Animation->SetOnEvent([sword, turn = 0]() mutable {
            if (turn < std::ssize(Turns)) sword->Scaled(Turns[turn++] * Piece::UsualScale);
        });
    }

    // The harm is done at the place itself, not at the sword's position, half a second after it
    // starts down. The last wait covers the sword's fade.
    Job Fall(Vec3 place) {
        const Ref<Piece> sword =
            Once(FallingSword, place + Sky).Scaled(Random::Looks().Between(0.3f, 0.6f)).Slide(place);
        co_await WaitReal(0.5f);
        Once(m_sparks, place).VanishAtEnd();
        sword->FadeAway(0.5f);
        Strike(place, 150);
        co_await Wait(0.5f);
    }
};
COMPONENT(Magic561)

// Thickets of spears and dagger-axes burst from the ground, two a second.
class Magic562 : public MagicItemBase {
    static constexpr int Rising = 45001, Sinking = 45002;
    // Takes its frames from the spear's clip, so axe and spear run through the same sequence from
    // different pictures.
    const Clip m_risingAxe{"/Effects/dagger-axe", Clip(Rising).frames};
    const Clip m_sinkingAxe{"/Effects/dagger-axe", Clip(Sinking).frames};
    const Clip m_rift{"/Effects/rift", "#2,1"};

    Clips Shown() const override { return Family(Rising, {m_risingAxe, m_sinkingAxe, m_rift}); }

    Job Play() override {
        co_await GoToEnemyArmy(-150);
        for (int volley = ByLevel({1, 2, 3}); volley > 0; --volley) {
            const Vec3 places[] = {m_armyCenterPoint + Scatter(150, 80), m_armyCenterPoint + Scatter(150, 80)};
            for (Vec3 place : places) {
                Loop(m_rift, place).OnGround().Grow({}, {0.45f, 0.45f, 0.45f}, 0.2f).FadeAway(1.6f);
                // Four rows of five, every other row shifted by half a gap. Row 0 has x from -36
                // to 28 at z 24, row 1 has x from -28 to 36 at z 8.
                for (int row = 0; row < 4; ++row)
                    for (int i = 0; i < 5; ++i)
                        Launch(Thrust(place, {-36.0f + 16 * i + 8 * (row % 2), 0, 24.0f - 16 * row}));
                // One strike serves the whole thicket; the twenty thrusts are only for show.
                Strike(place, 150);
            }
            // Both thickets of a volley are up by now, and the camera goes to the second.
            PutCamera(places[1] + Vec3{0, 0, -50});
            co_await Wait(1);
        }
    }

    // No two alike: each leans outwards, and comes up in its own time.
    Job Thrust(Vec3 middle, Vec3 offset) {
        Random& looks = Random::Looks();
        const bool isAxe = looks.Range(0, 3) == 0;
        const Vec3 place = middle + offset + Vec3{looks.Between(-5, 5), 0, looks.Between(-5, 5)};
        // The further from the middle, the stronger the lean: an offset of -36 gives 18, and 36
        // gives -18, each give or take 5.
        const float size = looks.Between(0.3f, 0.5f), lean = looks.Between(-5, 5) - offset.x * 0.5f;
        // Used for both the rising and the sinking weapon. Place, size and lean are drawn once
        // above, so the second takes over just where the first stood. Those on the right are
        // mirrored.
        const auto stand = [&](Piece& weapon) -> Piece& {
            weapon.Owner().Rotation.z = lean;
            return weapon.Scaled({offset.x < 0 ? size : -size, size, size});
        };
        Piece& rising = stand(Once(isAxe ? m_risingAxe : Clip(Rising), place)).VanishAtEnd();
        // Must come after stand, because it reads the final scale, mirrored sign included, and
        // lets only the height grow from zero.
        rising.Grow({rising.Owner().Scale.x, 0, size}, rising.Owner().Scale, looks.Between(0.05f, 0.35f));
        co_await Ended(rising);
        stand(Once(isAxe ? m_sinkingAxe : Clip(Sinking), place)).VanishAfter(0.3f, Clock::Unpaused);
        co_await WaitReal(0.3f);
    }
};
COMPONENT(Magic562)

// Up to five cuts at the general, for as long as he is near.
class Magic605 : public MagicItemBase {
    static constexpr int FirstCut = 24001, Cuts = 5;

    // Play puts the same effect to WouldWork, so a change here also changes when the cuts stop.
    MagicEffect Does() const override { return {MagicEffect::StabsGeneral, 96}; }
    Clips Shown() const override { return Family(FirstCut); }

    Job Play() override {
        co_await WaitReal(0.3f);
        for (int cut = 0; cut < Cuts; ++cut) {
            // Worked out afresh for each cut, so the cuts keep up with a caster who moves.
            const Vec3 place = CasterPosition() + Ahead(50) + Vec3{0, 50, 0};
            Once(FirstCut + cut, place).HeadingAs(OwnSide).InFront().VanishAfter(0.5f, Clock::Unpaused);
            co_await WaitReal(0.5f);
            // Asked after the picture and before the harm: the first cut is seen even if the
            // general is out of reach, but it does not hurt him.
            if (!WarControl::Instance().WouldWork(Does(), OwnSide)) break;
            // Each cut carries a fifth, so only all five together come to the full attack.
            StrikeGeneralAgain(MagicAttack / Cuts);
        }
    }
};
COMPONENT(Magic605)

// Four swords wheel about the centre of the enemy's army. Each of sixteen angles has its own picture.
class Magic606 : public MagicItemBase {
    static constexpr int FirstAngle = 48017, Angles = 16;

    Clips Shown() const override { return Family(FirstAngle); }

    Job Play() override {
        co_await GoToEnemyArmy(-100);
        // Starts at angles 0, 4, 8 and 12, a quarter turn apart. Wheel never returns by itself, so
        // it is started beside Play and not awaited.
        for (int angle = 0; angle < Angles; angle += Angles / 4) StartJob(this, Wheel(angle));
        // The harm comes from here, around the centre in every step, and not from the single
        // swords.
        for (Lasting wheeling(4); wheeling; co_await NextStep()) Strike(m_armyCenterPoint, 200);
    }

    Job Wheel(int angle) {
        for (;; angle = (angle + 1) % Angles) {
            // The place turns with the clip number, so picture and position agree: angle 0 is at
            // 90 degrees, angle 4 at 0. A full turn takes 16 tenths of a second.
            const Vec3 place = Utility::GetCirclePoint(m_armyCenterPoint, 50, 90 - 360.0f * angle / Angles);
            const Ref<Piece> sword = Loop(FirstAngle + angle, place);
            co_await Wait(0.1f);
            // The next picture is made in the same step, so the sword neither blinks nor shows
            // twice.
            sword->Destroy();
        }
    }
};
COMPONENT(Magic606)
