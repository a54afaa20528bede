#pragma once
#include "engine/Describe.h"
#include "engine/Object.h"
#include "engine/draw/Picture.h"

// Every button and toggle reports to InputManager by itself. These components only let scripts and pools handle one.

class UIButton : public Component {
public:
    // Also names the object.
    void SetText(const std::string& text);
    void SetEnable(bool enable);
    void SetPressedSprite(PicturePtr picture);
    // As the player's would; nothing while it is disabled.
    void OnClick();
    void OnPressDown();
};
DESCRIBE(UIButton, SetText, SetEnable, SetPressedSprite, OnClick, OnPressDown)

// A radio choice: the player cannot switch it off.
class UIToggle : public Component {
public:
    bool IsOn() const;
    void Toggle(bool state);
    // Tells those who listen, without switching it.
    void OnToggle(bool state);
    // Its labels "LabelNormal" and "LabelCheck"; also names the object.
    void SetText(const std::string& text);
    // None: in no group.
    void SetGroup(Ref<Object> owner);
    void SetEnable(bool enable);

protected:
    void Created() override { SetRadio(true); }
    void SetRadio(bool isRadio);
};
DESCRIBE(UIToggle, Toggle, OnToggle, SetText, SetGroup, SetEnable)
COMPUTED(UIToggle, IsOn)

class UINormalToggle : public UIToggle {
    void Created() override { SetRadio(false); }
};
DESCRIBE(UINormalToggle, Toggle, OnToggle, SetText, SetGroup, SetEnable)
COMPUTED(UINormalToggle, IsOn)
