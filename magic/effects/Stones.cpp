// What falls on the enemy or rolls over him, and the ground that breaks beneath him.
#include "battle/WarControl.h"
#include "config/AnimationComponent.h"
#include "config/BaseRows.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"

// One blow on the centre of the enemy's army, with the pictures of the magic's own row.
class Magic102 : public MagicItemBase {
    Job Play() override {
        co_await GoToEnemyArmy(-30, 0.5f);
        // Held in a variable so that the blow can fall while the picture still plays, and Play can
        // then wait for its end.
        const Ref<Piece> picture = Once(OwnClip(), m_armyCenterPoint).Scaled(1);
        PlaySound(MagicInfo->Sound);
        co_await WaitReal(0.5f);
        Strike(m_armyCenterPoint, m_range);
        co_await Ended(picture);
    }
};
COMPONENT(Magic102)

class StoneRain : public MagicItemBase {
protected:
    static constexpr int Region = 150;

    // Returns as soon as the fade begins; a caller that must outlast the fade has to wait for it.
    static Job Settle(Ref<Piece> stone) {
        co_await Ended(stone);
        stone->FadeAway(0.5f);
    }
};

// Twenty rocks, while the earth shakes.
class Magic540 : public StoneRain {
    const Clip m_rock{"/magic/010", "#2, M010swa1, M010swa2, $m010snd01, M010swa3, M010swa4, M010swa5, M010swa6, "
                                    "M010swa7, M010swa8, M010swa9, M010swa10"};

    Clips Shown() const override { return {m_rock}; }

    Job Play() override {
        co_await GoToEnemyArmy(-180);
        StartJob(this, Shake());
        for (int i = 0; i < 20; ++i) {
            const Vec3 place = m_armyCenterPoint + Scatter(100, 100);
            const float size = Random::Looks().Between(0.7f, 1.25f);
            // A negative width mirrors the rock, so one clip gives two shapes.
            Piece& rock = Once(m_rock, place).Scaled({Random::Looks().Range(0, 2) ? size : -size, size, size}).Leave();
            // The rock carries its own job, because Lie runs on well after Play has thrown the
            // last one.
            StartJob(rock, Lie(rock));
            // The blow falls as the rock's clip begins, not when it has come to rest.
            Strike(place, Region);
            co_await Wait(0.1f);
        }
    }

    static Job Lie(Ref<Piece> rock) {
        co_await Ended(rock);
        co_await Wait(1.5f);
        rock->FadeAway(0.5f);
    }

    // Without dice: where the camera stands decides how long the next magic waits for it.
    Job Shake() {
        // A step turns the sine by 2.4 radians, about 137 degrees, so the camera leaps from side
        // to side: 0, then 13.5, -19.9 and 15.9 from the centre. The loop has no end of its own.
        for (int step = 0;; ++step, co_await NextStep())
            Follow({m_armyCenterPoint.x + 20 * std::sin(2.4f * step), 0, -180});
    }
};
COMPONENT(Magic540)

// Meteors; at the first level only one, on the general.
class Magic548 : public StoneRain {
    static constexpr int Meteor = 20002;

    // Play asks this too, so where the meteors fall cannot differ from what the magic says of
    // itself.
    MagicEffect Does() const override { return {m_level <= 0 ? MagicEffect::FindsItsMark : MagicEffect::FallsOnArmy}; }
    Clips Shown() const override { return Family(Meteor); }

    Job Play() override {
        co_await WaitReal(0.3f);
        const bool isAimed = Does().kind == MagicEffect::FindsItsMark;
        const Vec3 centre = isAimed ? EnemyPosition() + Vec3{0, 0, -10} : EnemyCentre();
        // One meteor on one man is watched from 50 away, a shower on the army from 150.
        co_await Glide({centre.x, 0, isAimed ? -50.0f : -150.0f});
        const Clip fall(Clip(Meteor).directory, "#2, M010swb1, M010swb2, M010swb3, M010swb4");
        for (int i = ByLevel({1, 5, 10}); i > 0; --i) {
            Launch(Drop(fall, isAimed ? centre : centre + Scatter(100, 100)));
            co_await Wait(0.2f);
        }
    }

    Job Drop(Clip fall, Vec3 place) {
        Strike(place, Region);
        co_await Settle(Once(fall, place));
        // Settle has just begun a fade of half a second, and this lets it finish.
        co_await Wait(0.5f);
    }
};
COMPONENT(Magic548)

// The ground bursts open.
class Magic557 : public MagicItemBase {
    static constexpr int Eruption = 35001, Crack = 35002;

