/*
 * Holds one era's cities and roads while they are edited on the map. Load reads both tables, the
 * other methods change them in memory, and Stage writes them back. A road is known by its
 * Sequence, which is given on reading and not stored; a city is known by its name. m_stagedCities
 * and m_stagedRoads keep the state of the last staging, from which Stage and NewlyCutOff tell what
 * has changed since. Deleted and returned cities are noted by name and dealt with only at Stage.
 */
#include "editors/mod/rules/EraMap.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "editors/mod/rules/References.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"

#include <fmt/format.h>

namespace {

// Cut towards 0; adding 0 takes the sign off a negative zero.
std::string Whole(float number) {
    // 12.9 gives "12", and -0.4 gives "0", not "-0".
    return fmt::format("{:.0f}", std::trunc(number) + 0.0f);
}

// Points (12.7, 30.2) and (40, 8) become "12,30 40,8": fractions are lost when a road is written,
// not while it is edited.
std::string PointText(const std::vector<Vec2>& points) {
    Names pairs;
    for (const Vec2 point : points) pairs.push_back(Whole(point.x) + "," + Whole(point.y));
    return Join(pairs, " ");
}

// Without the stretches from and to the cities.
std::string LengthText(const std::vector<Vec2>& points) {
    // The points (0, 0), (3, 4) and (3, 10) give 5 + 6 = "11"; a single point gives "0".
    float length = 0;
    for (size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).Length();
    return Whole(length);
}

std::vector<PathInfo> ReadRoads(const TableMap& table) {
    std::vector<PathInfo> roads;
    for (const auto& [key, row] : table) {
        // Roads are numbered from 1 in the table's order. The length is taken over as text, not
        // worked out anew.
        PathInfo road{int(roads.size()) + 1, row.ValueOr("Start"), row.ValueOr("End"), row.ValueOr("Length")};
        for (const std::string& token : Split(row.ValueOr("Point"), ' '))
            if (const auto point = ParseRoadPoint(token)) road.Point.push_back(point->XY());
        roads.push_back(std::move(road));
    }
    return roads;
}

// The keys are just running numbers from 0. A road's Sequence is left out, so it may have another
// one after the next Load.
TableMap TableOf(const std::vector<PathInfo>& roads) {
    TableMap table;
    for (const PathInfo& road : roads)
        table.Add(
            std::to_string(table.size()),
            {{"Start", road.Start}, {"End", road.End}, {"Length", road.Length}, {"Point", PointText(road.Point)}});
    return table;
}

std::vector<PathInfo> DeletedRoads() {
    return ReadRoads(ModEditorHelper::LoadDeleted(EditedEra::File("Path"), "Point"));
}

} // namespace

std::optional<EraMap> EraMap::Load() {
    auto cities = ModEditorHelper::LoadConfig(EditedEra::File("City"), "NAME");
    if (!cities) return std::nullopt;
    EraMap map;
    // The cities must be in place before ImportPath, which looks up both ends of roads without
    // points.
    map.m_cities = std::make_shared<TableMap>(*cities);
    if (!map.ImportPath(EditedEra::Instance().TimesIndex)) return std::nullopt;
    map.m_stagedCities = std::move(*cities);
    // Taken after the import, so that the points added there do not count as changes.
    map.m_stagedRoads = map.m_roads;
    map.FindHeldCities();
    return map;
}

Names EraMap::Stage() {
    ModEditorHelper::StageConfig(EditedEra::File("City"), *m_cities);
    ModEditorHelper::StageConfig(EditedEra::File("Path"), TableOf(m_roads));
    // A city that was deleted and brought back between two stagings never left the staged table,
    // and one that has been deleted again is not there; neither counts as a return.
    std::erase_if(m_broughtBackCities,
                  [&](const std::string& name) { return m_stagedCities.Contains(name) || !m_cities->Contains(name); });
    if (!m_broughtBackCities.empty()) OnCityReturn(std::exchange(m_broughtBackCities, {}));
    // Compares the staged cities with the present ones, so it has to come before m_stagedCities is
    // renewed below.
    const Names withoutGenerals = CitiesWithoutGenerals(m_stagedCities, *m_cities);
    // A name that is in use again is no longer a deleted city.
    std::erase_if(m_deletedCities, [&](const std::string& name) { return m_cities->Contains(name); });
    // Takes the lost rows and roads from the staged state, so it too must run before that state is
    // replaced.
    KeepDeletedCities();
    m_stagedCities = *m_cities;
    m_stagedRoads = m_roads;
    // The list is emptied as it is passed on, so the next staging does not report the same cities
    // again.
    if (!m_deletedCities.empty()) OnCityDelete(std::exchange(m_deletedCities, {}));
    FindHeldCities();
    return withoutGenerals;
}

// If the generals cannot be loaded, an empty table is used and no city counts as held through
// them.
void EraMap::FindHeldCities() {
    m_held = CitiesWithGenerals(EditedTable::Named("General").Load().value_or(TableMap()));
}

