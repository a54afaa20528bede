// Fire among the enemy, and around the caster.
#include "config/AnimationComponent.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"

using Utility::GetCirclePoint;

// Jars of oil lie among the enemy for a moment, and burst.
class Magic505 : public MagicItemBase {
    static constexpr int Jar = 44001, Blast = 44003, FirstShard = 44005;

    Clips Shown() const override { return Family(Jar); }

    // The glide is started but not awaited, so the jars are launched in the same step, while the
    // camera is on its way.
    Job Play() override {
        co_await WaitReal(0.3f);
        const Vec3 centre = EnemyCentre();
        StartGlide({centre.x, 0, -180});
        // Used for both x and z, so that a greater number of jars also gets more ground.
        const int reach = ByLevel({80, 150, 200});
        for (int i = ByLevel({2, 5, 8}); i > 0; --i) Launch(Burst(centre + Scatter(reach, reach)));
    }

    Job Burst(Vec3 place) {
        const Ref<Piece> jar = Loop(Jar, place);
        // Drawn for each jar, so that they do not all burst together.
        co_await WaitReal(Utility::RandomFloat(0.8f, 1.5f));
        jar->Destroy();
        // The jar's only strike. The shards and the five blasts scattered around it are for show.
        Strike(place, 150, Fire);
        Shatter(FirstShard, place);
        Random& looks = Random::Looks();
        for (int i = 0; i < 5; ++i) {
            const Vec3 offset{looks.Between(-50, 50), 0, looks.Between(-50, 50)};
            Once(Blast, place + offset).Scaled(looks.Between(0.3f, 0.5f)).VanishAtEnd();
        }
        co_await WaitReal(0.5f);
    }
};
COMPONENT(Magic505)

class Blaze : public MagicItemBase {
protected:
    // For as long as the magic lasts.
    Job Burn(Vec3 place) {
        // Never returns, so it has to be started as a job beside Play; awaiting it would hold Play
        // up for good.
        for (;; co_await NextStep()) Strike(place, 100, Fire);
    }
};

// Fires break out, one after another.
class Magic507 : public Blaze {
    static constexpr int Flames = 33001;

    Clips Shown() const override { return Family(Flames); }

    // The fires start 0.2 to 0.5 seconds apart and all burn on together, so the first does harm
    // for the longest time.
    Job Play() override {
        const Vec3 centre = EnemyCentre();
        co_await WaitReal(0.3f);
        co_await Glide({centre.x, 0, -180});
        Pieces fires;
        for (int i = ByLevel({1, 3, 5}); i > 0; --i) {
            fires.push_back(Loop(Flames, centre + Scatter(100, 100)));
            StartJob(this, Burn(fires.back()->Position()));
            co_await Wait(Utility::RandomFloat(0.2f, 0.5f));
        }
        // Gives the last fire its full second before they all fade.
        co_await Wait(1);
        for (Ref<Piece> fire : fires) fire->FadeAway(0.5f);
    }
};
COMPONENT(Magic507)

// Pillars of fire in two rows.
class Magic600 : public Blaze {
    static constexpr int Pillar = 47004;

    Clips Shown() const override { return Family(Pillar); }

    Job Play() override {
        // The order matters, because a lower level uses only the first four: these make a full
        // pair of rows at z -50 and 50, and the rest add -150 and 0. ByLevel must not ask for more
        // than the eight listed.
        constexpr Vec3 Offsets[] = {{-100, 0, -50},  {100, 0, 50}, {-100, 0, 50}, {100, 0, -50},
                                    {-100, 0, -150}, {100, 0, 0},  {-100, 0, 0},  {100, 0, -150}};
        co_await GoToEnemyArmy(-100);
        for (int i = 0; i < ByLevel({4, 8}); ++i) {
            // Width and depth are set from the start, and only the height grows, so the pillar
            // shoots up from the ground.
            Loop(Pillar, m_armyCenterPoint + Offsets[i]).Grow({0.4f, 0, 0.4f}, {0.4f, 1.5f, 0.4f}, 0.2f);
            StartJob(this, Burn(m_armyCenterPoint + Offsets[i]));
        }
        co_await Last(3);
    }
};
COMPONENT(Magic600)

