/*
 * Moves armies over the map: founds them, finds their roads, walks them step by step and settles
 * what happens when they arrive or come near others. SendArmy and Retreat give an army a target, a
 * route and a state; StepArmy then walks it and hands back a Meeting when the caller has to deal
 * with a foreign place or army. State, Route and CityTo hang together: a standing army keeps its
 * CityTo, so that it can still enter once there is room. Questions about ways work on copies or on
 * a made-up army from ArmyIn.
 */
#include "campaign/rules/Marches.h"

#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/Log.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"

#include <numbers>
#include <ranges>

namespace {

using Route = MyPathfinding::Route;

constexpr float AtCityUnits = 5, MeetingUnits = 10;
constexpr float MoodSeconds = 2; // of a victory or a retreat
constexpr int LargeMapUnits = 3000;

float SquaredDistance(Vec3 a, Vec3 b) {
    return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y);
}

bool IsAt(Vec3 position, const CityInfo& city, float reach = AtCityUnits) {
    return SquaredDistance(position, city.Pos) <= reach * reach;
}

CityPtr TargetOf(const ArmyInfo& army) {
    return DataManager::Instance().Citys.ValueOr(army.CityTo);
}

void SetState(ArmyInfo& army, int state) {
    army.State = state;
    // StepArmy ends a victory or a retreat by this clock, so it starts anew with each state.
    army.SecondsInState = 0;
}

// From where it is, which may be the way back; empty when no road leads there.
Route RouteTo(const ArmyInfo& army, const std::string& city) {
    if (!DataManager::Instance().Citys.Contains(city)) return {};
    // An army between two points of a road counts from the one ahead. Heading for B and sent back
    // over A to X, it gets B, A, X; as it already stands between B and A, the next line drops B
    // and it turns round at once.
    Route route = MyPathfinding::Instance().GetRouteFrom(army.NextPosition, city);
    if (route.size() > 2 && Utility::PointInRect(army.Position, route[0], route[1])) route.erase(route.begin());
    return route;
}

// Sixths of a turn, from downwards over the left.
int Facing(Vec3 way) {
    // The 270 keeps the sum positive before fmod: (-1, 0) is 180 degrees, makes 450, then 90, and
    // gives 1; (1, 0) makes 270 and gives 4.
    const float degrees = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    return int(std::fmod(degrees + 270, 360.0f) / 60) % 6;
}

void HeadForNextPoint(ArmyInfo& army) {
    // NextPosition stays at the last point headed for, from which RouteTo can start again.
    if (army.Route.empty()) return;
    army.NextPosition = army.Route.front();
    if (army.NextPosition != army.Position) army.Direction = Facing(army.NextPosition - army.Position);
}

void Walk(ArmyInfo& army, float units) {
    // What is left of the step carries over a point: 30 units over legs of 20 and 25 end 10 into
    // the second. A leg of length 0 is never longer than the units, so nothing is divided by 0.
    while (!army.Route.empty()) {
        const Vec3 way = army.Route.front() - army.Position;
        const float length = way.Length();
        if (length > units) {
            army.Position = army.Position + way * (units / length);
            return;
        }
        units -= length;
        army.Position = army.Route.front();
        army.Route.erase(army.Route.begin());
        HeadForNextPoint(army);
    }
}

// Its route has run out.
Meeting Arrive(ArmyInfo& army) {
    const CityPtr city = TargetOf(army);
    // A route may end away from the city; another is tried from there before the army gives up and
    // stands.
    if (city && !IsAt(army.Position, *city)) SetRoute(army, RouteTo(army, city->Name));
    if (!army.Route.empty()) return {};
    if (!city || !IsAt(army.Position, *city))
        StandBy(army);
    else if (city->King() == army.King)
        EnterCity(army, *city);
    else
        return {.city = city};
    return {};
}

void WaitForRoom(ArmyInfo& army) {
    // EnterCity may have left some outside. They wait here until there is room for all of them.
    const CityPtr city = TargetOf(army);
    if (city && city->King() == army.King && IsAt(army.Position, *city) &&
        std::ssize(army.Generals) < city->GeneralMax - std::ssize(city->Generals))
        EnterCity(army, *city);
}

