/*
 * Attaches a gamepad to SDL and sets its buttons and left stick, which stay as they are set until
 * the next call and reach the game when SDL next updates its joysticks.
 */
#include "tests/play/VirtualPad.h"

#include <SDL_gamecontroller.h>
#include <SDL_hints.h>

#include <stdexcept>

VirtualPad::VirtualPad() {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); // no window has the focus here
    m_device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                         SDL_CONTROLLER_BUTTON_MAX, 0);
    m_joystick = m_device < 0 ? nullptr : SDL_JoystickOpen(m_device);
    if (!m_joystick) throw std::runtime_error(std::string("no virtual gamepad: ") + SDL_GetError());
}

VirtualPad::~VirtualPad() {
    // The handle goes first, then the device that it was opened on.
    SDL_JoystickClose(m_joystick);
    SDL_JoystickDetachVirtual(m_device);
}

bool VirtualPad::Press(const std::string& button, bool down) {
    const SDL_GameControllerButton found = SDL_GameControllerGetButtonFromString(button.c_str());
    return found != SDL_CONTROLLER_BUTTON_INVALID && SDL_JoystickSetVirtualButton(m_joystick, found, down) == 0;
}

void VirtualPad::PushStick(float right, float up) {
    SDL_JoystickSetVirtualAxis(m_joystick, SDL_CONTROLLER_AXIS_LEFTX, Sint16(right * 32767));
    // SDL's axis grows downwards, hence the minus. 32767 fits a Sint16 with either sign.
    SDL_JoystickSetVirtualAxis(m_joystick, SDL_CONTROLLER_AXIS_LEFTY, Sint16(-up * 32767));
}
