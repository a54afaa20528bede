#pragma once
#include "campaign/map/Dashes.h"

#include <array>
#include <map>
#include <optional>

// What people have made of a map's land: fields and hamlets around each place, the more the larger it is, suburbs
// before great towns, woods between them, boats on the water, and a bridge where a road meets it. All this stands on
// even ground, clear of places, names, roads and the borders between places, and always at the same spots.
class Landscape {
public:
    struct Place {
        Vec2 position;
        std::string land; // begins the names of its pictures, as "south"; any other has those of the plains
        int level = 0;
        bool operator==(const Place&) const = default;
    };
    struct Plan {
        std::string map;    // the picture's name
        int generation = 0; // of the Resources
        Vec2 size;
        std::vector<Place> places;
        std::vector<std::vector<Vec3>> roads;
        bool operator==(const Plan&) const = default;
    };
    struct Thing {
        PicturePtr picture;
        Rect box;
        bool isMirrored = false;
    };

    explicit Landscape(Plan plan);
    // Takes long: for workers. The map's picture tells where there is water and even ground; there may be none.
    void LayOut(const Picture* map);

    const Plan& Basis() const { return m_plan; }
    const std::vector<Thing>& Things() const { return m_things; } // the farthest first
    const Dashes& Bridges() const { return m_bridges; }

private:
    enum Kind { Field, Hamlet, Suburb, Wood, Sight, Boat, Kinds };
    using Pictures = std::array<std::vector<PicturePtr>, Kinds>;
    class Ground;

    static Pictures PicturesOf(const std::string& land);
    const Place& HolderOf(Vec2 point) const;
    bool IsHeldByOne(Rect box) const;
    static std::optional<Kind> KindAt(Vec2 point, const Place& place, float dice);
    const std::vector<PicturePtr>& PicturesFor(const Place& place, Kind kind) const; // the later half is the smaller
    bool Put(Ground& ground, const PicturePtr& picture, Vec2 foot, bool isBoat, bool isMirrored);
    void Fill(Ground& ground, int column, int row);
    void BuildSuburbs(Ground& ground, const Place& place);
    void BuildBridges(const Ground& ground, const std::vector<Vec2>& steps);

    Plan m_plan;
    std::map<std::string, Pictures> m_pictures; // by land
    std::vector<Thing> m_things;
    Dashes m_bridges{Picture::Get("map/bridge")};
};
