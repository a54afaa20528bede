#include "campaign/map/MapGround.h"

#include "campaign/map/RealmLand.h"
#include "engine/draw/Canvas.h"

namespace {

constexpr float DashEveryUnits = 12;
constexpr size_t MostDashes = 100'000;

Rect Around(Vec2 middle, Vec2 size) {
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

} // namespace

void MapGround::SetRoads(const std::vector<std::vector<Vec3>>& roads) {
    m_dashes.clear();
    for (const std::vector<Vec3>& points : roads) {
        float along = DashEveryUnits / 2; // from the leg's start to its next dash
        for (size_t i = 1; i < points.size(); ++i) {
            const Vec2 start = points[i - 1].XY(), leg = points[i].XY() - start;
            const float length = leg.Length();
            for (; along < length && m_dashes.size() < MostDashes; along += DashEveryUnits)
                m_dashes.push_back({start + leg * (along / length), leg * (1 / length)});
            along -= length;
        }
    }
}

void MapGround::Draw(Canvas& canvas, float) {
    const Rect whole{0, 0, Size.x, Size.y};
    Map ? canvas.Draw(*Map, whole) : canvas.Fill(whole, Palette::Silk0);
    if (Realms) Realms->Draw(canvas);
    for (const auto& [middle, way] : m_dashes) {
        if (!canvas.Shows(Around(middle, {DashEveryUnits, DashEveryUnits}))) continue;
        const Canvas::Scope scope(canvas);
        canvas.Transform({way, {-way.y, way.x}, middle});
        canvas.Draw(*m_dash, Around({}, m_dash->Size()));
    }
}
