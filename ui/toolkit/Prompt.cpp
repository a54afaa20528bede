/*
 * Swaps the wording in its text at every late step, so it follows a change of device and a text
 * set anew.
 */
#include "ui/toolkit/Prompt.h"

#include "engine/Strings.h"
#include "engine/view/Text.h"
#include "ui/toolkit/KeyController.h"

COMPONENT(Prompt)

void Prompt::LateStep() {
    const bool isOnGamepad = KeyController::Instance().UsesGamepad();
    const std::string &shown = isOnGamepad ? m_words : m_gamepad, &wanted = isOnGamepad ? m_gamepad : m_words;
    Text& text = Owner().GetOrAdd<Text>();
    // An empty wording would be found in any text.
    if (!shown.empty() && text.GetText().find(shown) != std::string::npos)
        text.SetText(ReplaceAll(text.GetText(), shown, wanted));
}
