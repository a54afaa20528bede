#pragma once
#include <string>

struct _SDL_Joystick;

// A gamepad that exists only for SDL; the game cannot tell it from one that is plugged in.
class VirtualPad {
public:
    VirtualPad();
    VirtualPad(const VirtualPad&) = delete;
    ~VirtualPad();

    // By SDL's names: "a", "leftshoulder", "dpup". False for one that there isn't.
    bool Press(const std::string& button, bool down);
    // The left one, -1 to 1.
    void PushStick(float right, float up);

private:
    int m_device;
    _SDL_Joystick* m_joystick;
};
