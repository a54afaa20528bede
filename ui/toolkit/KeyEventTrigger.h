#pragma once
#include "engine/view/Elements.h"
#include "ui/toolkit/KeyController.h"

// On a text inside a button: a key that taps the button, and shows there while it would. parts/KeyCap makes one.
class KeyEventTrigger : public Component {
public:
    std::string m_key;      // of GamepadKeys, "X", or a button of the gamepad alone, "dpleft"; may be empty
    std::string m_keyboard; // "Q", for the keyboard; without it the one that stands for m_key there

    std::string Fault() const;
    // One more, for a button that code adds.
    void Hear(KeyToHear key);

private:
    void Created() override;
    void Step() override { ShowKey(); } // the player may take up another device
    void ShowKey();
    void Tap();

    std::vector<KeyToHear> m_heard;
};
DESCRIBE(KeyEventTrigger, m_key, m_keyboard)