CityPtr CityBeside(const ArmyInfo& army) {
    for (const auto& [name, city] : DataManager::Instance().Citys)
        if (IsAt(army.Position, *city)) return city;
    return nullptr;
}

// Somebody else's, and neither where it comes from nor where it goes.
bool IsInTheWay(const CityInfo& city, const ArmyInfo& army) {
    return city.Name != army.CityFrom && city.Name != army.CityTo && !city.King().empty() && city.King() != army.King &&
           !city.IsHide;
}

// An army that turns round comes from where it was going, and so does one that was on its way to a place of its king's.
void SetTarget(ArmyInfo& army, const std::string& city) {
    const CityPtr former = TargetOf(army);
    // Needs the old CityTo, so it comes before the next line. An army from A to B that is sent
    // back to A now comes from B, and IsInTheWay then passes over B.
    if (army.CityFrom == city || (former && former->King() == army.King)) army.CityFrom = army.CityTo;
    army.CityTo = city;
}

// Others' places that it meets there on its way to the city.
Names PlacesOn(Route route, ArmyInfo army, const std::string& city) {
    // Route and army are copies: the army is set on each point in turn and asked what lies beside
    // it. The stretches between the points aren't tested.
    route.insert(route.begin(), army.Position);
    SetTarget(army, city);
    Names places;
    for (const Vec3 point : route) {
        army.Position = point;
        const CityPtr place = CityBeside(army);
        if (place && IsInTheWay(*place, army) && !Holds(places, place->Name) &&
            !GamePublic::Instance().CheckIsAlliance(place->King(), army.King))
            places.push_back(place->Name);
    }
    return places;
}

// A god receives five at most.
bool IsTurnedAway(const ArmyInfo& army, const CityInfo& city) {
    return std::ssize(army.Generals) > MostGeneralsInArmy && GamePublic::Instance().IsGod(city.King());
}

bool MayBeMet(const ArmyInfo& army) {
    // Those in retreat neither meet others nor are met until StepArmy sets them marching again.
    return army.IsInPlay() && army.State != ArmyInfo::Retreating;
}

} // namespace

ArmyPtr FoundArmy(ArmyInfo army) {
    army.Direction = 1;
    army.NextPosition = army.Position;
    if (!army.Major.empty()) {
        // The major ends up first and just once, whether or not the list had him.
        std::erase(army.Generals, army.Major);
        army.Generals.insert(army.Generals.begin(), army.Major);
    }
    if (army.Generals.empty()) {
        Log::Error("ArmyControl Error, generals == 0");
        army.State = ArmyInfo::Removed;
    }
    army.FindMajorWise();
    const auto founded = std::make_shared<ArmyInfo>(std::move(army));
    DataManager::Instance().AddArmy(founded);
    return founded;
}

ArmyPtr MarchOut(CityInfo& city, Names generals, Names prisoners, std::string major, std::string wise) {
    // They leave first, for the next line asks whether anyone is left; if not, all the city's
    // prisoners go along, whatever was passed.
    for (const std::string& name : generals) General(name).SetCity("");
    if (city.Generals.empty()) prisoners = city.Prisons();
    for (const std::string& name : prisoners) General(name).SetCity("");
    if (!Holds(generals, major)) major.clear();
    // Must come before SetKing below, as the army takes its king from the city.
    const ArmyPtr army = FoundArmy({.King = city.King(),
                                    .CityFrom = city.Name,
                                    .Major = major,
                                    .Wise = wise,
                                    .Position = city.Pos,
                                    .Generals = generals,
                                    .Prisons = prisoners});
    city.FindMajorWise();
    if (city.Generals.empty()) {
        city.Major = city.Wise = "";
        city.SetKing("");
    }
    return army;
}