    Clips Shown() const override { return Family(Eruption); }

    Job Play() override {
        co_await GoToEnemyArmy(-150);
        for (int i = ByLevel({3, 6}); i > 0; --i) {
            Launch(Burst(m_armyCenterPoint + Scatter(100, 80)));
            co_await Wait(0.1f);
        }
    }

    Job Burst(Vec3 place) {
        Once(Eruption, place).VanishAfter(1, Clock::Game);
        // The crack opens from nothing to 0.8 and fades within the same second, which is also how
        // long Burst lasts.
        Loop(Crack, place).OnGround().Grow({}, {0.8f, 0.8f, 0.8f}, 1).FadeAway(1);
        Strike(place, 200);
        co_await Wait(1);
    }
};
COMPONENT(Magic557)

// Rows of things roll in from the far edge. Each breaks on the first men that it meets.
class Rolling : public MagicItemBase {
protected:
    // How a kind of roller is laid out. toEitherSide leaves out the middle one: 5 means eleven
    // abreast, which at a spacing of 40 stretch from -200 to 200.
    struct Figures {
        int model; // the seven that follow it are its fragments
        int toEitherSide;
        float spacing, secondsApart;
        int region;
    };

    Job RollRows(Figures figures) {
        constexpr int MostRows = 10;
        StartJob(this, KeepArmyInSight());
        // Level 0 sends one row and level 2 three. Levels below 0 still send one, and from level 9
        // on there are ten.
        for (int rows = std::clamp(m_level + 1, 1, MostRows); rows > 0; --rows) {
            // The middle one starts at depth 250 and the others at 300, so it leads its row by 50.
            for (int i = -figures.toEitherSide; i <= figures.toEitherSide; ++i)
                Launch(Roll(figures, {m_armyCenterPoint.x + i * figures.spacing, 0, i ? 300.0f : 250.0f}));
            co_await Wait(figures.secondsApart);
        }
    }

private:
    // It marches on, while the last of the things still roll where it stood.
    Job KeepArmyInSight() {
        constexpr float UnitsASecond = 200;
        WarControl& war = WarControl::Instance();
        // Gives way while something else moves the camera. It keeps the present depth and changes
        // x alone, and stops when the battle is decided.
        for (; !war.IsDecided(); co_await NextStep())
            if (!war.m_isCameraMoving)
                war.TrackCamera(CameraTowards({EnemyCentre().x, 0, war.m_cameraPosCur.z}, UnitsASecond));
    }

    Job Roll(Figures figures, Vec3 start) {
        // 96 to 144 units a second. The speed decides when and whom it hits, so it is not drawn
        // from Random::Looks(), which serves the animation's pace below. Keep the two apart.
        const float speed = 120 * Utility::RandomFloat(0.8f, 1.2f);
        const Ref<Piece> roller = Loop(figures.model, start).FadeIn(0.5f);
        roller->Animation->SetSpeed(Random::Looks().Between(0.8f, 1.2f));
        // MoveTowards gives true at the near edge, and the loop ends without a hit; a hit leaves
        // it by the break. Either way the roller is destroyed below.
        for (co_await NextStep(); !roller->MoveTowards({start.x, 0, -250}, speed); co_await NextStep()) {
            if (!Strike(roller->Position(), figures.region)) continue;
            Shatter(figures.model + 1, roller->Position());
            break;
        }
        roller->Destroy();
    }
};

// Barrels.
class Magic506 : public Rolling {
    static constexpr int Barrel = 49001;

    Clips Shown() const override { return Family(Barrel); }

    Job Play() override {
        // Has to be finished before RollRows, which lays its rows out round m_armyCenterPoint.
        co_await GoToEnemyArmy(-180, 0.5f);
        PlaySound("M004SND01");
        co_await RollRows({.model = Barrel, .toEitherSide = 5, .spacing = 40, .secondsApart = 0.5f, .region = 80});
    }
};
COMPONENT(Magic506)

// Boulders.
class Magic555 : public Rolling {
    static constexpr int Boulder = 38001;

    Clips Shown() const override { return Family(Boulder); }

    Job Play() override {
        co_await GoToEnemyArmy(-180, 0.5f);
        // Five abreast at 80 apart reach from -160 to 160, fewer than the barrels but with a wider
        // blow.
        co_await RollRows({.model = Boulder, .toEitherSide = 2, .spacing = 80, .secondsApart = 0.8f, .region = 120});
    }
};
COMPONENT(Magic555)
