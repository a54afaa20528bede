// What flies from the caster at the enemy's general, with the camera behind it.
#include "battle/WarControl.h"
#include "battle/men/SoldierControl.h"
#include "core/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Elements.h"
#include "magic/MagicControl.h"
#include "magic/MagicItemBase.h"

// Burning arrows seek the general, and share the attack. Each ends in the first man that it meets. What strikes flies
// straight; the arrow that one sees rises from it in an arc, and is down again where the enemy stands.
class Magic546 : public MagicItemBase {
    static constexpr int Arrow = 29001, Flame = 29002;
    static constexpr float Speed = 400, FlightY = 30;

    // Play's single volley goes to the enemy general, though each arrow can end sooner, in a
    // soldier who stands in its way.
    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return Family(Arrow); }

    Job Play() override {
        const int arrows = ByLevel({5, 8, 11});
        // Done once, before the first arrow starts. Inside the loop the value would be divided
        // again for every arrow.
        MagicAttack /= arrows;
        co_await Wait(0.3f);
        for (int i = 0; i < arrows; ++i) {
            if (i > 0) co_await Wait(0.1f);
            // StartJob does not hold Play up, so the arrows overlap in the air. That is why Play
            // ends by watching its owner's children instead of awaiting the flights.
            StartJob(this, Fly());
            // Index 3 is the fourth arrow, three waits of 0.1 after the first. The smallest volley
            // has five, so the camera job starts once at each level.
            if (i == 3) StartJob(this, Watch());
        }
        while (!Owner().Children().empty()) co_await NextStep();
    }

    Job Fly() {
        const Vec3 start = CasterPosition() + Vec3{0, FlightY, 0};
        const Ref<Piece> arrow = Loop(Clip("", ""), start).HeadingAs(OwnSide);
        // Hung on the arrow's own object, so the MoveTo below sets an offset from the arrow and
        // not a place on the field.
        const Ref<Piece> seen = Piece::Make(arrow->Owner(), Arrow, {}, true).Scaled(1).InFront();
        // The floor of 1 matters: UnitsToEnemy can give 0, and reach divides both the share and
        // the slope below.
        const float reach = std::max(UnitsToEnemy(), 1.0f), aside = Random::Looks().Between(-30, 30);
        // Three tenths of the way, capped at 110, then varied. A reach of 300 gives 90, and so 54
        // to 90; a reach of 400 would give 120, is cut to 110, and ends between 66 and 110.
        const float height = std::min(reach * 0.3f, 110.0f) * Random::Looks().Between(0.6f, 1);
        do {
            co_await NextStep();
            arrow->MoveTowards(EnemyPosition() + Vec3{0, FlightY, 0}, Speed);
            // Counted along x alone and held at 1. Beyond that the parabola would turn negative
            // and sink the picture below the line of flight.
            const float share = std::min(std::abs(arrow->Position().x - start.x) / reach, 1.0f);
            // 4 * share * (1 - share) is 0 at both ends and 1 half way: with a height of 80 the
            // picture is 60 up at a quarter and 80 at the half. The sideways shift is complete
            // after a third of the way. Dividing by UsualScale turns field units into those of the
            // parent.
            seen->MoveTo(Vec3{0, height * 4 * share * (1 - share), aside * std::min(3 * share, 1.0f)} *
                         (1 / Piece::UsualScale));
            // The slope is the derivative of that arc over reach. With height 90 and reach 300 it
            // starts at 1.2, about 50 degrees, is level half way, and ends at the same angle
            // downwards. Dividing by Radians(1) gives degrees.
            seen->Owner().Rotation.z = -std::atan(height * 4 * (1 - 2 * share) / reach) / Radians(1);
        } while (!Strike(arrow->Position(), 50, Fire));
        // FlightY is taken off again to reach the ground, and aside added, so the fire stands
        // under the picture and not under the unseen arrow.
        Loop(Flame, arrow->Position() + Vec3{0, -FlightY, aside}).FadeAway(0.8f);
        arrow->Destroy();
        MagicControl::ClearHitMarks();
    }

    // Along the field, to the first of their men ahead.
    float UnitsToEnemy() const {
        // Multiplying by Forward makes "ahead" positive for either side. Where Forward is -1, a
        // man at x 40 before a caster at 100 gives -60 * -1 = 60.
        const auto ahead = [this](Vec3 place) { return (place.x - CasterPosition().x) * Forward(OwnSide); };
        // The general's distance is the starting value, so an army without soldiers ahead still
        // gives a usable reach.
        float units = std::abs(ahead(EnemyPosition()));
        for (Ref<SoldierControl> soldier : WarControl::Instance().SoldiersOf(EnemySide))
            if (soldier && ahead(soldier->Position()) > 0) units = std::min(units, ahead(soldier->Position()));
        return units;
    }

    // Has no end of its own, and Play does not wait for it. Just the x of the camera's step is
    // used; height and depth stay fixed.
    Job Watch() {
        for (;; co_await NextStep()) Follow({CameraTowards(EnemyPosition(), Speed).x, 0, -100});
    }
};
COMPONENT(Magic546)

