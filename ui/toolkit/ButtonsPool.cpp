/*
 * Lends buttons and toggles from two pools and takes them back. The Add calls fetch an object,
 * label it and hang it under the parent; the Remove calls drop its event first, then reset it and
 * hang it under the "Pool" object of the UI root. Each object must go back through the call for
 * its kind, because the two pools are built from different templates.
 */
#include "ui/toolkit/ButtonsPool.h"

#include "engine/view/Toggle.h"
#include "ui/toolkit/Controls.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/UIManager.h"

namespace {

constexpr int LeastControls = 30, MostControls = 1000;

Ref<Object> PoolRoot() {
    const Ref<Object> uiRoot = UIManager::Instance().UIRoot();
    Object* root = uiRoot->Child("Pool");
    return root ? root : &Object::Create("Pool", uiRoot);
}

ObjectPool& Filled(ObjectPool& pool, std::string templatePath) {
    // The lambda holds its own copy of the path, which stays valid if the pool calls it after this
    // function has returned.
    if (pool.PoolObjectCount() == 0)
        pool.Initialize(LeastControls, MostControls,
                        [templatePath] { return Ref(Utility::AddChild(PoolRoot(), templatePath)); });
    return pool;
}

// The next one who takes it must not find it disabled.
void GiveBack(ObjectPool& pool, Ref<Object> go) {
    if (!go) return;
    Utility::SetButtonEnable(go, true);
    pool.GiveBackObject(go);
    if (go) Utility::SetObjectChild(PoolRoot(), go);
}

} // namespace

ObjectPool& ButtonsPool::ButtonPool() {
    return Filled(m_poolButton, "Prefabs/UI/ButtonExample/FontButtonExample");
}

ObjectPool& ButtonsPool::TogglePool() {
    return Filled(m_poolToggle, "Prefabs/UI/ButtonExample/FontToggleExample");
}

void ButtonsPool::GiveBackButton(Ref<Object> go) {
    GiveBack(m_poolButton, go);
}

void ButtonsPool::GiveBackToggle(Ref<Object> go) {
    // The next user would otherwise inherit a toggle that is on.
    if (auto* toggle = go ? go->Get<Toggle>() : nullptr) toggle->SetOnSilently(false);
    GiveBack(m_poolToggle, go);
}

Ref<Object> Utility::AddChildButton(Ref<Object> parent, const std::string& label) {
    const Ref<Object> button = ButtonsPool::Instance().ButtonPool().GetObject();
    button->GetOrAdd<UIButton>().SetText(AlignText(label));
    SetObjectChild(parent, button);
    return button;
}

Ref<Object> Utility::AddChildToggle(Ref<Object> parent, const std::string& label, bool isGrouped) {
    const Ref<Object> go = ButtonsPool::Instance().TogglePool().GetObject();
    auto& toggle = go->GetOrAdd<UIToggle>();
    toggle.SetText(AlignText(label));
    SetObjectChild(parent, go);
    // Grouped toggles under one parent share a group. Passing nullptr also takes a reused toggle
    // out of its former group.
    toggle.SetGroup(isGrouped ? parent : nullptr);
    return go;
}

void Utility::RemoveButton(Ref<Object> button) {
    // The object lives on in the pool, so a handler left here would answer for its next user.
    InputManager::Instance().RemoveClickEvent(button);
    ButtonsPool::Instance().GiveBackButton(button);
}

void Utility::RemoveToggle(Ref<Object> toggle) {
    InputManager::Instance().RemoveOnToggleEvent(toggle);
    ButtonsPool::Instance().GiveBackToggle(toggle);
}
