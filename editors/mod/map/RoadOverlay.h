#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw/SceneDrawing.h"

#include <optional>

// What the road editor lays over the map: a grip for all that can be moved, and lines along the roads that stand out.
// They keep about their size on the screen under any zoom. Its origin is the map's upper left corner.
class RoadOverlay : public SceneDrawable {
public:
    struct Line {
        std::vector<Vec3> points;
        bool isSelected = false; // else it is a closed road, which the map does not show
    };
    struct Grip {
        Vec2 place;
        bool isCity = false;
    };

    std::vector<Line> Lines;
    std::vector<Grip> Grips;
    std::optional<Grip> Hovered, Selected;

    void Draw(Canvas& canvas, float blend) override;

private:
    void DrawLine(Canvas& canvas, const Line& line, float width) const;

    PicturePtr m_point = Picture::Get("road-point"), m_city = Picture::Get("city-point");
    PicturePtr m_ring = Picture::Get("point-ring"), m_line = Picture::Get("road-line");
};