// A wedge of torches flies through all that stands before the general, and past him.
class Magic550 : public MagicItemBase {
    static constexpr int Torch = 11001, Blast = 11002;
    static constexpr float Speed = 800;

    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return Family(Torch); }

    Job Play() override {
        // The order counts: the first one, three or five entries are used, so one torch is the
        // tip, three add the inner pair, and five fill the wedge. A higher number in ByLevel would
        // read past the end.
        constexpr Vec3 Wedge[] = {{30, 0, 0}, {0, 0, 50}, {0, 0, -50}, {-30, 0, 100}, {-30, 0, -100}};
        co_await WaitReal(0.3f);
        Pieces torches;
        for (int i = 0; i < ByLevel({1, 3, 5}); ++i)
            torches.push_back(Loop(Torch, CasterPosition() + Wedge[i] * Forward(OwnSide)).HeadingAs(OwnSide));
        do {
            co_await NextStep();
            Follow(CameraTowards({EnemyPosition().x, 0, -100}, Speed));
        } while (std::ranges::all_of(torches, [this](Ref<Piece> torch) { return FlyOn(*torch); }));
        // Struck whether or not a torch came within 40 of him on its way.
        Strike(EnemyPosition(), 50);
    }

    // False once the torch would be more than 200 past the general. The tip leads, so it ends the
    // flight for the whole wedge; the rearmost pair, 60 behind it, is then about 140 past him.
    bool FlyOn(Piece& torch) {
        const Vec3 place = torch.Position() + Ahead(Speed * StepSeconds());
        if ((place.x - EnemyPosition().x) * Forward(OwnSide) > 200) return false;
        torch.MoveTo(place);
        // A hit shows a blast, but the torch flies on, unlike an arrow.
        if (Strike(place, 40, Fire)) Once(Blast, {place.x, 20, place.z - 15}).VanishAtEnd();
        return true;
    }
};
COMPONENT(Magic550)

