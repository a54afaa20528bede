/*
 * Lets a key or a gamepad button tap the button that this text stands in, and names that key in
 * the text. Created turns the two names into keys and gives them to Hear, which listens for them
 * and notes them in m_heard. ShowKey takes the label from m_heard, and Tap runs when one of the
 * keys goes down.
 */
#include "ui/toolkit/KeyEventTrigger.h"

#include "engine/view/Button.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"

COMPONENT(KeyEventTrigger)

namespace {

std::optional<KeyToHear> Named(const std::string& name) {
    if (const auto key = KeyController::Named(name)) return *key;
    if (const auto key = Input::KeyNamed(name); key && IsOnGamepad(*key)) return *key;
    return std::nullopt;
}

// On the keyboard another one taps the button, and what else it stands for there may belong to its neighbour.
KeyToHear OnGamepad(KeyToHear key) {
    // The first button listed for a meaning wins. What is no meaning, or has no button, comes back
    // as it is.
    for (const auto& [button, meaning] : KeyController::KeyCode2Gamepad)
        if (key == KeyToHear(meaning)) return button;
    return key;
}

} // namespace

std::string KeyEventTrigger::Fault() const {
    const auto fault = [](const std::string& name, bool isKnown) {
        return name.empty() || isKnown ? "" : "there is no key \"" + name + "\"";
    };
    return fault(m_key, bool(Named(m_key))) + fault(m_keyboard, bool(Input::KeyNamed(m_keyboard)));
}

void KeyEventTrigger::Created() {
    const auto own = Input::KeyNamed(m_keyboard);
    const auto key = Named(m_key);
    // With m_keyboard "Q" and m_key "X", Q is heard along with the gamepad's button for X. Q
    // stands first in m_heard, so its name is tried first.
    if (own) Hear(*own);
    if (key) Hear(own ? OnGamepad(*key) : *key);
    ShowKey();
}

void KeyEventTrigger::Hear(KeyToHear key) {
    m_heard.push_back(key);
    KeyController::Instance().AddKeyDownListener(Owner(), key, {this, &KeyEventTrigger::Tap});
}

void KeyEventTrigger::ShowKey() {
    std::string name;
    for (size_t i = 0; i < m_heard.size() && name.empty(); ++i) name = KeyController::Instance().NameOf(m_heard[i]);
    const Button* button = Owner().GetAbove<Button>();
    Text& text = Owner().GetOrAdd<Text>();
    text.Shown = !name.empty() && button && button->Interactable;
    text.SetText(name);
}

void KeyEventTrigger::Tap() {
    const Button* button = Owner().GetAbove<Button>();
    if (!button) return;
    const Views::Reach reach = Views::Look(button->Owner()).reach;
    // A disabled button still gets the tap if its own Interactable is off, but not if something
    // else disables it.
    const bool isRefused = reach == Views::Reach::Disabled && !button->Interactable;
    if (reach == Views::Reach::Tappable || isRefused) Views::Tap(button->Owner());
}
