/*
 * Hangs a banner on a man as a child object and paints it in layers: rim, tinted cloth, pole and
 * two pieces of text. AddTo chooses the pictures and sets the text once, and leaves the rim to a
 * later step. From then on Step only advances two numbers, the phase of the sway and how far the
 * banner has sunk, and Draw works out angle and opacity from them. Sink merely raises the flag
 * that lets the second number grow.
 */
#include "battle/men/Banner.h"

#include "core/TimerManager.h"
#include "engine/Clock.h"
#include "engine/draw/Canvas.h"

namespace {

// Canvas units from the man's feet, while he faces left.
constexpr Vec2 PoleFoot{30, -70}, PoleFootOnCar{137, -62};
constexpr Vec2 LettersMiddle{33, -140}, BelowMiddle{33, -103}, LetterBox{62, 56}; // from the pole's foot
constexpr float LettersSize = 42, BelowSize = 25, PairSize = 28;
constexpr float RimWidth = 4, AidesSize = 0.7f;
// At 0.4 sways a second one full sway takes 2.5 seconds.
constexpr float SwayDegrees = 1.6f, SwaysASecond = 0.4f, SinkSeconds = 0.9f;

} // namespace

Object& Banner::AddTo(Object& man, const Standard& standard, Side side, float scale) {
    auto& banner = Object::Create("Banner", man).AddComponent<Banner>();
    banner.Owner().Scale = {scale, scale, scale};
    banner.m_cloth = Picture::Get(side == Side::Left ? "Army/ClothLeft" : "Army/ClothRight");
    banner.m_pole = Picture::Get(side == Side::Left ? "Army/BannerLeft" : "Army/BannerRight");
    banner.m_color = standard.cloth;
    banner.m_ink = standard.ink;
    // The letters are measured at full size first. If they come out wider than the box, say 70
    // against 62, they are set at 28 instead of 42.
    const bool isPair =
        TextLayout::Measure(standard.letters, {.size = LettersSize, .bold = true, .tags = false}).x > LetterBox.x;
    const auto write = [](TextLayout& text, const std::string& letters, float size) {
        text.Set(letters, {.size = size, .bold = true, .tags = false, .across = Align::Middle}, LetterBox);
    };
    write(banner.m_letters, standard.letters, isPair ? PairSize : LettersSize);
    write(banner.m_below, standard.below, BelowSize);
    banner.m_foot = standard.isOnChariot ? PoleFootOnCar : PoleFoot;
    // The side serves as a starting angle in radians, so the two banners do not sway in step.
    banner.m_phase = float(side);
    if (standard.isAides) banner.m_size = AidesSize;
    // Each in a step of its own, after the battle's first ones, which have enough to do.
    const auto rim = [&banner, side] { banner.m_rim = banner.m_cloth->Rimmed(SideRims[side], RimWidth); };
    TimerManager::Instance().Yield(4 * int(side), {banner, rim});
    return banner.Owner();
}

void Banner::Step() {
    // The sway runs on the real clock and the sinking on the game clock, so a change in the game's
    // pace alters only the sinking.
    m_phase += Radians(360) * SwaysASecond * Time::Delta(Clock::Real);
    if (m_isSinking) m_sunk = std::fmin(1, m_sunk + Time::Delta(Clock::Game) / SinkSeconds);
}

void Banner::Draw(Canvas& canvas, float) {
    // Squaring makes the fall start slowly. Halfway, at 0.5, the banner is still 75% opaque and
    // has tipped by 20 degrees; at 1 it is invisible and has tipped by 80.
    canvas.Tint(Palette::White.WithAlpha(1 - m_sunk * m_sunk));
    // Read from the right: scaled, then turned, then moved to the foot. So it tips about the foot
    // of its pole, and an aide's smaller banner still stands on the same spot.
    canvas.Transform(Affine::Move(m_foot) * Affine::Turn(3 + SwayDegrees * std::sin(m_phase) + 80 * m_sunk * m_sunk) *
                     Affine::Scale({m_size, m_size}));
    const auto draw = [&](const Picture& picture, Color color) {
        const Vec2 size = picture.Size(), anchor = picture.Anchor();
        // Puts the picture's anchor on the pole's foot. The anchor's height counts from the bottom
        // edge: with a height of 100 and an anchor at 10, the picture spans -90 to 10.
        canvas.Draw(picture, {-anchor.x, anchor.y - size.y, size.x, size.y}, {.color = color});
    };
    if (m_rim) draw(*m_rim, Palette::White);
    draw(*m_cloth, m_color);
    draw(*m_pole, Palette::White);
    // The letters read the same whichever way he rides.
    const float way = canvas.ToPixels().across.x < 0 ? -1 : 1;
    for (const auto& [text, middle] : {std::pair(&m_letters, LettersMiddle), std::pair(&m_below, BelowMiddle)}) {
        const Canvas::Scope scope(canvas);
        // Where the man is drawn mirrored, a second mirroring undoes the first. It is done about
        // the text's own middle, so the letters stay in place on the cloth.
        canvas.Transform(Affine::Move(middle) * Affine::Scale({way, 1}));
        canvas.Draw(*text, LetterBox * -0.5f, m_ink);
    }
}
