#pragma once
#include "engine/Handler.h"
#include "engine/Object.h"

// A map by keys or gamepad: the stick moves a hand, which does all that a pointer does there, and pushes the map on at
// the window's edge. It goes when the pointer moves.
class HandCursor : public Component {
public:
    // To the right and upwards, in canvas units.
    Handler<Vec2> OnPush;

private:
    void Created() override;
    void Step() override;
    void Destroyed() override { Hide(); }
    void Move(float right, float up);
    void Press();
    bool IsShown() const { return bool(m_picture); }
    void Show();
    void Hide();

    Ref<Object> m_picture;
    Vec2 m_at; // on the canvas
    bool m_isPressed = false;
};
