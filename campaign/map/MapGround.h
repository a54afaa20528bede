#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw/SceneDrawing.h"

// The map's picture, on it a wash of each owner's colour around his places, and the roads. Its origin is the map's
// upper left corner.
class MapGround : public SceneDrawable {
public:
    struct Wash {
        Vec2 middle;
        Color color = Palette::Clear;
    };

    PicturePtr Map; // may be none
    Vec2 Size;
    std::vector<Wash> Washes;

    void SetRoads(const std::vector<std::vector<Vec3>>& roads);
    void Draw(Canvas& canvas, float blend) override;

private:
    struct Dash {
        Vec2 middle, way; // of length 1
    };

    std::vector<Dash> m_dashes;
    PicturePtr m_wash = Picture::Get("map/halo"), m_dash = Picture::Get("map/road");
};