void EraMap::KeepDeletedCities() const {
    if (m_deletedCities.empty()) return;
    const auto isGone = [this](const PathInfo& road) {
        return std::ranges::any_of(m_deletedCities, [&](const std::string& city) { return road.Touches(city); });
    };
    std::vector<PathInfo> roads = DeletedRoads();
    // If the staged state had both ends, its roads tell how things stood last, and older copies
    // go. A kept road whose other end was already gone by then stays, for the staged roads may no
    // longer have it.
    std::erase_if(roads, [&](const PathInfo& road) { // known better now
        return isGone(road) && m_stagedCities.Contains(road.Start) && m_stagedCities.Contains(road.End);
    });
    std::ranges::copy_if(m_stagedRoads, std::back_inserter(roads), isGone);
    EditedTable::Named("City").KeepDeleted(m_stagedCities, m_deletedCities);
    ModEditorHelper::StageConfig(ModEditorHelper::DeletedPath(EditedEra::File("Path")), TableOf(roads));
}

// Writes into the table that m_cities points to instead of replacing the pointer, so whoever
// shares the table sees the restored cities too.
void EraMap::Restore(const Drawing& drawing) {
    *m_cities = drawing.cities;
    m_roads = drawing.roads;
}

const PathInfo& EraMap::Road(int sequence) const {
    const auto found = std::ranges::find(m_roads, sequence, &PathInfo::Sequence);
    if (found == m_roads.end()) ThrowUnknown("road", std::to_string(sequence));
    return *found;
}

size_t EraMap::CountRoadsOf(const std::string& city) const {
    return std::ranges::count_if(m_roads, [&](const PathInfo& road) { return road.Touches(city); });
}

Names EraMap::NewlyCutOff() const {
    Names cutOff;
    for (const std::string& city : m_cities->Keys()) {
        const auto leadsThere = [&](const PathInfo& road) { return road.Touches(city); };
        // A city that already had no road at the last staging is not reported again. A new city
        // without a road is.
        const bool was = m_stagedCities.Contains(city) && std::ranges::none_of(m_stagedRoads, leadsThere);
        if (!was && std::ranges::none_of(m_roads, leadsThere)) cutOff.push_back(city);
    }
    return cutOff;
}

bool EraMap::HasRoadBetween(const std::string& one, const std::string& other) const {
    // Without the first test, any road of a city would count as one between the city and itself.
    return std::ranges::any_of(
        m_roads, [&](const PathInfo& road) { return one != other && road.Touches(one) && road.Touches(other); });
}

Names EraMap::WithoutRoadTo(const std::string& city) const {
    Names others = m_cities->Keys();
    std::erase_if(others, [&](const std::string& other) { return other == city || HasRoadBetween(city, other); });
    // The nearest come first, and cities equally far away keep the table's order. The starting
    // place is worked out once, not for each comparison.
    std::ranges::stable_sort(others, {}, [&, place = PlaceOf({city})](const std::string& other) {
        return (PlaceOf({other}) - place).Length();
    });
    return others;
}

// Move, AddPointAfter and DeletePoint change points through here, so that the length follows. A
// closed road keeps the Length it has.
template<class F> void EraMap::ChangePoints(int sequence, F change) {
    PathInfo& road = EditedRoad(sequence);
    change(road.Point);
    if (!road.IsClosed()) road.Length = LengthText(road.Point);
}

// A RATE of 0 gives level 1 whatever the population. Otherwise 239999 gives 2, 240000 gives 3, and
// 520000 gives 4.
int EraMap::GetCityLevel(const TableRecord& city) {
    if (Utility::GetDataInt(city.ValueOr("RATE")) == 0) return 1;
    const int population = Utility::GetDataInt(city.ValueOr("POPULATION"));
    return population < 240000 ? 2 : population < 520000 ? 3 : 4;
}

// Throws for an unknown road, point or city, but not for a city whose position cannot be read.
Vec2 EraMap::PlaceOf(const PointInfo& point) const {
    if (!point.IsCity()) return Road(point.road).Point.at(point.index);
    const TableRecord* city = m_cities->Find(point.city);
    if (!city) ThrowUnknown("city", point.city);
    try {
        return Utility::GetPoint(city->ValueOr("POS")).XY();
    } catch (const std::exception&) {
        return {}; // where the game puts it too
    }
}

void EraMap::Move(const PointInfo& point, Vec2 place) {
    if (!point.IsCity()) return ChangePoints(point.road, [&](auto& points) { points.at(point.index) = place; });
    // The flag is set to the same place as the city. Roads keep their Length, as it leaves out the
    // stretches to the cities.
    if (TableRecord* city = m_cities->Find(point.city))
        for (const char* field : {"POS", "FLAGPOS"}) city->Set(field, Whole(place.x) + " " + Whole(place.y));
}

std::vector<Vec3> EraMap::LineOf(const PathInfo& road) const {
    std::vector<Vec3> line;
    // A stray road has an end without a place, for which PlaceOf would throw. It gives an empty
    // line.
    if (IsStray(road)) return line;
    const auto add = [&](Vec2 place) { line.push_back({place.x, place.y}); };
    add(PlaceOf({road.Start}));
    std::ranges::for_each(road.Point, add);
    add(PlaceOf({road.End}));
    return line;
}

