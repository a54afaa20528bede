// Water, ice and wind.
#include "config/AnimationComponent.h"
#include "config/BaseRows.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"

// Columns of water burst from the ground. A magic whose own pictures are a downpour lets it rain on the same places.
class Magic504 : public MagicItemBase {
    static constexpr int FirstColumn = 36004, LastColumn = 36011, Foam = 36012;

    Clips Shown() const override { return Family(Foam, {OwnClip()}); }

    Job Play() override {
        co_await WaitReal(0.5f);
        const Vec3 centre = EnemyCentre();
        // Not awaited: the camera is on its way while the half second below runs.
        StartGlide({centre.x, 0, -180});
        co_await Wait(0.5f);
        for (int i = ByLevel({3, 5, 8}); i > 0; --i) {
            Piece& foam = Loop(Foam, centre + Scatter(100, 80)).OnGround().Leave();
            // The foam carries the job, since Play goes on to the next place at once and ends half
            // a second after the last, when a column may still be rising.
            StartJob(foam, MagicInfo->Directory == "/Effects/downpour/" ? Rain(foam, OwnClip()) : Gush(foam));
            PlaySound("M026SND01");
            Strike(foam.Position(), 100);
            co_await Wait(0.15f);
        }
        co_await Wait(0.5f);
    }

    static Job Rain(Ref<Piece> foam, Clip clip) {
        // The rain hangs on the foam's object, and the foam stays until the clip has run out.
        co_await Ended(Piece::Make(foam->Owner(), clip, {}, false).Scaled(1));
        foam->FadeAway(0.5f);
    }

    static Job Gush(Ref<Piece> foam) {
        constexpr Vec3 Tall{1, 2, 1};
        // Models 36004 to 36010 play one after another, each to its end. The last, 36011, loops
        // instead, and fades together with the foam.
        for (int model = FirstColumn; model < LastColumn; ++model)
            co_await Ended(Piece::Make(foam->Owner(), model, {}, false).Scaled(Tall).VanishAtEnd());
        Piece::Make(foam->Owner(), LastColumn, {}, true).Scaled(Tall).FadeAway(0.5f);
        foam->FadeAway(0.5f);
    }
};
COMPONENT(Magic504)

// Ice shoots up, two clusters a second. A magic whose own pictures are hail lets it come down there.
class Magic551 : public MagicItemBase {
    static constexpr int Ice = 32002;

    Clips Shown() const override { return Family(Ice, {OwnClip()}); }

    Job Play() override {
        co_await WaitReal(0.3f);
        const Vec3 centre = EnemyCentre();
        for (int wave = ByLevel({1, 2, 3}); wave > 0; --wave) {
            const Vec3 places[] = {centre + Scatter(150, 80), centre + Scatter(150, 80)};
            for (Vec3 place : places) Launch(Freeze(place));
            // The camera goes to the second of the two clusters.
            PutCamera(places[1] + Vec3{0, 0, -100});
            co_await Wait(1);
        }
    }

    Job Freeze(Vec3 place) {
        constexpr Vec3 Offsets[] = {{-20, 0, -20}, {20, 0, 20}, {25, 0, -20}, {-25, 0, 20}};
        // The blow falls as the ice appears, once for the whole cluster.
        Strike(place, 100);
        Pieces cluster;
        const bool isHail = MagicInfo->Directory == "/Effects/hail/";
        if (isHail) cluster.push_back(Loop(OwnClip(), place + Vec3{0, 0, -25}));
        // Four pieces round the place, at 0.3 to 0.5 of their size. Beside hail they are half as
        // big, 0.15 to 0.25.
        for (Vec3 offset : Offsets)
            cluster.push_back(
                Loop(Ice, place + offset).Scaled(Random::Looks().Between(0.3f, 0.5f) * (isHail ? 0.5f : 1)));
        co_await WaitReal(1);
        for (Ref<Piece> ice : cluster) ice->FadeAway(0.5f);
        // Covers the fade begun just above.
        co_await Wait(0.5f);
    }
};
COMPONENT(Magic551)

// Whirlwinds spiral outwards.
class Magic554 : public MagicItemBase {
    static constexpr int Swirl = 21001, Foot = 21002, Swirls = 12;

    Clips Shown() const override { return Family(Swirl); }

    Job Play() override {
        co_await GoToEnemyArmy(-150);
        // No wait between them, so the whirlwinds start together.
        for (int i = ByLevel({1, 3, 5}); i > 0; --i) Launch(Whirl(m_armyCenterPoint + Scatter(150, 150)));
    }

    Job Whirl(Vec3 centre) {
        // These numbers shape the path, and Strike follows the path, so they do not come from
        // Random::Looks() as the jitter does.
        float degrees = Utility::RandomInt(0, 360), radius = Utility::RandomInt(10, 50);
        const float degreesASecond = Utility::RandomInt(100, 300), unitsASecond = Utility::RandomInt(30, 80);
        Vec3 place = Utility::GetCirclePoint(centre, radius, degrees);
        const Ref<Piece> foot = Loop(Foot, place);
        Pieces stack;
        for (int i = 0; i < Swirls; ++i) {
            // A funnel: the lowest swirl is 8 up at scale 0.2, and the twelfth 96 up at 1.08.
            stack.push_back(Loop(Swirl, place + Vec3{0, 8.0f * (i + 1), 0}).Scaled(0.2f + 0.08f * i));
            // Gives 1, 4, 3, 2 and again from 1, so neighbours in the stack do not show the same
            // picture.
            stack.back()->Animation->SetAnimationIndex(1 + i * 3 % 4);
        }

        const auto jitter = [] { return Random::Looks().Between(-10, 10); };
        for (Lasting whirling(3); whirling; co_await NextStep()) {
            degrees += degreesASecond * StepSeconds();
            // In three seconds the circle widens by 90 to 240 units.
            radius += unitsASecond * StepSeconds();
            place = Utility::GetCirclePoint(centre, radius, degrees);
            foot->MoveTo(place);
            // Each swirl keeps its own height. The jitter is added to the shared place and not to
            // the swirl's last one, so it cannot pile up and pull the funnel apart.
            for (Ref<Piece> swirl : stack) swirl->MoveTo(place + Vec3{jitter(), swirl->Position().y, jitter()});
            Strike(place, 30);
        }
    }
};
COMPONENT(Magic554)
