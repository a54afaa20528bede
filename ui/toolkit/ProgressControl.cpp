/*
 * Keeps one progress view in g_view, which the first call opens and later calls find again until
 * DestroyView.
 */
#include "ui/toolkit/ProgressControl.h"

#include "engine/view/Slider.h"
#include "engine/view/Text.h"

#include <algorithm>

COMPONENT(ProgressControl)

namespace {

Ref<Object> g_view;

} // namespace

void ProgressControl::Show() {
    if (!g_view) g_view = UIManager::LoadFreeView(PrefabPath);
}

void ProgressControl::ShowProgress(float progress, const std::string& message) {
    Show();
    const ProgressControl* control = g_view ? g_view->Get<ProgressControl>() : nullptr;
    if (!control) return;
    // NaN fails the comparison and becomes 0, so the cast below is defined; 1.7 becomes 1, and
    // 0.456 reads "45 %".
    const float share = progress > 0 ? std::min(progress, 1.0f) : 0; // a share of nothing may be no number
    control->m_slider->SetValue(share);
    control->m_progress->SetText(std::to_string(int(share * 100)) + " %");
    control->m_message->SetText(message);
}

void ProgressControl::DestroyView() {
    if (g_view) g_view->Destroy();
}

void ProgressControl::Created() {
    // Back does nothing here.
    BindBack([] {});
}
