/*
 * Builds a graph from the road table and finds routes on it by breadth-first search. SetRoads
 * fills the courses, their lookup by both ends and the lists of neighbours together, and the other
 * methods only read them. GetRouteCitys turns the depths of a search into a chain of cities, and
 * FindRoute turns the chain into points. For an army between cities, RouteFromRoad first finds its
 * road and LeaveRoad picks the end to leave by. Cities are looked up in DataManager at each call,
 * so hiding one takes effect without another SetRoads.
 */
#include "world/MyPathfinding.h"

#include "engine/Strings.h"
#include "world/World.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

// In map units.
constexpr float CityGate = 5;     // a point of a road that is nearer to a city stands for the city
constexpr int InCityDistance = 1; // of an army that has not left it
constexpr float SamePoint = 0.1f; // saved games keep a tenth
constexpr float BesideRoad = 8;

// The length is text in the table, and only exactly this text closes a road.
bool IsClosed(const DataPath& road) {
    return road.Length == "30000";
}

bool IsNear(Vec3 a, Vec3 b, float distance) {
    return (a - b).Length() < distance;
}

void Append(MyPathfinding::Route& route, const MyPathfinding::Route& more) {
    route.insert(route.end(), more.begin(), more.end());
}

// Kept out of FindRoute so that LeaveRoad can try both ends of a road and log only when neither
// leads to the goal.
MyPathfinding::Route LoggedIfEmpty(MyPathfinding::Route way, const std::string& from, const std::string& to) {
    if (way.empty()) Log::Error("fromCity:" + from + ",toCity:" + to);
    return way;
}

} // namespace

MyPathfinding& MyPathfinding::Instance() {
    return World::Current().Part<MyPathfinding>();
}

// The table comes by value because Initialize passes m_roads itself: the copy survives the reset,
// which clears the old indexes along with the table.
void MyPathfinding::SetRoads(Table<DataPath> roads) {
    *this = {};
    m_roads = std::move(roads);
    for (const auto& [sequence, road] : m_roads) {
        Route& points = m_path.emplace_back(road).points;
        for (const std::string& token : Split(road->Point, ' '))
            if (const auto point = ParseRoadPoint(token)) points.push_back(*point);
        // try_emplace keeps what is there, so the first road between two cities holds both
        // directions, whichever way round a later row names them.
        for (const auto& ends : {std::pair(road->Start, road->End), {road->End, road->Start}})
            m_courses.try_emplace(ends, m_path.size() - 1);
        // A closed road still has its course, so an army standing on it can be placed; it only
        // adds no neighbours.
        if (IsClosed(*road)) continue;
        m_nearbyCities[road->Start].push_back(road->End);
        m_nearbyCities[road->End].push_back(road->Start);
    }
}

Names MyPathfinding::VisibleNeighbours(const std::string& city) const {
    const auto found = m_nearbyCities.find(city);
    if (found == m_nearbyCities.end()) return {};
    Names neighbours = found->second;
    // A name from the road table without a record is dropped like a hidden city. The city asked
    // about is not tested itself.
    std::erase_if(neighbours, [](const std::string& name) {
        const CityPtr neighbour = DataManager::Instance().Citys.ValueOr(name);
        return !neighbour || neighbour->IsHide;
    });
    return neighbours;
}

std::vector<MyPathfinding::Route> MyPathfinding::OpenRoads() const {
    std::vector<Route> open;
    for (const auto& [road, points] : m_path) {
        const auto& cities = DataManager::Instance().Citys;
        const CityPtr start = cities.ValueOr(road->Start), end = cities.ValueOr(road->End);
        if (IsClosed(*road) || !start || !end || start->IsHide || end->IsHide) continue;
        Route& line = open.emplace_back(Route{start->Pos});
        Append(line, points);
        line.push_back(end->Pos);
    }
    return open;
}

Names MyPathfinding::GetNearbyCitys(const std::string& city) const {
    if (city.empty()) return {};
    Names neighbours = VisibleNeighbours(city);
    // The first message means that no open road in the table touches the city, the second that all
    // its neighbours are hidden or have no record.
    if (!m_nearbyCities.contains(city))
        Log::Error("GetNearbyCitys, cityName: " + city);
    else if (neighbours.empty())
        Log::Error("GetNearbyCitys, Count = 0, cityName: " + city);
    return neighbours;
}

