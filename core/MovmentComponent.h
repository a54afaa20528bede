#pragma once
#include "engine/CallbackPair.h"
#include "engine/Describe.h"
#include "engine/Object.h"

// For scripts: walks its object along a list of points, by the game's clock, each time that Move is called.
class MovmentComponent : public Component {
public:
    bool isMoving = false;
    float m_walkSpeed = 0; // units a second

    // The object jumps to the first point. Without points it stops, and nobody is called.
    MovmentComponent& SetPathRoute(std::vector<Vec3> points);
    MovmentComponent& SetSpeed(float unitsPerSecond);
    // Called at the last point. It may set a new route.
    MovmentComponent& SetPathOverCallback(Callback callback);
    void SetPosition(Vec3 position) { Owner().SetPosition(position); }
    // The next point that is not reached yet, else where it stands.
    Vec3 NextPosition() const;

    // One frame's way, never past a point.
    void Move();
    // Jumps to the first point that is left, and turns to the one behind it.
    void NextPoint();
    // Turns it about the vertical axis: unturned towards +x, mirrored towards -x.
    void SetDirection(Vec3 start, Vec3 end);

private:
    std::vector<Vec3> m_listPoints; // not reached yet
    CallbackPair<> m_onPathOver;
};
DESCRIBE(MovmentComponent, isMoving, m_walkSpeed, SetPathRoute, SetSpeed, SetPathOverCallback, SetPosition, Move,
         NextPoint, SetDirection)
COMPUTED(MovmentComponent, NextPosition)
