/*
 * Paints one picture five times over as a volley, each copy set back and raised along its own
 * parabola. Loose must follow the placing of the parent, whose x it keeps as the start. Draw takes
 * the rest from how far the parent has come since, and changes nothing.
 */
#include "battle/field/ArrowFlight.h"

#include "core/Random.h"
#include "engine/draw/Canvas.h"

#include <algorithm>

void ArrowFlight::Loose(float units, float unit) {
    constexpr float HeightOfRange = 0.16f, UnitsBetween = 17;
    m_startX = Owner().Parent()->Position().x;
    m_range = std::max(units, 1.0f);
    m_unit = unit;
    Random& looks = Random::Looks();
    // The factor (i > 0) puts the first shaft at 0, so that it keeps pace with the parent; the
    // second trails by 17 * 0.6 to 17 * 1.4, about 10 to 24 units.
    for (size_t i = 0; i < m_shafts.size(); ++i)
        m_shafts[i] = {UnitsBetween * (i + looks.Between(-0.4f, 0.4f)) * (i > 0),
                       HeightOfRange * m_range * looks.Between(0.8f, 1.25f)};
}

void ArrowFlight::Draw(Canvas& canvas, float blend) {
    const float flown = std::abs(Owner().Parent()->DrawnPosition(blend).x - m_startX);
    for (const auto& [behind, height] : m_shafts) {
        const float way = (flown - behind) / m_range;
        if (way < 0) continue; // not loosed yet
        const float share = std::min(way, 1.0f);
        // The derivative of the height 4h * s * (1 - s) by distance: with h = 16 and a range of
        // 100 it starts at 0.64 and is 0 at the top. An arrow that is down lies level.
        const float slope = way < 1 ? 4 * height * (1 - 2 * share) / m_range : 0;
        const Canvas::Scope scope(canvas);
        canvas.Transform(Affine::Move(Vec2{-behind, -4 * height * share * (1 - share)} * m_unit) *
                         Affine::Turn(-std::atan(slope) / Radians(1)));
        SpriteRenderer::Draw(canvas, blend);
    }
}
