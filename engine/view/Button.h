#pragma once
#include "engine/view/Control.h"

// Without a picture or colour, an invisible area.
class Button : public Control {
public:
    Callback OnClick;
    Callback OnRefused;    // clicked while it is disabled
    Handler<bool> OnPress; // true when it goes down, false when it is let go

    // None: the plain picture serves.
    void SetStatePicture(ControlState state, PicturePtr picture);

    void SetPicture(PicturePtr picture) override;
    void SetPictureNamed(std::string_view name) override;
    void SetPlateNamed(std::string_view name);

    void HandDown(HandedDown& inside) const override { inside.state = State(); }
    void PointerDown(const PointerEvent& event) override;
    void PointerUp(const PointerEvent& event) override;
    void PointerClicked() override;

protected:
    Look CurrentLook() const override;

private:
    using StatePictures = std::array<PicturePtr, 4>; // by ControlState
    static StatePictures FindStates(std::string_view name);

    StatePictures m_pictures, m_plates;
    bool m_reportedPress = false;
};