ArmyInfo ArmyIn(const CityInfo& city) {
    // No real army: it has no generals and isn't added to the DataManager, but serves to ask for
    // ways from the city.
    return {.King = city.King(), .CityFrom = city.Name, .Position = city.Pos, .NextPosition = city.Pos};
}

Outcome SendArmy(ArmyInfo& army, const std::string& city, const Names& detour) {
    if (!army.IsInPlay()) return Outcome::Refused("");
    if (IsTurnedAway(army, City(city))) return Outcome::Refused("武将数量大于5个, 无法前往, 请重新设置!");
    // Already on its way there. A standing one gets a new route, and so does one with a detour to
    // follow.
    if (army.CityTo == city && army.State != ArmyInfo::Standing && detour.empty()) return {};
    Route route = WayOver(detour, army, city);
    if (route.empty()) return Outcome::Refused("没有道路通往" + city + "。");

    SetTarget(army, city);
    SetRoute(army, std::move(route));
    SetState(army, ArmyInfo::Marching);
    return {};
}

Ways WaysOf(const ArmyInfo& army) {
    Ways ways;
    for (const std::string& name : MyPathfinding::Instance().CitysInReach(army.NextPosition)) {
        if (City(name).IsHide || IsTurnedAway(army, City(name))) continue;
        Route route = RouteTo(army, name);
        route.insert(route.begin(), army.Position);
        ways.emplace(name, std::move(route));
    }
    return ways;
}

Names PlacesInTheWay(ArmyInfo army, const std::string& city) {
    return PlacesOn(RouteTo(army, city), army, city);
}

bool IsWayOpen(const ArmyInfo& army, const std::string& city) {
    const Route route = RouteTo(army, city);
    // Without a road PlacesOn would find nothing in the way either, hence the first question.
    return !route.empty() && PlacesOn(route, army, city).empty();
}

Names FindDetour(const ArmyInfo& army, const std::string& city) {
    if (PlacesInTheWay(army, city).empty()) return {};
    constexpr float StopUnits = 1; // of two equal ways the one with fewer stops is named
    struct Way {
        float length;
        Names stops;
    };
    const MyPathfinding& roads = MyPathfinding::Instance();
    const Names& own = King(army.King).Citys;
    std::vector<Way> ways; // that are still to be followed
    for (const std::string& stop : own)
        if (!IsAt(army.Position, City(stop)) && IsWayOpen(army, stop))
            ways.push_back({LengthOf(RouteTo(army, stop)), {stop}});
    Way best{INFINITY, {}};
    for (Names seen; !ways.empty();) {
        const auto shortest = std::ranges::min_element(ways, {}, &Way::length);
        const auto [length, stops] = *shortest;
        ways.erase(shortest);
        const std::string& stop = stops.back();
        // The shortest is taken each time, so from here on nothing can beat the best.
        if (length >= best.length) break;
        if (Holds(seen, stop)) continue;
        seen.push_back(stop);
        const ArmyInfo there = ArmyIn(City(stop));
        const float whole = length + LengthOf(roads.GetRoute(stop, city));
        if (whole < best.length && IsWayOpen(there, city)) best = {whole, stops};
        for (const std::string& next : roads.VisibleNeighbours(stop)) {
            if (!Holds(own, next) || Holds(seen, next) || !IsWayOpen(there, next)) continue;
            // Each stop after the first costs 1 unit more: of two ways of 100 units, the one with
            // a single stop counts 100 and the one with two 101.
            ways.push_back({length + LengthOf(roads.GetRoute(stop, next)) + StopUnits, stops});
            ways.back().stops.push_back(next);
        }
    }
    // Empty when no way round was found either; SendArmy then takes the usual one.
    return best.stops;
}

std::vector<Vec3> WayOver(const Names& detour, const ArmyInfo& army, const std::string& city) {
    Route route = RouteTo(army, detour.empty() ? city : detour.front());
    // Over B and C to D, the legs are army to B, B to C and C to D. Without a first leg the way
    // stays empty, which SendArmy refuses.
    for (size_t i = 0; i < detour.size() && !route.empty(); ++i) {
        const Route leg = MyPathfinding::Instance().GetRoute(detour[i], i + 1 < detour.size() ? detour[i + 1] : city);
        route.insert(route.end(), leg.begin(), leg.end());
    }
    return route;
}

