#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw/SceneDrawing.h"

class RealmLand;

// The map's picture, on it the realms, and the roads. Its origin is the map's upper left corner.
class MapGround : public SceneDrawable {
public:
    PicturePtr Map; // may be none
    Vec2 Size;
    Ref<RealmLand> Realms;

    void SetRoads(const std::vector<std::vector<Vec3>>& roads);
    void Draw(Canvas& canvas, float blend) override;

private:
    struct Dash {
        Vec2 middle, way; // of length 1
    };

    std::vector<Dash> m_dashes;
    PicturePtr m_dash = Picture::Get("map/road");
};
