/*
 * Keeps a single target in shared state and draws a frame around it that first closes in and then
 * breathes. PutOn sets the target and restarts the timing, Find picks its entry from those drawn,
 * and Draw paints around that entry. Draw uses the stored picture unchecked, so a target must have
 * been set before.
 */
#include "engine/view/Ring.h"

#include "engine/Clock.h"
#include "engine/Tween.h"
#include "engine/draw/Canvas.h"

#include <algorithm>
#include <numbers>

namespace {

// In canvas units, from the element's edge outwards.
constexpr float Gap = 7, Breath = 2.5f, ComesFrom = 22;
constexpr float BreathSeconds = 1.6f, ArrivalSeconds = 0.15f;
constexpr float OutlineWidth = 2;

struct {
    Ref<Object> element;
    PicturePtr picture;
    double since = 0;
} g_ring;

float GapNow() {
    const float seconds = float(Time::Now(Clock::Real) - g_ring.since);
    if (seconds < ArrivalSeconds) return Lerp(ComesFrom, Gap, Eased(Ease::OutQuad, seconds / ArrivalSeconds));
    // The sine starts at 0 when the arrival ends, so the gap goes on from 7 without a jump, then
    // swings between 4.5 and 9.5.
    return Gap + Breath * std::sin((seconds - ArrivalSeconds) / BreathSeconds * 2 * std::numbers::pi_v<float>);
}

Rect Grown(Rect box, float by) {
    return {box.x - by, box.y - by, box.width + 2 * by, box.height + 2 * by};
}

} // namespace

void Ring::PutOn(Ref<Object> element) {
    // Naming the same element again must not restart the arrival.
    if (g_ring.element == element) return;
    g_ring = {element, element ? Picture::Get("ui/focus") : nullptr, Time::Now(Clock::Real)};
}

Ref<Object> Ring::On() {
    return g_ring.element;
}

const Stage::Entry* Ring::Find(const std::vector<Stage::Entry>& entries) {
    if (!g_ring.element) return nullptr;
    const auto found =
        std::ranges::find(entries, g_ring.element.Get(), [](const auto& entry) { return &entry.Element(); });
    return found == entries.end() ? nullptr : &*found;
}

// Red on a light edge, so that it shows on lacquer and on silk.
void Ring::Draw(const Stage::Entry& around, Canvas& canvas) {
    Canvas::Scope scope(canvas);
    // Widened, or an element flush with the edge of its clip would lose its ring there.
    canvas.Clip(Grown(around.clip, ComesFrom));
    const Rect box = Grown(around.toCanvas.Bounds({0, 0, around.size.x, around.size.y}), GapNow());
    canvas.Tint(Palette::White.WithAlpha(around.alpha));
    for (const float offset : {-OutlineWidth, OutlineWidth}) canvas.Draw(*g_ring.picture, Grown(box, offset));
    canvas.Draw(*g_ring.picture, box, {.color = Palette::CinnabarL});
}