float LengthOf(const std::vector<Vec3>& way) {
    float length = 0;
    for (size_t i = 1; i < way.size(); ++i) length += (way[i] - way[i - 1]).Length();
    return length;
}

int RoomIn(const CityInfo& city) {
    // Can fall below 0: 10 seats, 8 inside and 3 on their way make -1.
    int room = city.GeneralMax - std::ssize(city.Generals);
    for (const ArmyPtr& army : DataManager::Instance().Armys)
        if (army->IsInPlay() && army->King == city.King() && army->CityTo == city.Name)
            room -= std::ssize(army->Generals);
    return room;
}

Names KingsMarchingOn(const CityInfo& place) {
    Names kings;
    for (const ArmyPtr& army : DataManager::Instance().Armys)
        if (army->IsInPlay() && army->King != place.King() && army->CityTo == place.Name) kings.push_back(army->King);
    return kings;
}

std::string FindRefuge(const ArmyInfo& army) {
    const KingPtr king = DataManager::Instance().Kings.ValueOr(army.King);
    Names places = king ? king->Citys : Names();
    std::ranges::stable_sort(places, {},
                             [&](const std::string& name) { return SquaredDistance(City(name).Pos, army.Position); });
    // The place that it was heading for is left out, so RoomIn hasn't already counted its own
    // generals against it.
    const auto refuge = std::ranges::find_if(places, [&](const std::string& name) {
        return name != army.CityTo && RoomIn(City(name)) >= std::ssize(army.Generals) && IsWayOpen(army, name);
    });
    return refuge == places.end() ? "" : *refuge;
}

void SetRoute(ArmyInfo& army, std::vector<Vec3> route, float speed) {
    army.Route = std::move(route);
    army.RouteSpeed = speed;
    HeadForNextPoint(army);
}

void StandBy(ArmyInfo& army) {
    if (!army.IsInPlay()) return;
    // CityTo stays, for WaitForRoom looks there.
    army.Route.clear();
    SetState(army, ArmyInfo::Standing);
}

void Celebrate(ArmyInfo& army) {
    // The route is kept, so that the army can march on once the mood is over.
    SetState(army, ArmyInfo::Victorious);
}

void Retreat(ArmyInfo& army, std::string city) {
    if (!army.IsInPlay()) return;
    SetRoute(army, RouteTo(army, city));
    // Without a road it loses its target and stands where it is.
    army.CityTo = army.Route.empty() ? "" : std::move(city);
    SetState(army, army.Route.empty() ? ArmyInfo::Standing : ArmyInfo::Retreating);
}

void EnterCity(ArmyInfo& army, CityInfo& city) {
    if (city.King() != army.King) return Log::Error("Function EnterCity: " + army.King + "," + city.King());
    // Copies: who finds the city gone, because a script has renamed it, leaves the army by himself.
    Names arrivals = army.Generals;
    // With 10 seats and 8 taken, the first 2 of 5 get in; the other 3 stand outside and keep the
    // prisoners and the money until the last has entered.
    arrivals.resize(std::clamp<long>(city.GeneralMax - std::ssize(city.Generals), 0, std::ssize(arrivals)));
    for (const std::string& name : std::views::reverse(arrivals)) {
        General(name).SetCity(city.Name);
        if (name == city.King()) city.Major = name;
        std::erase(army.Generals, name);
    }
    city.FindMajorWise();
    if (!army.Generals.empty()) {
        army.FindMajorWise();
        return StandBy(army);
    }
    for (const std::string& name : Names(army.Prisons)) General(name).SetCity(city.Name);
    city.SetMoney(city.Money() + army.Money);
    Disband(army);
}

void Disband(ArmyInfo& army) {
    // Generals and prisoners must have been placed before, for the army's lists of them are lost
    // here.
    army.Generals.clear();
    army.Prisons.clear();
    army.State = ArmyInfo::Removed;
}

