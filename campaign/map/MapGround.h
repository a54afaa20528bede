#pragma once
#include "campaign/map/Dashes.h"
#include "engine/draw/SceneDrawing.h"

class Countryside;
class RealmLand;

// The map's picture, on it fields and woods, the realms, the roads with their bridges, and the ways of armies. Its
// origin is the map's upper left corner.
class MapGround : public SceneDrawable {
public:
    PicturePtr Map; // may be none
    Vec2 Size;
    Ref<Countryside> Land;
    Ref<RealmLand> Realms;
    std::vector<Rect> Peaks; // where snow lies on each in winter
    float Snow = 0;          // from 0 to 1
    Dashes Roads{Picture::Get("map/road")}, Ways{Picture::Get("map/way")};

    void Draw(Canvas& canvas, float blend) override;

private:
    PicturePtr m_snow = Picture::Get("map/snow");
};
