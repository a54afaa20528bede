#pragma once
#include "engine/view/Control.h"

// Without a picture or colour, an invisible area.
class Button : public Control {
public:
    Callback OnClick;
    Handler<bool> OnPress; // true when it goes down, false when it is let go

    // None: the plain picture serves.
    void SetStatePicture(ControlState state, PicturePtr picture);
};
