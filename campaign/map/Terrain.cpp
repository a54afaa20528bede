/*
 * Finds the terrain of a battle by the colour that the season's chart has at a point of the map.
 * The rows of TerrainColor are tried in turn and the first that is close enough decides; the
 * result is then corrected for maps that the chart does not show.
 */
#include "campaign/map/Terrain.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/EraInPlay.h"
#include "world/World.h"
#include "world/WorldMapPicture.h"

namespace {

constexpr int Terrains = 12, MonthsOfASeason = 4;
constexpr int Seasons = 3, WaterKind = 1; // a terrain is its kind * Seasons + its season; kind 0 is the plain
constexpr float ColorTolerance = 50;      // of 255, in each part

bool Matches(Color pixel, Vec3 color) {
    const Vec3 off = Vec3{pixel.r, pixel.g, pixel.b} * 255 - color;
    // For whole numbers a difference of 49 matches and one of 50 does not; the half leaves room
    // for rounding.
    return std::max({std::abs(off.x), std::abs(off.y), std::abs(off.z)}) < ColorTolerance - 0.5f;
}

Color ColorAt(const Picture& picture, Vec3 mapPoint) {
    const auto along = [](float at, float mapLength, float length) {
        // Chart and map may differ in size: 500 on a map of 2000 is 250 on a chart of 1000. Points
        // outside take the edge.
        return std::clamp(at / mapLength * length, 0.0f, std::max(length - 1, 0.0f));
    };
    const Vec2 map = EraInPlay::MapSize();
    return picture.ColorAt({along(mapPoint.x, map.x, picture.Size().x), along(mapPoint.y, map.y, picture.Size().y)});
}

std::string ChartOf(int season) {
    return "Shape/Map/CHINAMAP" + std::to_string(season + 1);
}

// Where the chart does not show this map, its rivers and seas would put ships before inland towns.
int OnThisMap(int terrain, int season) {
    const bool isWater = terrain / Seasons == WaterKind;
    // Water of season 1 is 4, and 4 % 3 = 1 is the plain of the same season.
    return isWater && WorldMapPicture::IsOfAnotherLand(ChartOf(season), World::Current().CurrentTimes)
               ? terrain % Seasons
               : terrain;
}

} // namespace

std::vector<PicturePtr> TerrainPictures() {
    return {Picture::Find(ChartOf(0)), Picture::Find(ChartOf(1)), Picture::Find(ChartOf(2))};
}

int TerrainAt(Vec3 mapPoint) {
    // Months 1 to 4 give 0, 5 to 8 give 1, 9 to 12 give 2.
    const int season = std::clamp((World::Current().CurrentMonth - 1) / MonthsOfASeason, 0, Seasons - 1);
    if (const PicturePtr picture = TerrainPictures()[season]) {
        const Color pixel = ColorAt(*picture, mapPoint);
        for (const auto& [key, row] : LuaDataManager::TerrainColor)
            if (Matches(pixel, row->Color))
                return OnThisMap(std::clamp(Utility::GetDataInt(row->Sequence), 0, Terrains - 1), season);
    }
    // Reached without a chart as well as without a matching colour.
    return Random::Rules().Range(0, Terrains);
}
