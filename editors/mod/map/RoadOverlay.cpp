/*
 * Paints the road editor's marks in layers, each covering those before: lines, grips, the ring of
 * the selected grip, then the selected and the hovered grip once more and larger. All sizes are in
 * map units and share one factor, which ScaleUnder derives from the canvas's current transform.
 */
#include "editors/mod/map/RoadOverlay.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Window.h"

namespace {

// Map units for one of a grip's picture, under the usual zoom.
constexpr float UsualScale = 0.22f, RaisedScale = 0.33f, CityRingScale = 0.46f, LineScale = 0.34f;
constexpr float UsualZoom = 2.25f; // canvas units a map unit

// In a near view grips shrink on the map, and so grow less on the screen.
float ScaleUnder(const Canvas& canvas) {
    const float zoom = canvas.ToPixels().across.Length() / Window::PixelsPerUnit();
    // At the usual zoom this is 1. At twice that zoom it is about 0.64, so a grip looks about 1.27
    // times as large on the screen, not twice.
    return std::pow(UsualZoom / zoom, 0.65f);
}

void DrawAt(Canvas& canvas, const Picture& picture, Vec2 place, float scale) {
    const Vec2 size = picture.Size() * scale;
    canvas.Draw(picture, {place.x - size.x / 2, place.y - size.y / 2, size.x, size.y});
}

} // namespace

void RoadOverlay::Draw(Canvas& canvas, float) {
    const float scale = ScaleUnder(canvas);
    const auto pictureOf = [&](const Grip& grip) -> const Picture& { return grip.isCity ? *m_city : *m_point; };
    for (const Line& line : Lines) DrawLine(canvas, line, m_line->Size().y * LineScale * scale);
    for (const Grip& grip : Grips) DrawAt(canvas, pictureOf(grip), grip.place, UsualScale * scale);
    if (Selected) DrawAt(canvas, *m_ring, Selected->place, (Selected->isCity ? CityRingScale : RaisedScale) * scale);
    for (const auto& grip : {Selected, Hovered})
        if (grip) DrawAt(canvas, pictureOf(*grip), grip->place, RaisedScale * scale);
}

void RoadOverlay::DrawLine(Canvas& canvas, const Line& line, float width) const {
    for (size_t i = 1; i < line.points.size(); ++i) {
        const Vec2 start = line.points[i - 1].XY(), leg = line.points[i].XY() - start;
        const float length = leg.Length();
        // A leg between two equal points has no direction, and its length is divided by below.
        if (length == 0) continue;
        const Vec2 way = leg * (1 / length);
        const Canvas::Scope scope(canvas);
        // Turns the x axis along the leg and puts the origin at its start, so the picture can be
        // drawn as an upright rectangle. A leg of (3, 4) has length 5, the way (0.6, 0.8) and the
        // cross axis (-0.8, 0.6).
        canvas.Transform({way, {-way.y, way.x}, start});
        canvas.Draw(*m_line, {0, -width / 2, length, width}, {.grey = !line.isSelected});
    }
}