std::string MyPathfinding::GetCityName(Vec3 position, int distance) const {
    for (const auto& [name, city] : DataManager::Instance().Citys)
        if ((city->Pos - position).Length() <= distance) return name;
    return "";
}

Vec3 MyPathfinding::GetCityPos(const std::string& city) const {
    if (const CityPtr found = DataManager::Instance().Citys.ValueOr(city)) return found->Pos;
    Log::Error("GetCityPos, cityName: " + city);
    return {};
}

// Null when no road joins the two. The pointer goes into m_path and is good only until the next
// SetRoads.
const MyPathfinding::Course* MyPathfinding::FindCourse(const std::string& from, const std::string& to) const {
    const auto found = m_courses.find({from, to});
    return found == m_courses.end() ? nullptr : &m_path[found->second];
}

// Between two cities only the first road counts: when it is closed, a later open one does not help.
Names MyPathfinding::NextSteps(const std::string& city) const {
    Names steps = VisibleNeighbours(city);
    // FindCourse cannot give null here, since SetRoads enters a course for both directions before
    // it lists the neighbours.
    std::erase_if(steps, [&](const std::string& next) { return IsClosed(*FindCourse(city, next)->road); });
    return steps;
}

OrderedMap<std::string, int> MyPathfinding::Depths(const std::string& from, const std::string& until) const {
    OrderedMap<std::string, int> depths{{from, 0}}; // its order makes it the queue too
    // Appends to the map while walking it. This relies on Add keeping a depth already entered:
    // with roads A-B and B-C, A has 0, B 1 and C 2, and B's way back to A must not replace the 0.
    for (auto city = depths.begin(); city != depths.end() && !depths.Contains(until); ++city)
        for (const std::string& next : NextSteps(city->first)) depths.Add(next, city->second + 1);
    return depths;
}

Names MyPathfinding::EndsOfRoadAt(Vec3 position) const {
    if (const std::string city = GetCityName(position, InCityDistance); !city.empty()) return {city};
    const auto isOn = [&](const Course& course) {
        return std::ranges::any_of(course.points, [&](Vec3 point) { return IsNear(point, position, SamePoint); });
    };
    const auto course = std::ranges::find_if(m_path, isOn);
    return course == m_path.end() ? Names() : Names{course->road->Start, course->road->End};
}

Names MyPathfinding::CitysInReach(Vec3 position) const {
    Names cities;
    // Both ends start a search, because the road stood on may be closed and its ends may then lie
    // in parts that no open road joins.
    for (const std::string& end : EndsOfRoadAt(position))
        for (const std::string& city : Depths(end).Keys())
            if (!Holds(cities, city)) cities.push_back(city);
    return cities;
}

Names MyPathfinding::GetRouteCitys(const std::string& from, const std::string& to) const {
    // The start needs a record but may be hidden; the goal is only found as somebody's visible
    // neighbour, so a hidden one gives no chain.
    if (from == to || !DataManager::Instance().Citys.Contains(from)) return {};
    const OrderedMap<std::string, int> depths = Depths(from, to);
    if (!depths.Contains(to)) return {};

    Names chain{to};
    // The start itself may be hidden, and is then nobody's neighbour.
    for (int depth = depths.ValueOr(to) - 1; depth > 0; --depth) {
        // Walks back from the goal, each time to the first neighbour one road closer to the start.
        // There is one, since each city was discovered from such a neighbour and roads run both
        // ways. With depths A 0, B 1, C 2 and goal C, the loop adds B, then A follows and the
        // chain is reversed. Neighbours that the search did not reach count as -1 and never match.
        const Names steps = NextSteps(chain.back());
        chain.push_back(*std::ranges::find(steps, depth, [&](auto& city) { return depths.ValueOr(city, -1); }));
    }
    chain.push_back(from);
    std::ranges::reverse(chain);
    return chain;
}

