#include "battle/men/Banner.h"

#include "engine/Clock.h"
#include "engine/draw/Canvas.h"

namespace {

// Canvas units from the man's feet, while he faces left.
constexpr Vec2 PoleFoot{30, -70};
constexpr Vec2 LetterMiddle{30, -131}, LetterBox{60, 60}; // from the pole's foot
constexpr float SwayDegrees = 1.6f, SwaysASecond = 0.4f, SinkSeconds = 0.9f;

} // namespace

Object& Banner::AddTo(Object& man, const std::string& letter, Side side, float scale) {
    auto& banner = Object::Create("Banner", man).AddComponent<Banner>();
    banner.Owner().Scale = {scale, scale, scale};
    banner.m_cloth = Picture::Get(side == Side::Left ? "Army/BannerLeft" : "Army/BannerRight");
    banner.m_ink = side == Side::Left ? Palette::Silk0 : Palette::Ink0;
    banner.m_letter.Set(letter, {.size = 38, .bold = true, .tags = false, .across = Align::Middle}, LetterBox);
    banner.m_phase = float(side);
    return banner.Owner();
}

void Banner::Step() {
    m_phase += Radians(360) * SwaysASecond * Time::Delta(Clock::Real);
    if (m_isSinking) m_sunk = std::fmin(1, m_sunk + Time::Delta(Clock::Game) / SinkSeconds);
}

void Banner::Draw(Canvas& canvas, float) {
    canvas.Tint(Palette::White.WithAlpha(1 - m_sunk * m_sunk));
    canvas.Transform(Affine::Move(PoleFoot) * Affine::Turn(3 + SwayDegrees * std::sin(m_phase) + 80 * m_sunk * m_sunk));
    const Vec2 size = m_cloth->Size(), anchor = m_cloth->Anchor();
    canvas.Draw(*m_cloth, {-anchor.x, anchor.y - size.y, size.x, size.y});
    // The letter reads the same whichever way he rides.
    canvas.Transform(Affine::Move(LetterMiddle) * Affine::Scale({canvas.ToPixels().across.x < 0 ? -1.0f : 1, 1}));
    canvas.Draw(m_letter, LetterBox * -0.5f, m_ink);
}
