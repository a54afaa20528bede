/*
 * Keeps the open views by template path and loads, shows, hides and destroys them. Callers look
 * views up through GetView, so an entry whose object is already gone is treated as absent and
 * loaded afresh.
 */
#include "ui/toolkit/UIManager.h"

#include "engine/view/Template.h"
#include "engine/view/Views.h"
#include "ui/toolkit/Closing.h"

namespace {

void ReportMissing(const std::string& name) {
    Log::Error("The view is not exist! name = " + name);
}

Ref<Object> Load(const std::string& name, Ref<Object> parent) {
    const Ref<Object> view = Template::Exists(name) ? Template::Build(name, parent) : nullptr;
    if (!view) ReportMissing(name);
    return view;
}

} // namespace

Ref<Object> UIManager::UIRoot() const {
    return Views::Root();
}

Ref<Object> UIManager::ShowView(const std::string& name) {
    // A view still busy closing is finished off first; the second lookup then decides whether a
    // new copy is needed.
    if (const Ref<Object> old = GetView(name); Closing::Covers(old)) old->GetAbove<Closing>()->Finish();
    Ref<Object> view = GetView(name);
    if (!view) view = Load(name, UIRoot());
    if (!view) return {};
    m_dicUIView.Set(name, view);
    view->SetActive(true);
    return view;
}

void UIManager::HideView(const std::string& name) {
    if (const Ref<Object> view = GetView(name)) view->SetActive(false);
}

void UIManager::DestroyView(const std::string& name) {
    const Ref<Object> view = GetView(name);
    // Forgotten before it is destroyed, so code that runs during the destruction no longer finds
    // it by name.
    m_dicUIView.Remove(name);
    if (view) view->Destroy();
}

void UIManager::DestroyViewObject(Ref<Object> view) {
    for (const std::string& name : m_dicUIView.Keys())
        if (GetView(name) == view) return DestroyView(name);
    ReportMissing(view->Name);
}

void UIManager::DestroyAllView() {
    for (const std::string& name : m_dicUIView.Keys()) DestroyView(name);
}

Ref<Object> UIManager::GetView(const std::string& name) const {
    // Gives a plain null for a destroyed object.
    const Ref<Object> view = m_dicUIView.ValueOr(name);
    return view ? view : nullptr;
}

Ref<Object> UIManager::LoadFreeView(const std::string& name) {
    return Load(name, nullptr);
}
