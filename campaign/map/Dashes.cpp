#include "campaign/map/Dashes.h"

#include "engine/draw/Canvas.h"

namespace {

constexpr float EveryUnits = 12;
constexpr size_t MostDashes = 100'000; // a damaged table may name points that lie far outside

Rect Around(Vec2 middle, Vec2 size) {
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

} // namespace

void Dashes::Add(std::span<const Vec3> points, Color color, float aside) {
    float back = EveryUnits / 2; // from the leg's end to its last dash
    for (size_t i = points.size(); i-- > 1;) {
        const Vec2 end = points[i].XY(), leg = end - points[i - 1].XY();
        const float length = leg.Length();
        const Vec2 way = leg * (1 / length), right{-way.y, way.x}; // the map counts downwards
        for (; back < length && m_dashes.size() < MostDashes; back += EveryUnits)
            m_dashes.push_back({end - way * back + right * aside, way, color});
        back -= length;
    }
}

void Dashes::Draw(Canvas& canvas) const {
    for (const auto& [middle, way, color] : m_dashes) {
        if (!canvas.Shows(Around(middle, {EveryUnits, EveryUnits}))) continue;
        const Canvas::Scope scope(canvas);
        canvas.Transform({way, {-way.y, way.x}, middle});
        canvas.Draw(*m_picture, Around({}, m_picture->Size()), {.color = color});
    }
}