float MarchSpeed(const ArmyInfo& army) {
    if (army.RunSpeed > 0) return army.RunSpeed;
    return EraInPlay::MapSize().x > LargeMapUnits ? 40 : 50;
}

Meeting StepArmy(ArmyInfo& army, float seconds) {
    army.SecondsInState += seconds;
    const bool isInMood = army.State == ArmyInfo::Victorious || army.State == ArmyInfo::Retreating;
    // A retreat is fast and can't be met for 2 seconds; then it becomes a march along the rest of
    // its route.
    if (isInMood && army.SecondsInState >= MoodSeconds)
        SetState(army, army.Route.empty() ? ArmyInfo::Standing : ArmyInfo::Marching);

    // Kept for the gate below: if the army was already near it before this step, the gate has
    // spoken.
    const Vec3 before = army.Position;
    if (army.State == ArmyInfo::Standing) WaitForRoom(army);
    if (army.State == ArmyInfo::Marching || army.State == ArmyInfo::Retreating) {
        const float speed = army.RouteSpeed > 0 ? army.RouteSpeed : MarchSpeed(army);
        Walk(army, speed * seconds * (army.State == ArmyInfo::Retreating ? 2 : 1));
        if (army.Route.empty())
            if (Meeting meeting = Arrive(army); meeting.city) return meeting;
    }
    // A gate that lies on the way speaks up once, as the army comes near.
    const Meeting meeting = LookAround(army);
    const bool isAtGate = meeting.city && GamePublic::Instance().CheckIsFuben(meeting.city->Name);
    return isAtGate && IsAt(before, *meeting.city) ? Meeting{} : meeting;
}

Meeting LookAround(const ArmyInfo& army) {
    if (!MayBeMet(army)) return {};
    const GamePublic& game = GamePublic::Instance();
    const CityPtr city = CityBeside(army);
    // A place goes before armies: even an ally's ends the search, though without a meeting.
    if (city && IsInTheWay(*city, army))
        return game.CheckIsAlliance(city->King(), army.King) ? Meeting{} : Meeting{.city = city};

    for (const ArmyPtr& other : game.DataManager.Armys)
        if (SquaredDistance(other->Position, army.Position) < MeetingUnits * MeetingUnits && MayBeMet(*other) &&
            other->King != army.King && !game.CheckIsAlliance(other->King, army.King))
            return {.army = other};
    return {};
}

std::string GetCityEscapeTo(const std::string& city, const std::string& king) {
    Names candidates = MyPathfinding::Instance().GetNearbyCitys(city);
    const GamePublic& game = GamePublic::Instance();
    std::erase_if(candidates,
                  [&](const std::string& name) { return game.IsGod(City(name).King()) || game.CheckIsFuben(name); });
    // A single candidate is taken whoever holds it. None gives an empty name, with which Retreat
    // lets the army stand.
    if (candidates.size() < 2) return candidates.empty() ? "" : candidates.front();
    for (const std::string& owner : {king, std::string()}) {
        Names owned = candidates;
        std::erase_if(owned, [&](const std::string& name) { return City(name).King() != owner; });
        if (!owned.empty()) return Random::Rules().Pick(owned);
    }
    return Random::Rules().Pick(candidates);
}

void FleeFrom(CityInfo& city) {
    // The names are taken out first, so that SetCity below doesn't work on the list that is being
    // walked.
    Names garrison = std::exchange(city.Generals, {});
    while (!garrison.empty()) {
        Names group;
        // Seven flee as five and two, taken from the back; each group asks for its own refuge, so
        // they may part.
        for (; !garrison.empty() && std::ssize(group) < MostGeneralsInArmy; garrison.pop_back()) {
            group.push_back(garrison.back());
            General(garrison.back()).SetCity("");
        }
        const ArmyPtr army =
            FoundArmy({.King = city.King(), .CityFrom = city.Name, .Position = city.Pos, .Generals = group});
        Retreat(*army, GetCityEscapeTo(city.Name, city.King()));
    }
}
