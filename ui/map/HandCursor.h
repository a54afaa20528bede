#pragma once
#include "engine/Handler.h"
#include "engine/Object.h"

#include <functional>
#include <optional>
#include <vector>

// A map by keys or gamepad: the stick moves a hand, which does all that a pointer does there, and pushes the map on at
// the window's edge. It goes when the pointer moves, and rests while something covers the map.
class HandCursor : public Component {
public:
    // To the right and upwards, in canvas units.
    Handler<Vec2> OnPush;
    // Where a short push leads: to the next of these points of the scene. Without them it moves the hand a little.
    std::function<std::vector<Vec3>()> Stops;

    // Where it is seen when it comes back: at the stop that is nearest to this point of the scene.
    void ComeBackAt(Vec3 place) { m_next = place; }

private:
    void Created() override;
    void Step() override;
    void Destroyed() override { Hide(); }
    void Move(float right, float up);
    void Glide(Vec2 way);
    void Jump(Vec2 way);
    Vec2 StopNear(Vec2 place) const;
    void Push(Vec2 wanted) const;
    void PutAt(Vec2 place);
    void Press();
    bool IsShown() const { return bool(m_picture); }
    void Show();
    void Hide();

    Ref<Object> m_picture;
    Vec2 m_at; // on the canvas
    std::optional<Vec3> m_next;
    bool m_isInUse = false, m_isPressed = false;
    std::optional<double> m_pushedAt; // real seconds; while it is
};
