// Dragons.
#include "config/AnimationComponent.h"
#include "core/Random.h"
#include "engine/Tween.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"

// Dragons burst out of one point each, and sweep across the enemy's army, with nine pieces of falling fire behind.
class Magic512 : public MagicItemBase {
    static constexpr int Dragon = 27002, Drops = 27005, LaterDrops = 27008, Length = 10;
    static constexpr float FlightY = 30;

    Clips Shown() const override { return Family(Dragon); }

    // Emerge and Fly run side by side: one adds pieces to m_listObjects while the other already
    // moves those that are there.
    Job Play() override {
        const float centreX = EnemyCentre().x;
        co_await WaitReal(0.3f);
        co_await Glide({centreX, 0, -180});
        // Starts 100 units short of the centre. At Fly's 100 units a second the head crosses the
        // centre about a second later.
        StartJob(this, Emerge(centreX - Ahead(100).x));
        StartJob(this, Fly());
        co_await Last(3);
        for (Ref<Piece> piece : m_listObjects) piece->FadeAway(0.5f);
        co_await WaitReal(0.5f);
    }

    Job Emerge(float startX) {
        // One depth for each dragon, so the level sets their number, from one to four.
        const auto depths = ByLevel<std::vector<float>>({{0}, {0, -100}, {-100, 0, 100}, {-150, -50, 50, 150}});
        for (int i = 0; i < Length; ++i) {
            const int model = i == 0 ? Dragon : i % 2 ? Drops : LaterDrops;
            const float behind = i * 0.01f; // so that the dragon is drawn last
            for (float z : depths) {
                Piece& piece = Loop(model, {startX, FlightY, z + behind}).HeadingAs(OwnSide).FadeIn(0.3f);
                m_listObjects.push_back(piece);
                // Only the heads swell and get a random start to their animation; the fire behind
                // them just fades in.
                if (i > 0) continue;
                piece.Grow(piece.Owner().Scale * 0.2f, piece.Owner().Scale, 0.5f);
                piece.Animation->SetAnimationIndex(Random::Looks().Range(1, 13)); // no two wind alike
            }
            // Every piece starts at the same point and moves off at once, so a tenth of a second
            // puts about 10 units between neighbours.
            co_await Wait(0.1f);
        }
    }

    // Every tenth piece strikes, whichever dragon's it is.
    Job Fly() {
        for (;; co_await NextStep())
            for (size_t i = 0; i < m_listObjects.size(); ++i) {
                const Ref<Piece> piece = m_listObjects[i];
                // Pieces that are gone keep their entry, so the indices that choose the striking
                // pieces do not shift.
                if (!piece) continue;
                Vec3 place = piece->Position() + Ahead(100 * StepSeconds());
                // The height follows from x alone, between 21 and 39, so each piece passes through
                // the same wave as the head before it.
                place.y = FlightY + 9 * std::sin(place.x / 18);
                piece->MoveTo(place);
                // Emerge adds one piece for each dragon in turn. With four dragons, entry 10 is
                // therefore the third piece of the third dragon, and entries 0, 10, 20 and 30
                // strike.
                if (i % Length == 0) Strike(place, 80, Fire);
            }
    }

    // Shared by three jobs: Emerge appends, Fly moves and strikes, Play fades.
    Pieces m_listObjects;
};
COMPONENT(Magic512)

// The yellow dragon winds round the caster and sends ten fires up, which come down on the enemy.
class Magic526 : public MagicItemBase {
    static constexpr int Dragon = 28001, FirstRisingFire = 28002, Fireball = 28005, SmallBlast = 28011;
    const Clip m_motes{"/Effects/motes", "#2,1,2,3,4,5,6,7,8"};
    const Clip m_behind{"/Effects/dragon-behind", "#2,1,2,3,4,5,6,7,8"};
    const Clip m_blast{"/MAGIC/018",
                       "#4, m018E074-5, m018E074-4, m018E074-3, m018E074-2, m018E074-2, @%OM_REMOVE, SCROVER"};

    Clips Shown() const override { return Family(Dragon, {m_motes, m_behind, m_blast}); }

    // The motes and the dragon run as jobs of their own while the fires go up. The camera leaves
    // for the enemy only after the last fire has risen.
    Job Play() override {
        const Ref<Piece> motes = Loop(m_motes, CasterPosition()).FadeIn(0.3f);
        StartJob(this, FollowCaster(motes));
        co_await WaitReal(1);
        StartJob(this, ShowDragon());
        co_await WaitReal(1.5f);
        for (int i = 0; i < 10; ++i) {
            const Vec3 place = CasterPosition() + Scatter(30, 30);
            Loop(FirstRisingFire + Random::Looks().Range(0, 3), place).Slide(place + Vec3{0, 200, 0}).FadeAway(0.8f);
            co_await Wait(0.1f);
        }
        motes->FadeAway(0.5f);

        const Vec3 centre = EnemyCentre();
        co_await Glide({centre.x, 0, -180});
        for (int i = 0; i < 10; ++i) {
            StartJob(this, Fall(centre + Scatter(150, 80)));
            co_await Wait(0.1f);
        }
        co_await Wait(0.5f);
    }

    // Ends by itself when the piece is gone, which Play brings about by fading the motes.
    Job FollowCaster(Ref<Piece> piece) {
        for (; piece; co_await NextStep()) piece->MoveTo(CasterPosition());
    }

    Job ShowDragon() {
        // One half lies 15 behind the caster and the other 15 in front, so that he stands inside
        // the coils. Unlike the motes, they stay where he stood at this moment.
        const Ref<Piece> halves[] = {Loop(m_behind, CasterPosition() + Vec3{0, 0, 15}),
                                     Loop(Dragon, CasterPosition() + Vec3{0, 0, -15})};
        for (Ref<Piece> half : halves) {
            half->HeadingAs(OwnSide).FadeIn(0.5f);
            half->Grow(half->Owner().Scale * 0.6f, half->Owner().Scale, 0.5f);
        }
        co_await WaitReal(2);
        for (Ref<Piece> half : halves) half->Slide(half->Position() + Vec3{0, 60, 0}).FadeAway(0.5f);
    }

    // The ball's life, its tween and the wait before the strike are all 0.3 seconds of game time.
    // They must change together, or the blast and the ball's landing come apart.
    Job Fall(Vec3 place) {
        const Vec3 sky = place + Vec3{0, 150, 0};
        const Ref<Piece> ball = Loop(Fireball, sky).VanishAfter(0.3f, Clock::Game);
        // The cubic ease makes the ball drop late: halfway through the time it has come down only
        // an eighth of the 150 units.
        StartTween(ball,
                   {0.3f, Ease::InCubic, Clock::Game, [=](float share) { ball->MoveTo(Lerp(sky, place, share)); }});
        co_await Wait(0.3f);
        Strike(place, 100, Fire);
        Once(m_blast, place).VanishAtEnd();
        // The small blasts run off to one side, chosen once for each fire, at 0, 10, 20 and 30
        // units. They do no harm; the strike above has done it.
        const float stepX = Random::Looks().Range(0, 2) ? 10 : -10;
        for (int i = 0; i < 4; ++i) {
            Once(SmallBlast, place + Vec3{i * stepX, 0, 0}).VanishAtEnd();
            co_await Wait(0.1f);
        }
    }
};
COMPONENT(Magic526)
