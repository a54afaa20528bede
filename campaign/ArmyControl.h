#pragma once
#include "engine/Describe.h"
#include "engine/Geometry.h"
#include "world/Pointers.h"

// An army as scripts and screens give it orders. It holds nothing of its own: there may be any number for one army.
class ArmyControl {
public:
    explicit ArmyControl(ArmyPtr army) : ArmyInfo(std::move(army)) {}

    const ArmyPtr ArmyInfo;

    // A refusal is shown if the army is the player's.
    bool MoveToCity(const std::string& city);
    void Standby();
    void EscapeBackCity(const std::string& city);
    void EnterCity(const std::string& city);
    void SetRoute(std::vector<Vec3> points, float speed);
    void SetDirection(int direction);
    void FindMajorWise();
    // Attacks whom it stands beside.
    void CheckMovePoint();
    // Takes it off the map. Its people must have been given other places.
    void UnInitialize();
};
DESCRIBE(ArmyControl, MoveToCity, Standby, EscapeBackCity, EnterCity, SetRoute, SetDirection, FindMajorWise,
         CheckMovePoint, UnInitialize)
