#pragma once
#include "engine/view/Control.h"

class Toggle : public Control {
public:
    bool IsRadio = false;    // the player cannot switch it off
    Handler<bool> OnChanged; // by the player or by SetOn

    bool IsOn() const { return m_isOn; }
    // Switching one on switches the others of its group off; they report first.
    void SetOn(bool on);
    void SetOnSilently(bool on);

    // Toggles with the same owner and name are a group. Without an owner it is in none.
    void SetGroup(Ref<Object> owner, std::string name = {});

private:
    bool m_isOn = false;
};
