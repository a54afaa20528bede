#pragma once
#include "config/entity/CallbackPair.h"
#include "engine/Describe.h"
#include "engine/Object.h"

// Walks its object along a list of points, by the game's clock. It has no frame call: its entity calls Move.
class MovmentComponent : public Component {
public:
    bool isMoving = false;

    // The object jumps to the first point. Without points it stops, and nobody is called.
    MovmentComponent& SetPathRoute(std::vector<Vec3> points);
    // The same along a list that stays the caller's, and loses each point as it is reached:
    //   mover.UseUpRoute({army, &army->Route});
    MovmentComponent& UseUpRoute(std::shared_ptr<std::vector<Vec3>> points);
    MovmentComponent& SetSpeed(float unitsPerSecond);
    // Called at the last point. It may set a new route.
    MovmentComponent& SetPathOverCallback(Callback callback);
    void SetPosition(Vec3 position) { Owner().SetPosition(position); }

    // The points that are not reached yet.
    const std::vector<Vec3>& Route() const { return *m_listPoints; }
    // The first of them, else where it stands.
    Vec3 NextPosition() const;

    // One frame's way, never past a point.
    virtual void Move();

protected:
    // It has reached the first point of the route.
    virtual void NextPoint();
    // Turns it about the vertical axis: unturned towards +x, mirrored towards -x.
    virtual void SetDirection(Vec3 start, Vec3 end);

    std::shared_ptr<std::vector<Vec3>> m_listPoints = std::make_shared<std::vector<Vec3>>(); // never none
    float m_walkSpeed = 0;
    CallbackPair<> m_onPathOver;
};
DESCRIBE(MovmentComponent, isMoving, SetPathRoute, SetSpeed, SetPathOverCallback, SetPosition, Move)
COMPUTED(MovmentComponent, NextPosition)