// Four fireballs spiral in, burn as one, and fly apart as pillars.
class Magic607 : public MagicItemBase {
    static constexpr int Ball = 41001, Wall = 41005, Pillar = 41008, FirstFlame = 41009;
    static constexpr float DegreesASecond = 180;

    Clips Shown() const override { return Family(Ball); }

    // The wait of one second matches the length of SpiralIn, so the wall goes up as the balls
    // meet. The balls do no harm; the wall strikes in every step for a second, and the pillars
    // strike on their way out.
    Job Play() override {
        co_await GoToEnemyArmy(-50);
        for (int arm = 0; arm < 4; ++arm) StartJob(this, SpiralIn(90 * arm));
        co_await Wait(1);
        const Ref<Piece> wall = Loop(Wall, m_armyCenterPoint);
        for (Lasting burning(1); burning; co_await NextStep()) Strike(m_armyCenterPoint, 100, Fire);
        wall->Destroy();
        for (int arm = 0; arm < 4; ++arm) Launch(SpiralOut(90 * arm));
    }

    Job SpiralIn(float degrees) {
        const Ref<Piece> ball = Loop(Ball, GetCirclePoint(m_armyCenterPoint, 100, degrees));
        for (float seconds = 0; seconds < 1; seconds += StepSeconds()) {
            // The radius shrinks to nothing during half a turn: after half a second the first ball
            // is 50 from the centre, at 90 degrees.
            ball->MoveTo(GetCirclePoint(m_armyCenterPoint, 100 * (1 - seconds), degrees + DegreesASecond * seconds));
            co_await NextStep();
        }
        ball->Destroy();
    }

    // The reverse of SpiralIn, but three times as wide: after half a second the first pillar is
    // 150 out, at 90 degrees.
    Job SpiralOut(float degrees) {
        const Ref<Piece> pillar = Loop(Pillar, m_armyCenterPoint);
        // Made on the pillar's own object, so it travels along without being moved itself.
        Piece::Make(pillar->Owner(), FirstFlame + Random::Looks().Range(0, 2), {}, true).Scaled(1);
        for (float seconds = 0; seconds < 1; seconds += StepSeconds()) {
            pillar->MoveTo(GetCirclePoint(m_armyCenterPoint, 300 * seconds, degrees + DegreesASecond * seconds));
            Strike(pillar->Position(), 50, Fire);
            co_await NextStep();
        }
    }
};
COMPONENT(Magic607)

// A ring spreads from the caster, and blasts go up around him.
class Magic508 : public MagicItemBase {
    static constexpr int Ring = 18002, Blast = 18003;

    MagicEffect Does() const override { return {MagicEffect::StrikesAround, ByLevel({80, 150, 200})}; }
    Clips Shown() const override { return Family(Ring); }

    Job Play() override {
        co_await WaitReal(0.3f);
        Loop(Ring, CasterPosition()).OnGround().Grow({0.4f, 0.4f, 0.4f}, {1.2f, 1.2f, 1.2f}, 0.5f).FadeAway(0.8f);
        co_await Wait(0.5f);
        // Read once, after the wait: the blasts stay around this point even if the caster walks
        // on.
        const Vec3 centre = CasterPosition();
        // Taken from Does, so the reach that is declared and the one the blasts scatter over
        // cannot differ.
        const int reach = Does().figure;
        for (int i = ByLevel({10, 20, 30}); i > 0; --i) {
            // The blast's own position is used, so that the harm falls where the random draw has
            // put the picture.
            Strike(Once(Blast, centre + Scatter(reach, reach)).VanishAtEnd().Position(), 50, Fire);
            co_await Wait(0.1f);
        }
    }
};
COMPONENT(Magic508)

// Burning stones circle the caster, now near and now far.
class Magic549 : public MagicItemBase {
    static constexpr int Flame = 31001, Stone = 31002;
    // More than two turns a second, or nearly seven in the three seconds of Circle.
    static constexpr float DegreesASecond = 820.7f;

    MagicEffect Does() const override { return {MagicEffect::StrikesAround, 150}; }
    Clips Shown() const override { return Family(Flame); }

