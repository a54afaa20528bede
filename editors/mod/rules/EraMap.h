#pragma once
#include "editors/mod/rules/TableMap.h"
#include "engine/Geometry.h"
#include "world/Pointers.h"

#include <optional>
#include <set>

// A road as the editor holds it.
struct PathInfo {
    int Sequence = 0;
    std::string Start, End;
    std::string Length;      // as loaded, until its points change
    std::vector<Vec2> Point; // between the two cities, from Start on

    bool IsClosed() const { return Length == "30000"; }
    bool Touches(const std::string& city) const { return Start == city || End == city; }
    bool operator==(const PathInfo&) const = default;
};

// What can be moved: a city, or else a point of a road.
struct PointInfo {
    std::string city;
    int road = 0; // its Sequence
    size_t index = 0;

    bool IsCity() const { return road == 0; }
    bool operator==(const PointInfo&) const = default;
};

// The cities and roads of the edited era. Places are the map's, y downwards. What is not touched is written as it was
// read.
class EraMap {
public:
    // None when one of the two tables is missing or malformed.
    static std::optional<EraMap> Load();
    // Both tables, and what the others must forget of deleted cities. The caller saves the pack. Answers the kings' new
    // cities without a general.
    Names Stage();

    // What the editor's steps change, to take them back before the next save.
    struct Drawing {
        TableMap cities;
        std::vector<PathInfo> roads;
        bool operator==(const Drawing&) const = default;
    };
    Drawing Drawn() const { return {*m_cities, m_roads}; }
    void Restore(const Drawing& drawing);

    // The property form writes into it.
    const TableMapPtr& Cities() const { return m_cities; }
    const std::vector<PathInfo>& Roads() const { return m_roads; }
    const PathInfo& Road(int sequence) const;
    size_t CountRoadsOf(const std::string& city) const;
    bool HasRoadBetween(const std::string& one, const std::string& other) const;
    // The nearest first.
    Names WithoutRoadTo(const std::string& city) const;
    bool HasChanges() const { return m_roads != m_stagedRoads || *m_cities != m_stagedCities; }

    // 1 to 4: its picture on the edited map, where small places stand out more than in the game.
    static int GetCityLevel(const TableRecord& city);
    Vec2 PlaceOf(const PointInfo& point) const;
    // The ends of a city's roads go with it; their points stay where they are.
    void Move(const PointInfo& point, Vec2 place);
    // From city to city; empty for a road one of whose cities this era lacks.
    std::vector<Vec3> LineOf(const PathInfo& road) const;

    // Cities without a road that are new since they were staged, or had one then.
    Names NewlyCutOff() const;

    // Empty for nobody's.
    std::string KingOf(const std::string& city) const { return m_cities->ValueOr(city).ValueOr("KING"); }
    // Whether anybody serves there; else it belongs to nobody when a campaign begins.
    bool IsHeld(const std::string& city) const { return m_held.contains(city); }

    // For the form: like that city, without its name and officers.
    TableRecord NewCityLike(const std::string& model) const;
    // With its roads.
    void DeleteCity(const std::string& name);
    // The game's own cities that are gone, and those that were deleted after a save. One comes back with its roads to
    // places that are here and, once it is staged, with its people.
    Names LostCities() const;
    void BringBackCity(const std::string& name);
    void FollowRename(const std::string& from, const std::string& to);

    // Answers its one point, which lies half way.
    PointInfo AddPath(const std::string& fromCity, const std::string& toCity);
    void AddPointAfter(const PointInfo& point);
    // False for the only one of its road.
    bool DeletePoint(const PointInfo& point);
    void DeletePath(int sequence);
    // Replaces all roads. False, and nothing changes, when that era's table is missing or malformed.
    bool ImportPath(int era);

    // Roads without a line.
    size_t CountStrayRoads() const;
    void DeleteStrayRoads();

private:
    void FindHeldCities();
    void KeepDeletedCities() const;
    Vec2 HalfWay(const std::string& fromCity, const std::string& toCity) const;
    int NextSequence() const { return m_roads.empty() ? 1 : m_roads.back().Sequence + 1; }
    bool IsStray(const PathInfo& road) const;
    PathInfo& EditedRoad(int sequence) { return const_cast<PathInfo&>(Road(sequence)); }
    template<class F> void ChangePoints(int sequence, F change);

    TableMapPtr m_cities;
    std::vector<PathInfo> m_roads, m_stagedRoads;
    TableMap m_stagedCities;
    std::set<std::string> m_held; // when it was staged
    Names m_deletedCities;        // whose generals are still to be freed
    Names m_broughtBackCities;    // whose generals are still to return
};
