#include "ui/toolkit/KeyController.h"

#include "engine/view/Elements.h"

#include <algorithm>

MAYBE(KeyGroup, m_defaultFocus)
COMPONENT(KeyGroup)

void KeyController::AddKeyListener(Ref<Object> go, KeyState state, GamepadKeys key, Callback listener) {
    if (!go || !listener || state == KeyState::None) return;
    std::erase_if(m_keyListeners, [](const auto& entry) { return !Mortal::Find(std::get<0>(entry.first)); });
    if (!m_keyListeners.insert_or_assign({go.Id(), state, key}, std::move(listener)).second)
        Log::Warning("KeyController AddListener 重复, go: " + go->Name + ", key: " + std::to_string(int(key)));
}

void KeyController::RemoveKeyListener(Ref<Object> go, KeyState state, GamepadKeys key) {
    m_keyListeners.erase({go.Id(), state, key});
}

Callback KeyController::KeyListener(Ref<Object> go, KeyState state, GamepadKeys key) const {
    const auto found = m_keyListeners.find({go.Id(), state, key});
    return go && found != m_keyListeners.end() ? found->second : nullptr;
}

void KeyController::AddJoystickListener(Ref<Object> go, StickListener listener) {
    if (!go || !listener) return;
    std::erase_if(m_stickListeners, [](const auto& entry) { return !Mortal::Find(entry.first); });
    if (!m_stickListeners.insert_or_assign(go.Id(), std::move(listener)).second)
        Log::Warning("KeyController AddDirectionListener, go: " + go->Name);
}

void KeyController::SetActiveGroup(Ref<KeyGroup> group) {
    if (m_currentActiveGroup) m_listGroupBackup.push_back(m_currentActiveGroup);
    m_currentActiveGroup = group;
}

void KeyController::RemoveGroup(Ref<KeyGroup> group) {
    auto& earlier = m_listGroupBackup;
    if (const auto listed = std::ranges::find(earlier, group); listed != earlier.end()) earlier.erase(listed);
    m_members.erase(group.Id());
    if (group != m_currentActiveGroup) return;

    const auto taken = std::find_if(earlier.rbegin(), earlier.rend(),
                                    [](Ref<KeyGroup> other) { return other && other->Owner().ActiveInTree(); });
    m_currentActiveGroup = taken != earlier.rend() ? *taken : nullptr;
    if (!m_currentActiveGroup) return;
    earlier.erase(taken.base(), earlier.end());
    std::erase(earlier, m_currentActiveGroup);
}

void KeyController::ClearGroups() {
    m_currentActiveGroup = nullptr;
    m_listGroupBackup.clear();
    m_members.clear();
}

void KeyController::AddObjectToGroup(Ref<KeyGroup> group, Ref<Object> go) {
    auto& members = m_members[group.Id()];
    if (go && std::ranges::find(members, go) == members.end()) members.push_back(go);
}

void KeyController::RemoveObjectFromGroup(Ref<KeyGroup> group, Ref<Object> go) {
    std::erase(m_members[group.Id()], go);
}

std::vector<Ref<Object>> KeyController::GetActiveObject() const {
    const auto found = m_members.find(m_currentActiveGroup.Id());
    return m_currentActiveGroup && found != m_members.end() ? found->second : std::vector<Ref<Object>>();
}