    Job Play() override {
        co_await WaitReal(0.3f);
        const int pairs = ByLevel({4, 8});
        // Spread evenly: four pairs start at 0, 90, 180 and 270 degrees.
        for (int i = 0; i < pairs; ++i) Launch(Circle(360.0f * i / pairs));
    }

    // The radius starts at 100 and shrinks, reaches 50 after half a second, 150 a second later,
    // and turns back again. The caster's position is read in every step, so the circle moves with
    // him.
    Job Circle(float degrees) {
        const float widest = Does().figure;
        float radius = 100, widening = -100; // units a second
        const Ref<Piece> flame = Loop(Flame, GetCirclePoint(CasterPosition(), radius, degrees)).Scaled(1);
        // Hangs on the flame's object, so that moving the flame carries the stone too.
        Piece::Make(flame->Owner(), Stone, {}, true).Scaled(1);
        for (Lasting circling(3); circling;) {
            co_await NextStep();
            radius += widening * StepSeconds();
            // Only the limit ahead is tested. A step that overshoots it turns the stone round
            // once, and the next step cannot turn it back.
            if (widening < 0 ? radius <= 50 : radius >= widest) widening = -widening;
            degrees += DegreesASecond * StepSeconds();
            // Has to come before the move, so that the trail is left at the old place.
            Loop(Flame, flame->Position()).Scaled(0.8f).FadeAway(0.2f); // what trails behind
            flame->MoveTo(GetCirclePoint(CasterPosition(), radius, degrees));
            Strike(flame->Position(), 10, Fire);
        }
    }
};
COMPONENT(Magic549)

// Rings of eight flames run out from the caster.
class Magic556 : public MagicItemBase {
    static constexpr int Flame = 19002;
    const Clip m_ring{"/Effects/fire-ring", "#2,1,2,3,4"};

    MagicEffect Does() const override { return {MagicEffect::StrikesAround, 75}; }
    Clips Shown() const override { return Family(Flame, {m_ring}); }

    Job Play() override {
        co_await WaitReal(0.3f);
        for (int ring = ByLevel({4, 8}); ring > 0; --ring) {
            Loop(m_ring, CasterPosition()).OnGround().Grow({}, {0.5f, 0.5f, 0.5f}, 0.5f).FadeAway(0.6f);
            // A point on a circle about the origin serves as a velocity: 150 units a second, at
            // 22.5 degrees, 67.5 and so on. In the half second a flame lasts it gets about 75
            // units, the figure in Does.
            for (int i = 0; i < 8; ++i) Launch(RunOut(GetCirclePoint({}, 150, 45 * (i + 0.5f))));
            co_await Wait(0.1f);
        }
    }

    // It swells on its way, and burns down where it ends.
    Job RunOut(Vec3 velocity) {
        Random& looks = Random::Looks();
        const float size = looks.Between(0.34f, 0.5f);
        const Vec3 full{velocity.x > 0 ? -size : size, size, size};
        // This piece carries the movement and the lifetime, while the one made on it below is the
        // one that swells.
        const Ref<Piece> flame = Loop(Clip("", ""), CasterPosition()).Scaled(1).FadeAway(0.5f);
        const Ref<Piece> seen = Piece::Make(flame->Owner(), Flame, {}, true);
        seen->Animation->SetAnimationIndex(looks.Range(1, 6));
        // Kept up to date in the loop, because the flame can no longer be asked for its place once
        // it is gone.
        Vec3 end = flame->Position();
        for (float seconds = 0; flame; co_await NextStep()) {
            flame->MoveTo(flame->Position() + velocity * StepSeconds());
            Strike(flame->Position(), 10, Fire);
            end = flame->Position();
            seconds += StepSeconds();
            // Starts at a tenth of full size and swells ever faster: about a third after a quarter
            // of a second, full size at half a second, when the flame ends.
            seen->Scaled(full * std::min(0.1f + 3.6f * seconds * seconds, 1.0f));
        }
        Loop(Flame, end).Scaled(full).FadeAway(0.4f);
    }
};
COMPONENT(Magic556)
