#include "ui/toolkit/KeyEventTrigger.h"

#include "engine/view/Button.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"

COMPONENT(KeyEventTrigger)

std::string KeyEventTrigger::Fault() const {
    const auto fault = [](const std::string& name, bool isKnown) {
        return name.empty() || isKnown ? "" : "there is no key \"" + name + "\"";
    };
    return fault(m_key, bool(KeyController::Named(m_key))) + fault(m_keyboard, bool(Input::KeyNamed(m_keyboard)));
}

// The keyboard's own comes first, because it is what is shown there.
void KeyEventTrigger::Created() {
    if (const auto key = Input::KeyNamed(m_keyboard)) m_heard.push_back(*key);
    if (const auto key = KeyController::Named(m_key)) m_heard.push_back(*key);
    for (const KeyToHear key : m_heard)
        KeyController::Instance().AddKeyDownListener(Owner(), key, {this, &KeyEventTrigger::Tap});
    ShowKey();
}

void KeyEventTrigger::ShowKey() {
    std::string name;
    for (size_t i = 0; i < m_heard.size() && name.empty(); ++i) name = KeyController::Instance().NameOf(m_heard[i]);
    Text& text = Owner().GetOrAdd<Text>();
    text.Shown = !name.empty();
    text.SetText(name);
}

void KeyEventTrigger::Tap() {
    const Button* button = Owner().GetAbove<Button>();
    if (button && Views::IsTarget(button->Owner())) Views::Tap(button->Owner());
}
