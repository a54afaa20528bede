#pragma once
#include "engine/Packed.h"
#include "engine/draw/Sheet.h"

#include <array>
#include <vector>

// Which places lie nearest to each spot of a map, seen through noise, so that borders look grown. That never changes
// with their owners. It counts in pixels: one a unit, or fewer on a map that is larger than the game's own.
class LandSurvey {
public:
    static constexpr int Nearest = 4, SpotPixels = 2;
    static constexpr float Steps = 16;           // of a distance, for a pixel
    static constexpr int BorderBand = 30;        // pixels beside a border in which its realms' colours differ
    static constexpr Vec2 Nowhere{-1e6f, -1e6f}; // where places lie that hold no land

    struct Spot {
        std::array<std::uint16_t, Nearest> place, distance; // the nearest first
    };

    // In units: where that spot seems to lie, so that the place nearest to there holds it.
    static Vec2 SeenAt(Vec2 spot, Vec2 mapSize);

    // Takes long: to be made in a worker.
    LandSurvey(std::vector<Vec2> places, Vec2 mapSize);

    // The same with its spots in half their room, so that it has no rows until it is unpacked. For workers, too.
    LandSurvey Packed() const;
    LandSurvey Unpacked() const;
    bool IsPacked() const { return !m_spots; }

    const std::vector<Vec2>& Places() const { return m_places; } // in units, as they were given
    Vec2 MapSize() const { return m_mapSize; }
    float PixelsPerUnit() const { return m_pixelsPerUnit; }
    int Width() const { return m_width; } // in spots
    int Height() const { return m_height; }
    const Spot* Row(int y) const { return m_spots->data() + size_t(y) * m_width; }
    // Around the spots to which it is the nearest.
    PixelBox LandOf(size_t place) const { return m_lands[place]; }
    // Around its land and the band beside it.
    PixelBox ReachOf(size_t place) const { return m_reaches[place]; }

private:
    static std::shared_ptr<std::vector<Spot>> RoomFor(size_t spots);
    void FindLands();
    void MeasureTile(PixelBox tile);
    std::vector<std::uint16_t> PlacesAround(Vec2 middle, float radius) const;
    Spot SpotAt(Vec2 pixel, const std::vector<std::uint16_t>& candidates) const;

    std::vector<Vec2> m_places, m_inPixels;
    Vec2 m_mapSize;
    float m_pixelsPerUnit;
    int m_width, m_height;
    std::shared_ptr<std::vector<Spot>> m_spots; // none while they are packed
    ::Packed<Spot> m_packed;
    std::vector<PixelBox> m_lands, m_reaches; // by place
};