// Bolts fan out until half way, and meet in the general.
class Magic592 : public MagicItemBase {
    static constexpr int Bolt = 40002, Burst = 40003;
    static constexpr float Speed = 400;
    static constexpr float DepthSeen = 0.6f; // a unit across the field, in units of height

    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return Family(Bolt); }

    Job Play() override {
        co_await WaitReal(0.3f);
        const Vec3 start = CasterPosition(), middle = (start + EnemyPosition()) * 0.5f;
        const float halfWay = std::abs(middle.x - start.x);
        // With half the way at 200, three bolts lie about 54 apart (15 degrees), and five about 40
        // apart (11.25 degrees), the outermost near 80.
        const float spacing = halfWay * std::tan(Radians(ByLevel({15.0f, 11.25f})));
        const float depths[] = {middle.z, spacing, -spacing, 2 * spacing, -2 * spacing};
        std::vector<Vec3> fan;
        for (int i = 0; i < ByLevel({3, 5}); ++i) {
            m_bolts.push_back(Loop(Bolt, start).HeadingAs(OwnSide));
            fan.push_back({middle.x, 0, depths[i]});
        }
        co_await Fly(std::vector(fan.size(), start), fan, halfWay / Speed);
        // The enemy's place is read afresh for the second leg, while the middle stays as it was at
        // the start.
        co_await Fly(fan, std::vector(fan.size(), EnemyPosition()), std::abs(middle.x - CasterPosition().x) / Speed);
        for (Ref<Piece> bolt : m_bolts) {
            bolt->Destroy();
            // Scatter's depth serves as height here, since the bursts share one depth in front.
            const Vec3 off = Scatter(20, 25);
            Launch(Ended(Once(Burst, {EnemyPosition().x + off.x, 25 + off.z, -20}).InFront().VanishAtEnd()));
        }
    }

    // Moves the bolts together for the given time, so the outer ones, with the longer way, arrive
    // with the middle one. from and to need an entry for each of m_bolts, which must not be empty,
    // as the camera follows the first.
    Job Fly(std::vector<Vec3> from, std::vector<Vec3> to, float seconds) {
        for (float share = 0; share < 1;) {
            co_await NextStep();
            // A leg of no length takes one step straight to its end, instead of dividing by zero.
            share = seconds > 0 ? std::min(share + Time::Delta(Clock::Unpaused) / seconds, 1.0f) : 1;
            for (size_t i = 0; i < m_bolts.size(); ++i) {
                m_bolts[i]->MoveTo(Lerp(from[i], to[i], share));
                const Vec3 way = to[i] - from[i];
                // For 200 along and 54 across this is atan(54 * 0.6 / 200), about 9 degrees;
                // Forward mirrors it for the other side.
                m_bolts[i]->Owner().Rotation.z =
                    Forward(OwnSide) * std::atan2(way.z * DepthSeen, std::abs(way.x)) / Radians(1);
                Strike(m_bolts[i]->Position(), 50);
            }
            Follow({m_bolts[0]->Position().x, 0, -100});
        }
    }

    Pieces m_bolts;
};
COMPONENT(Magic592)

// A wave of light with a fading trail sweeps through the general, and far beyond.
class Magic598 : public MagicItemBase {
    static constexpr int Wave = 22001, TrailPieces = 12;
    static constexpr float Speed = 600;

    MagicEffect Does() const override { return {MagicEffect::FindsItsMark}; }
    Clips Shown() const override { return Family(Wave, {Trail()}); }

    Job Play() override {
        co_await WaitReal(0.3f);
        // Fixed at the start: the wave does not turn after a general who moves, though the camera
        // does.
        const Vec3 goal = EnemyPosition() + Ahead(400);
        const Ref<Piece> wave = Loop(Wave, CasterPosition() + Ahead(56)).HeadingAs(OwnSide);
        const Pieces trail = CreateTrail();
        for (bool isThere = false; !isThere;) {
            co_await NextStep();
            Follow(CameraTowards(EnemyPosition(), Speed));
            isThere = wave->MoveTowards(goal, Speed);
            Strike(wave->Position(), 50);
            // Same goal and same speed as the wave, so the gaps in the trail stay as CreateTrail
            // set them.
            for (Ref<Piece> piece : trail) piece->MoveTowards(goal, Speed);
        }
        Strike(EnemyPosition(), 50);
    }

    static Clip Trail() {
        return {Clip(Wave).directory, "#3, m012fans0001,m012fans0002, #6, m012fans0003, m012fans0004, "
                                      "m012fans0005, #3, m012fans0006, m012fans0007, m012fans0008"};
    }

    Pieces CreateTrail() {
        const Clip clip = Trail();
        Pieces trail;
        for (int i = 0; i < TrailPieces; ++i) {
            trail.push_back(Loop(clip, CasterPosition() - Ahead(10 * i)).HeadingAs(OwnSide));
            // From 1 for the first piece over 0.5 for the seventh to 1/12 for the last. Without
            // the cast, whole-number division would leave them all opaque.
            trail.back()->Sprite->Tint.a = 1 - float(i) / TrailPieces;
        }
        return trail;
    }
};
COMPONENT(Magic598)
