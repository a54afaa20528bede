#pragma once
#include "engine/Handler.h"
#include "engine/view/Image.h"

// What buttons, toggles and text fields share.
class Control : public Image {
public:
    bool Interactable = true; // a disabled one still stops the pointer
    Handler<bool> OnHover;    // true when the pointer comes, false when it goes

    ControlState State() const;

    bool TakesPointer() const override { return true; }
};