MyPathfinding::Route MyPathfinding::FindRoute(const std::string& from, const std::string& to) const {
    // GetRouteCitys answers equal ends with an empty chain, which would read as no way; one
    // position tells the two cases apart.
    if (from == to && DataManager::Instance().Citys.Contains(to)) return {GetCityPos(to)};
    const Names chain = GetRouteCitys(from, to);
    if (chain.empty()) return {};

    Route route{GetCityPos(from)};
    for (size_t i = 1; i < chain.size(); ++i) {
        const Course& course = *FindCourse(chain[i - 1], chain[i]);
        const Vec3 city = GetCityPos(chain[i - 1]);
        Route leg = course.points;
        // Points are stored from Start to End, so a leg travelled the other way is turned round.
        if (course.road->Start != chain[i - 1]) std::ranges::reverse(leg);
        if (!leg.empty() && IsNear(leg.front(), city, CityGate)) leg.erase(leg.begin());
        const bool legBeginsThere = !leg.empty() && IsNear(leg.front(), city, CityGate);
        // The front of the route is the starting city, so the first leg does not add it again. A
        // later city is put in unless its leg, after losing one point at the gate, still begins
        // within the gate. With the city at 0 and points at 3, 50 and 97, the 3 is dropped and the
        // city stands in its place.
        if (!IsNear(route.front(), city, CityGate) && !legBeginsThere) route.push_back(city);
        Append(route, leg);
    }
    // A last point at 97 already stands for a goal at 100, being 3 away and so within the gate.
    if (!IsNear(route.back(), GetCityPos(to), CityGate)) route.push_back(GetCityPos(to));
    return route;
}

MyPathfinding::Route MyPathfinding::GetRoute(const std::string& from, const std::string& to) const {
    return LoggedIfEmpty(FindRoute(from, to), from, to);
}

MyPathfinding::Route MyPathfinding::GetRouteFrom(Vec3 position, const std::string& to) const {
    return RouteFromRoad(position, SamePoint, to);
}

MyPathfinding::Route MyPathfinding::GetBestRoute(Vec3 position, const std::string& to) const {
    return RouteFromRoad(position, BesideRoad, to);
}

MyPathfinding::Route MyPathfinding::RouteFromRoad(Vec3 position, float reach, const std::string& to) const {
    if (const std::string city = GetCityName(position, InCityDistance); !city.empty()) return GetRoute(city, to);
    const auto distance = [&](Vec3 point) { return (point - position).Length(); };
    for (const Course& course : m_path) {
        const auto nearest = std::ranges::min_element(course.points, {}, distance);
        // Takes the first road in the table that comes within reach, even if a later one is
        // nearer. A road without points is passed over.
        if (nearest == course.points.end() || distance(*nearest) >= reach) continue;
        // With the small reach of GetRouteFrom the nearest point is always the one stood on; the
        // last point is chosen only for GetBestRoute.
        const auto passed = distance(*nearest) < SamePoint ? nearest : course.points.end() - 1;
        return LeaveRoad(course, passed - course.points.begin(), to);
    }
    Log::Error(fmt::format("Function:GetRoute, startPos:({:.1f}, {:.1f}, {:.1f}),endCity:{}", position.x, position.y,
                           position.z, to));
    return {};
}

// By the end from which fewer points remain; on a tie, onwards.
MyPathfinding::Route MyPathfinding::LeaveRoad(const Course& course, size_t point, const std::string& to) const {
    const auto& [road, points] = course;
    const Route byStart = FindRoute(road->Start, to), byEnd = FindRoute(road->End, to);
    if (byStart.empty() && byEnd.empty()) return LoggedIfEmpty(Route(), road->End, to);

    // The sizes compared are those of the routes beyond the two ends; the points left on this road
    // do not count.
    const bool turnsBack = byEnd.empty() || (!byStart.empty() && byStart.size() < byEnd.size());
    const std::string& city = turnsBack ? road->Start : road->End;
    // One past the point reached. At point 1 of p0 to p3, turning back gives p1, p0, while going
    // on gives p2, p3.
    const auto cut = points.begin() + point + 1;
    Route route = turnsBack ? Route(std::reverse_iterator(cut), points.rend()) : Route(cut, points.end());
    route.push_back(GetCityPos(city));
    // When this end is itself the goal, its route is just the position added above.
    if (city != to) Append(route, turnsBack ? byStart : byEnd);
    return route;
}
