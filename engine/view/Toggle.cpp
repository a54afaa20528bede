/*
 * Switches an element on and off and keeps at most the newly chosen one of a group on. Clicks and
 * both setters end in Switch, which sets the flag, switches the rest of the group off through the
 * list of living toggles, and then reports. Created and Destroyed keep that list, so both must run
 * for each toggle.
 */
#include "engine/view/Toggle.h"

#include "engine/view/TemplateNode.h"
#include "engine/view/Views.h"

namespace {

constexpr float SwitchSeconds = 0.14f;

std::vector<Ref<Toggle>> g_toggles;

} // namespace

void Toggle::Created() {
    Control::Created();
    g_toggles.emplace_back(this);
}

void Toggle::Destroyed() {
    std::erase(g_toggles, Ref(this));
}

void Toggle::SetOn(bool on) {
    Switch(on, Cause::Code);
}

void Toggle::SetOnSilently(bool on) {
    Switch(on, Cause::Silent);
}

void Toggle::PointerClicked() {
    // Needed because a disabled control still hears the pointer.
    if (!Interactable) return;
    if (IsRadio && m_isOn)
        OnKept();
    else
        Switch(!m_isOn, Cause::Player);
}

void Toggle::Switch(bool on, Cause cause) {
    if (m_isOn == on) return;
    if (cause == Cause::Player) BeginFade(SwitchSeconds);
    // Set before any handler runs, so a nested call with the same value returns at once.
    m_isOn = on;
    // Switching off, or having no group owner, leaves other toggles alone.
    if (const Object* owner = on ? GroupOwner() : nullptr) {
        for (Ref<Toggle> other : std::vector(g_toggles)) // their handlers may make and destroy toggles
            if (other && other.Get() != this && other->m_isOn && other->m_groupName == m_groupName &&
                other->GroupOwner() == owner && m_isOn)
                other->Switch(false, cause);
    }
    // A handler may have switched it back, and reported that.
    const auto stillHolds = [&] { return cause != Cause::Silent && IsAlive() && m_isOn == on; };
    if (stillHolds()) OnChanged(on);
    if (stillHolds()) Views::Listening().toggled(Owner(), on, cause == Cause::Player);
}

// Joining switches nothing: two that are on stay on until another of the group is switched on.
void Toggle::SetGroup(Ref<Object> owner, std::string name) {
    m_groupOwner = owner;
    m_groupName = std::move(name);
    m_groupIsInTemplate = false;
}

void Toggle::SetGroupInTemplate(std::string name) {
    m_groupName = std::move(name);
    m_groupIsInTemplate = true;
}

// Found when needed, because a copy may get its parent after it is made.
const Object* Toggle::GroupOwner() const {
    if (!m_groupIsInTemplate) return m_groupOwner.Get();
    for (const Object* above = Owner().Parent(); above; above = above->Parent())
        if (const TemplateNode* node = TemplateNode::Of(*above); node && (node->Has("component") || node->IsRoot()))
            return above;
    // Without a component or root above, siblings form the group.
    return Owner().Parent();
}

void Toggle::SetPicture(PicturePtr picture) {
    m_onPicture = picture;
    m_hoverPicture = nullptr;
    Image::SetPicture(std::move(picture));
}

void Toggle::SetPictureNamed(std::string_view name) {
    m_onPicture = FindWithEnding(name, {"-on", "-selected", "-highlighted"});
    m_hoverPicture = Picture::Find(std::string(name) + "-highlighted");
    // If "tab-highlighted" is the only picture found for "tab", it serves as the on picture and
    // hovering changes nothing.
    if (m_hoverPicture == m_onPicture) m_hoverPicture = nullptr; // it would seem to be on
    Image::SetPicture(FindWithEnding(name, {"-off", "-normal"}));
}

// A radio that is on is locked anyway, and must look chosen.
bool Toggle::LooksDisabled() const {
    return !Interactable && !(IsRadio && m_isOn);
}

Image::Look Toggle::CurrentLook() const {
    const bool lightsUp = m_hoverPicture && (State() == ControlState::Highlighted || State() == ControlState::Pressed);
    return {m_isOn ? m_onPicture : lightsUp ? m_hoverPicture : GetPicture(), Plate, LooksDisabled()};
}

void Toggle::HandDown(HandedDown& inside) const {
    inside.toggleIsOn = m_isOn;
    if (LooksDisabled())
        inside.state = ControlState::Disabled;
    else
        inside.state = IsRadio && m_isOn ? ControlState::Normal : State();
}
