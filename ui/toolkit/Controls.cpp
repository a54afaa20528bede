/*
 * Passes calls on to the Button or Toggle of the same object, which holds the real state. OnClick,
 * OnPressDown and OnToggle go straight to InputManager and leave the control as it is. Without a
 * control, the button calls that need one do nothing or log an error; the toggle calls that need
 * one throw, except IsOn, which answers false.
 */
#include "ui/toolkit/Controls.h"

#include "config/Labels.h"
#include "config/Pictures.h"
#include "engine/view/Button.h"
#include "engine/view/Elements.h"
#include "engine/view/Toggle.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/Lists.h"

COMPONENT(UIButton)
COMPONENT(UIToggle)
COMPONENT(UINormalToggle)

namespace {

// Using it throws when the object has none.
Ref<Toggle> ToggleOf(const Component& component) {
    return component.Owner().Get<Toggle>();
}

} // namespace

void Utility::SetButtonEnable(Ref<Object> button, bool enable) {
    // Asks for a Control rather than a Button, because ButtonsPool calls this for toggles as well.
    Control* control = button ? button->Get<Control>() : nullptr;
    if (!control) return Log::Error("Function:SetButtonEnable, can't find UIButton!");
    control->Interactable = enable;
}

void Utility::SetButtonPressedSprite(Ref<Object> button, const std::string& path) {
    // The test comes first, so that an object without a Button isn't given a UIButton.
    if (button->Get<Button>()) button->GetOrAdd<UIButton>().SetPressedSprite(GetSprite(path));
}

void UIButton::SetText(const std::string& text) {
    Owner().Name = text;
    Utility::SetText(Owner(), text);
}

void UIButton::SetEnable(bool enable) {
    Utility::SetButtonEnable(Owner(), enable);
}

void UIButton::SetPressedSprite(PicturePtr picture) {
    if (auto* button = Owner().Get<Button>()) button->SetStatePicture(ControlState::Pressed, std::move(picture));
}

void UIButton::OnClick() {
    if (const auto* button = Owner().Get<Button>(); !button || !button->Interactable) return;
    InputManager::Instance().OnClick(Owner());
    InputManager::PlayClickSound();
}

void UIButton::OnPressDown() {
    if (const auto* button = Owner().Get<Button>(); button && button->Interactable)
        InputManager::Instance().OnPress(Owner(), true);
}

void UIToggle::OnToggle(bool state) {
    InputManager::Instance().OnToggle(Owner(), state);
    InputManager::PlayClickSound();
}

bool UIToggle::IsOn() const {
    return ToggleOf(*this) && ToggleOf(*this)->IsOn();
}

void UIToggle::Toggle(bool state) {
    ToggleOf(*this)->SetOn(state);
}

void UIToggle::SetText(const std::string& text) {
    Owner().Name = text;
    for (const char* label : {"LabelNormal", "LabelCheck"}) Utility::SetText(Owner().Child(label), text);
}

void UIToggle::SetGroup(Ref<Object> owner) {
    ToggleOf(*this)->SetGroup(owner);
}

void UIToggle::SetEnable(bool enable) {
    ToggleOf(*this)->Interactable = enable;
}

void UIToggle::SetRadio(bool isRadio) {
    // Called from Created with true for a UIToggle and false for a UINormalToggle, so the object
    // must have its Toggle by then.
    ToggleOf(*this)->IsRadio = isRadio;
}
