#pragma once
#include "engine/Handler.h"
#include "engine/view/Image.h"

// What buttons, toggles and text fields share.
class Control : public Image {
public:
    bool Interactable = true; // a disabled one still stops the pointer
    Handler<bool> OnHover;    // true when the pointer comes, false when it goes

    std::optional<ControlState> PinnedState; // for previews

    ControlState State() const;

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;
    bool TakesPointer() const override { return true; }
    void PointerEntered() override;
    void PointerLeft() override;
    void PointerDown(const PointerEvent&) override;
    void PointerUp(const PointerEvent&) override;

protected:
    // Before a change that the player makes: the picture shown so far gives way gently. What code changes is there
    // at once.
    void BeginFade(float seconds);

private:
    void SetHovered(bool hovered);

    bool m_isHovered = false, m_isPressed = false;
    Look m_fading;
    double m_fadeBegan = 0;
    float m_fadeSeconds = 0;
};
