#pragma once
#include "engine/Describe.h"
#include "engine/Geometry.h"
#include "world/Pointers.h"

// One army on the world map.
class ArmyInfo {
public:
    // Of `State`. A removed army stays in the registry until the map drops it; every walk skips it.
    enum { Standing, Marching, Victorious, Retreating, Removed };

    std::string King, CityFrom, CityTo;
    std::string Major, Wise; // commander and strategist
    int Money = 0;
    int State = Standing;
    int Direction = 0; // 0 to 2: leftwards, 3 to 5: rightwards
    Vec3 Position, NextPosition;
    Names Generals; // the commander first
    Names Prisons;
    std::vector<Vec3> Route; // the waypoints left

    // Only RunSpeed of these is saved.
    float SecondsInState = 0;
    float RunSpeed = 0;   // a script's; 0: the usual one
    float RouteSpeed = 0; // the same, for the present route alone

    bool IsInPlay() const { return State != Removed; }
    int SoldierNum() const;
    // Replaces a commander or strategist who is not with the army.
    void FindMajorWise();
};
DESCRIBE(ArmyInfo, King, CityFrom, CityTo, Major, Wise, Money, State, Direction, Position, NextPosition, Generals,
         Prisons, Route, FindMajorWise)
COMPUTED(ArmyInfo, SoldierNum)
