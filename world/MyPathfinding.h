#pragma once
#include "config/EraRows.h"
#include "engine/Geometry.h"
#include "engine/Shared.h"

#include <map>
#include <unordered_map>

// The roads of a campaign, and routes along them. A route has the fewest roads, however long they are; of equal ones
// the order of the road table decides. Positions are the map's, with y downwards. Cities are those of the current
// world. What is not found is logged and answered with an empty list or name.
class MyPathfinding {
public:
    using Route = std::vector<Vec3>;

    // Of the current world.
    static MyPathfinding& Instance();

    void SetRoads(Table<DataPath> roads);
    // What is changed in them shows after Initialize.
    Table<DataPath>& Roads() { return m_roads; }
    void Initialize() { SetRoads(m_roads); }

    // The open ones between places that are not hidden, each from one's middle to the other's.
    std::vector<Route> OpenRoads() const;
    // Those at the other end of its open roads that are not hidden; one joined by two roads stands twice.
    std::vector<std::string> GetNearbyCitys(const std::string& city) const;
    // The same, and nothing is logged when there are none.
    std::vector<std::string> VisibleNeighbours(const std::string& city) const;
    // The first city, hidden or not, that is at most so far away; nothing is logged when there is none.
    std::string GetCityName(Vec3 position, int distance) const;
    Vec3 GetCityPos(const std::string& city) const;

    // All that can be reached from a city's position or a point of a road; nothing is logged.
    std::vector<std::string> CitysInReach(Vec3 position) const;
    // Both ends included; nothing is logged when there is no way.
    std::vector<std::string> GetRouteCitys(const std::string& from, const std::string& to) const;
    // Passes exactly over every city on the way.
    Route GetRoute(const std::string& from, const std::string& to) const;
    // From a city's position or a point of a road, for an army that turns on its way.
    Route GetRouteFrom(Vec3 position, const std::string& to) const;
    // The same from anywhere near a road. Whoever stands on none of its points counts as being at its last.
    Route GetBestRoute(Vec3 position, const std::string& to) const;

private:
    struct Course {
        Shared<const DataPath> road;
        Route points;
    };

    // Of the first road between the two, open or closed.
    const Course* FindCourse(const std::string& from, const std::string& to) const;
    std::vector<std::string> NextSteps(const std::string& city) const;
    // Of the road that has this point, the first in the table; or the one city whose position it is.
    std::vector<std::string> EndsOfRoadAt(Vec3 position) const;
    // How many roads away each is, in the order of discovery; no further once `until` is found.
    OrderedMap<std::string, int> Depths(const std::string& from, const std::string& until = {}) const;
    Route FindRoute(const std::string& from, const std::string& to) const;
    Route RouteFromRoad(Vec3 position, float reach, const std::string& to) const;
    Route LeaveRoad(const Course& course, size_t point, const std::string& to) const;

    Table<DataPath> m_roads;
    std::vector<Course> m_path;                                      // in the order of the table
    std::map<std::pair<std::string, std::string>, size_t> m_courses; // by both ends, either way round: places in m_path
    std::unordered_map<std::string, std::vector<std::string>> m_nearbyCities;
};
DESCRIBE(MyPathfinding, Initialize, GetNearbyCitys, GetCityName, GetCityPos)
