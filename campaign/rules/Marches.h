#pragma once
#include "core/Outcome.h"
#include "engine/Geometry.h"
#include "world/Pointers.h"

#include <unordered_map>

// Armies on the roads. All of it happens in their records; the map only shows them.

constexpr int MostGeneralsInArmy = 5;

// Puts it into the registry, standing, its commander first. Its people must have left their posts.
ArmyPtr FoundArmy(ArmyInfo army);
// These generals leave the city with these prisoners. A city that keeps nobody loses its owner, and all its prisoners
// go along. Officers who are not named, or not among them, are chosen.
ArmyPtr MarchOut(CityInfo& city, Names generals, Names prisoners = {}, std::string major = {}, std::string wise = {});

// As it would set out from there, to ask for its ways.
ArmyInfo ArmyIn(const CityInfo& city);
// When it is refused the army stays as it was. `detour`: places that it passes first.
Outcome SendArmy(ArmyInfo& army, const std::string& city, const Names& detour = {});
// From where it is to every place that it may be sent to.
using Ways = std::unordered_map<std::string, std::vector<Vec3>>;
Ways WaysOf(const ArmyInfo& army);
// The places that it would attack on its way there.
Names PlacesInTheWay(ArmyInfo army, const std::string& city);
bool IsWayOpen(const ArmyInfo& army, const std::string& city);
// The places of its king's over which it gets there without a fight on the way. Empty when there is no such way, or no
// need.
Names FindDetour(const ArmyInfo& army, const std::string& city);
// Straight, or over these places; empty when no road leads there.
std::vector<Vec3> WayOver(const Names& detour, const ArmyInfo& army, const std::string& city);
float LengthOf(const std::vector<Vec3>& way);
// For so many generals, beside those who are there or on their way.
int RoomIn(const CityInfo& city);
// Whose armies are on their way to attack it.
Names KingsMarchingOn(const CityInfo& place);
// The nearest place of its king's that has room for it and that it reaches without a fight; empty when there is none.
std::string FindRefuge(const ArmyInfo& army);
void SetRoute(ArmyInfo& army, std::vector<Vec3> route, float speed = 0);
void StandBy(ArmyInfo& army);
// For two seconds it stands and cheers, then it goes on, or stands if its way is at an end.
void Celebrate(ArmyInfo& army);
// For two seconds it runs twice as fast and meets nobody; then it marches on. Without a way it stands.
void Retreat(ArmyInfo& army, std::string city);
// As many as the city has room for; the others wait before it.
void EnterCity(ArmyInfo& army, CityInfo& city);
// Its people must have been given other places.
void Disband(ArmyInfo& army);

// Map units a second.
float MarchSpeed(const ArmyInfo& army);
// Whom an army has come up against: a city, another army, or neither.
struct Meeting {
    CityPtr city;
    ArmyPtr army;
};
// Moves it for so long. An own city at the end of its way it enters.
Meeting StepArmy(ArmyInfo& army, float seconds);
Meeting LookAround(const ArmyInfo& army);

// A neighbour that is the king's, else one without owner, else any; never a god's or the gate of a challenge, which
// take nobody in. Empty when there is none.
std::string GetCityEscapeTo(const std::string& city, const std::string& king);
// Its garrison leaves for a refuge, five to an army. The caller gives the city its next owner.
void FleeFrom(CityInfo& city);