// Only builds the record; the table of cities is not changed.
TableRecord EraMap::NewCityLike(const std::string& model) const {
    TableRecord city = m_cities->ValueOr(model);
    for (const char* field : {"NAME", "MAJOR", "WISE"}) city.Set(field, ""); // nobody can hold a post in two places
    return city;
}

// The roads go at once, but m_stagedRoads still has them, and KeepDeletedCities takes them from
// there at the next staging.
void EraMap::DeleteCity(const std::string& name) {
    if (m_cities->Remove(name)) m_deletedCities.push_back(name);
    std::erase_if(m_roads, [&](const PathInfo& road) { return road.Touches(name); });
}

Names EraMap::LostCities() const {
    return CompareRows(*m_cities, EditedTable::Named("City").FormerRowsFor(*m_cities)).missing;
}

void EraMap::BringBackCity(const std::string& name) {
    const EditedTable& table = EditedTable::Named("City");
    // Asked before the row returns, while the table is the same as for FormerRowsFor, so that city
    // and roads come from the same era.
    const int era = table.BuiltInEraFor(*m_cities);
    BringBack(*m_cities, table.FormerRowsFor(*m_cities), name);
    m_broughtBackCities.push_back(name);
    std::vector<PathInfo> roads = DeletedRoads();
    // Kept roads go before the game's own, which are read only if no kept road touches this city.
    if (std::ranges::none_of(roads, [&](const PathInfo& road) { return road.Touches(name); }))
        roads = ReadRoads(ModEditorHelper::BuiltInRows(LuaDataManager::EraFile(era, "Path")));
    for (PathInfo& road : roads) {
        // A road whose other end is still missing stays out.
        if (!road.Touches(name) || IsStray(road)) continue;
        // The number from reading starts at 1 in each table and could clash with a road that is
        // already here.
        road.Sequence = NextSequence();
        m_roads.push_back(std::move(road));
    }
}

// Changes only the ends of roads. Roads left with the old name would become stray once the city
// has the new one.
void EraMap::FollowRename(const std::string& from, const std::string& to) {
    for (PathInfo& road : m_roads)
        for (std::string* city : {&road.Start, &road.End})
            if (*city == from) *city = to;
}

PointInfo EraMap::AddPath(const std::string& fromCity, const std::string& toCity) {
    const int sequence = NextSequence();
    // The road starts with one point, by which it can be taken. Its length is "0", as LengthText
    // gives for a single point.
    m_roads.push_back({sequence, fromCity, toCity, "0", {HalfWay(fromCity, toCity)}});
    return {.road = sequence};
}

void EraMap::AddPointAfter(const PointInfo& point) {
    const PathInfo& road = Road(point.road);
    const size_t after = point.index + 1;
    // After the last point the new one lies halfway to the end city: of three points, index 2
    // gives 3, which is past the list. The place is worked out before the insertion, which may
    // move the points in memory.
    const Vec2 place = Lerp(PlaceOf(point), after < road.Point.size() ? road.Point[after] : PlaceOf({road.End}), 0.5f);
    ChangePoints(point.road, [&](auto& points) { points.insert(points.begin() + after, place); });
}

bool EraMap::DeletePoint(const PointInfo& point) {
    // The last point stays, or the road could no longer be taken by one; the caller learns of it
    // by false.
    if (Road(point.road).Point.size() < 2) return false;
    ChangePoints(point.road, [&](auto& points) { points.erase(points.begin() + point.index); });
    return true;
}

void EraMap::DeletePath(int sequence) {
    std::erase_if(m_roads, [=](const PathInfo& road) { return road.Sequence == sequence; });
}

bool EraMap::ImportPath(int era) {
    // When the table cannot be loaded, the present roads are left as they are. Otherwise they are
    // all replaced.
    const auto table = ModEditorHelper::LoadRows(LuaDataManager::EraFile(era, "Path"));
    if (!table) return false;
    m_roads = ReadRoads(*table);
    // The game marches straight along a road without points. It gets one to be taken by.
    for (PathInfo& road : m_roads)
        if (road.Point.empty() && !IsStray(road)) road.Point = {HalfWay(road.Start, road.End)};
    return true;
}

Vec2 EraMap::HalfWay(const std::string& fromCity, const std::string& toCity) const {
    return Lerp(PlaceOf({fromCity}), PlaceOf({toCity}), 0.5f);
}

bool EraMap::IsStray(const PathInfo& road) const {
    return !m_cities->Contains(road.Start) || !m_cities->Contains(road.End);
}

size_t EraMap::CountStrayRoads() const {
    return std::ranges::count_if(m_roads, [&](const PathInfo& road) { return IsStray(road); });
}

// Notes nothing in m_deletedCities, so this alone does not make Stage keep the roads for a later
// return.
void EraMap::DeleteStrayRoads() {
    std::erase_if(m_roads, [&](const PathInfo& road) { return IsStray(road); });
}
