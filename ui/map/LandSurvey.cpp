/*
 * Finds for each spot of a map the four places nearest to it, after noise has moved the spot a
 * little, so that borders wander. The constructor scales the places to pixels and has the spots
 * measured tile by tile in parallel; FindLands then needs them all to box each place's land.
 * Copies share one table of spots. A packed survey has none, so rows may be read only from an
 * unpacked one.
 */
#include "ui/map/LandSurvey.h"

#include "engine/HugePages.h"
#include "engine/Workers.h"
#include "ui/map/Noise.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float MostPixels = 2048; // across, or down
constexpr int TileSpots = 32, Parts = 6;
constexpr std::array Sizes{10.0f, 25.0f, 62.0f}; // of the notches and bays of a border, in pixels
constexpr float Sway = 0.5f; // of a size; from 0.55 on the noise folds, and tears islands off the lands

// To where the eye is led from there.
Vec2 Astray(Vec2 at) {
    constexpr float Elsewhere = 99; // in the same noise
    // Each size moves the point that the sizes before it have already moved. The noise stays
    // within 0.5 either way, so on each axis they shift by at most 2.5, 6.25 and 15.5 pixels, or
    // 24.25 in all.
    for (const float size : Sizes) {
        const Vec2 cell = at * (1 / size);
        at = at + Vec2{Noise::At(cell.x, cell.y), Noise::At(cell.x + Elsewhere, cell.y)} * (size * Sway);
    }
    return at;
}

float PixelsPerUnitOf(Vec2 mapSize) {
    return std::min(1.0f, MostPixels / std::max({mapSize.x, mapSize.y, 1.0f}));
}

} // namespace

Vec2 LandSurvey::SeenAt(Vec2 spot, Vec2 mapSize) {
    const float scale = PixelsPerUnitOf(mapSize);
    return Astray(spot * scale) * (1 / scale);
}

LandSurvey::LandSurvey(std::vector<Vec2> places, Vec2 mapSize)
    : m_places(std::move(places)), m_inPixels(m_places), m_mapSize(mapSize), m_pixelsPerUnit(PixelsPerUnitOf(mapSize)),
      m_width(std::max(1, int(mapSize.x * m_pixelsPerUnit / SpotPixels))),
      m_height(std::max(1, int(mapSize.y * m_pixelsPerUnit / SpotPixels))),
      m_spots(RoomFor(m_places.empty() ? 0 : size_t(m_width) * m_height)) {
    for (Vec2& place : m_inPixels)
        place = std::isfinite(place.Length()) ? place * m_pixelsPerUnit : Nowhere; // a damaged table may say anything
    // PlacesAround can't do without a place, and the table was made empty for this case.
    if (m_places.empty()) return;
    const int rows = (m_height + TileSpots - 1) / TileSpots;
    Workers::InParts(Parts, [&](int part) {
        // A part takes every sixth row of tiles, such as 1, 7 and 13. No two tiles share a spot,
        // so the parts write without a lock.
        for (int row = part; row < rows; row += Parts)
            for (int left = 0; left < m_width; left += TileSpots)
                MeasureTile(PixelBox{left, row * TileSpots, left + TileSpots, (row + 1) * TileSpots}.Within(
                    {0, 0, m_width, m_height}));
    });
    FindLands();
}

void LandSurvey::FindLands() {
    // One pixel towards a border changes the difference of two distances by 2 at most. So within
    // 30 pixels of it that difference is below 60 pixels, or 960 steps.
    constexpr int Band = int(2 * BorderBand * Steps); // farther than to the nearest place
    m_lands.resize(m_places.size());
    m_reaches.resize(m_places.size());
    for (int y = 0; y < m_height; ++y)
        for (int x = 0; x < m_width; ++x) {
            const auto& [place, distance] = Row(y)[x];
            const PixelBox spot{x, y, x + 1, y + 1};
            m_lands[place[0]] = m_lands[place[0]].Joined(spot);
            for (int i = 0; i < Nearest && distance[i] - distance[0] < Band; ++i)
                m_reaches[place[i]] = m_reaches[place[i]].Joined(spot);
        }
}

std::shared_ptr<std::vector<LandSurvey::Spot>> LandSurvey::RoomFor(size_t spots) {
    const auto room = std::make_shared<std::vector<Spot>>();
    room->reserve(spots);
    // Asked for between reserve and resize: the room is there by then, but nothing has been
    // written to it yet.
    UseHugePages(room->data(), room->capacity() * sizeof(Spot));
    room->resize(spots);
    return room;
}

LandSurvey LandSurvey::Packed() const {
    LandSurvey packed = *this;
    packed.m_packed = ::Packed<Spot>(*m_spots);
    packed.m_spots.reset();
    return packed;
}

LandSurvey LandSurvey::Unpacked() const {
    LandSurvey unpacked = *this;
    unpacked.m_spots = RoomFor(m_packed.Count());
    m_packed.UnpackTo(unpacked.m_spots->data());
    unpacked.m_packed = {};
    return unpacked;
}

void LandSurvey::MeasureTile(PixelBox tile) {
    // Half the diagonal of a tile of 64 pixels, 45.4, and the farthest that the noise can lead,
    // 34.4. The factor is half the root of 2, rounded up.
    constexpr float Radius = TileSpots * SpotPixels * 0.71f + (Sizes[0] + Sizes[1] + Sizes[2]) * Sway * 0.71f;
    const std::vector<std::uint16_t> candidates = PlacesAround(tile.ToRect().Middle() * SpotPixels, Radius);
    for (int y = tile.top; y < tile.bottom; ++y)
        for (int x = tile.left; x < tile.right; ++x) {
            const Vec2 pixel{float(x * SpotPixels), float(y * SpotPixels)};
            (*m_spots)[size_t(y) * m_width + x] = SpotAt(Astray(pixel), candidates);
        }
}

// All that may be among the nearest of a point no farther than `radius` from the middle.
std::vector<std::uint16_t> LandSurvey::PlacesAround(Vec2 middle, float radius) const {
    std::vector<std::pair<float, std::uint16_t>> all;
    for (const Vec2 place : m_inPixels) all.emplace_back((place - middle).Length(), std::uint16_t(all.size()));
    std::ranges::sort(all);
    // Seen from the point, the fourth place may be one radius farther than from the middle, and a
    // place that beats it one radius nearer: hence two.
    const float reach = all[std::min<size_t>(Nearest, all.size()) - 1].first + 2 * radius;
    std::vector<std::uint16_t> found;
    for (const auto& [distance, place] : all)
        if (distance <= reach) found.push_back(place);
    return found;
}

LandSurvey::Spot LandSurvey::SpotAt(Vec2 pixel, const std::vector<std::uint16_t>& candidates) const {
    std::array<float, Nearest> squares;
    squares.fill(INFINITY);
    Spot spot;
    spot.place.fill(candidates.front());
    for (const std::uint16_t place : candidates) {
        const Vec2 off = m_inPixels[place] - pixel;
        const float square = off.x * off.x + off.y * off.y;
        int at = Nearest;
        // Sorts in from the far end: what is farther moves down by one, and the fourth drops out.
        // Of equals the earlier candidate stays ahead.
        for (; at > 0 && square < squares[at - 1]; --at)
            if (at < Nearest) squares[at] = squares[at - 1], spot.place[at] = spot.place[at - 1];
        if (at < Nearest) squares[at] = square, spot.place[at] = place;
    }
    for (int i = 0; i < Nearest; ++i)
        spot.distance[i] = std::uint16_t(std::min(std::sqrt(squares[i]) * Steps, 65535.0f));
    return spot;
}
