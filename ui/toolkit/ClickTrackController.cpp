/*
 * Leaves flames and smoke along the pointer's path while the left button is held. Each step drops
 * the puffs whose time is over and emits new ones between the last pointer position and the
 * present one. A puff isn't changed after its birth: Draw works out its place, size and colour
 * from its age. Letting go of the button clears them all at once.
 */
#include "ui/toolkit/ClickTrackController.h"

#include "core/Random.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/draw/Canvas.h"
#include "engine/input/Input.h"

#include <algorithm>

namespace {

// In canvas units and seconds. The smoke begins in the dark, and is larger when it has gone.
struct Kind {
    int aStep;
    // The width at birth lies between least and most, and grows is the factor it has reached at
    // the end: a smoke puff of 20 ends at 52, a flame of 20 at 6.
    float seconds, least, most, rise, grows, alpha;
    Color young, old;
};
constexpr Kind Fire{3, 0.4f, 13, 25, 105, 0.3f, 0.85f, Color::Hex(0xFFD27A), Color::Hex(0xC8371E)};
constexpr Kind Smoke{1, 0.8f, 14, 24, 120, 2.6f, 0.22f, Color::Hex(0x5A4A44), Color::Hex(0x8E8078)};
constexpr float Spread = 4, AsideSpeed = 16;
constexpr float TrailGap = 24; // a quick trail gets more of them
constexpr int MostATrail = 12;
constexpr float Slimness = 1.5f;       // a flame's height over its width
constexpr float LightingShare = 0.15f; // of its time; then it fades

const Kind& KindOf(bool isFire) {
    return isFire ? Fire : Smoke;
}

} // namespace

void ClickTrackController::Created() {
    Widget::Created();
    Area().LiesAt = Order::Fade;
    Area().Untouchable = true;
}

void ClickTrackController::Step() {
    const Press press = Input::Of(MouseButton::Left);
    if (!press.held) return m_puffs.clear();
    // Without this the first trail would start where the previous press left off.
    if (press.wentDown) m_pointer = Input::Pointer();

    const double now = Time::Now(Clock::Real);
    // Smoke lives twice as long as fire, so the order of birth isn't the order of expiry and the
    // whole list is searched.
    std::erase_if(m_puffs, [now](const Puff& puff) { return now >= puff.born + KindOf(puff.isFire).seconds; });
    // A move of 100 units adds 4 puffs of each kind, which makes 7 flames and 5 smoke puffs; from
    // 288 units on the limit of 12 holds.
    const int more = std::min(int((Input::Pointer() - m_pointer).Length() / TrailGap), MostATrail);
    for (const bool isFire : {false, true})
        for (int i = 0; i < KindOf(isFire).aStep + more; ++i)
            Emit(isFire, Lerp(m_pointer, Input::Pointer(), Random::Looks().Between(0, 1)));
    m_pointer = Input::Pointer();
}

void ClickTrackController::Emit(bool isFire, Vec2 from) {
    Random& looks = Random::Looks();
    const Kind& kind = KindOf(isFire);
    const Vec2 aside{looks.Between(-Spread, Spread), looks.Between(-Spread, Spread)};
    const Vec2 speed{looks.Between(-AsideSpeed, AsideSpeed), -kind.rise * looks.Between(0.7f, 1.3f)};
    m_puffs.push_back({isFire, from + aside, speed, looks.Between(kind.least, kind.most), Time::Now(Clock::Real)});
}

void ClickTrackController::Draw(Canvas& canvas, Vec2, ControlState, float blend) {
    if (m_puffs.empty()) return;
    const PicturePtr picture = Picture::Get("puff");
    // Puts the clock back by the part of a step still to be blended. A new puff can then lie in
    // the future, which is why its seconds are held at 0 or above.
    const double now = Time::Now(Clock::Real) - (1 - blend) * Frame::StepSeconds;
    const Canvas::Scope scope(canvas);
    canvas.Glide();
    for (const bool isFire : {false, true}) // the fire over its smoke
        for (const Puff& puff : m_puffs) {
            const Kind& kind = KindOf(isFire);
            const float seconds = std::max(0.0f, float(now - puff.born)), age = seconds / kind.seconds;
            // Expired puffs stay in the list until the next step, and their alpha would be
            // negative.
            if (puff.isFire != isFire || age >= 1) continue;
            // A flame brightens for 0.06 of its 0.4 seconds and then fades to nothing; both
            // formulas give 1 where they meet.
            const float shown = age < LightingShare ? age / LightingShare : (1 - age) / (1 - LightingShare);
            const float width = puff.size * Lerp(1.0f, kind.grows, age), height = width * (isFire ? Slimness : 1);
            const Vec2 middle = puff.from + puff.speed * seconds;
            canvas.Draw(*picture, {middle.x - width / 2, middle.y - height / 2, width, height},
                        {.color = Lerp(kind.young, kind.old, age).WithAlpha(kind.alpha * shown)});
        }
}
