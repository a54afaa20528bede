#include "ui/toolkit/FadePanel.h"

#include "engine/view/Image.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/UIManager.h"

namespace {

constexpr const char* CurtainPath = "Prefabs/UI/FadePanel";

Image* FirstImage(const Object& object) {
    if (auto* own = object.Get<Image>()) return own;
    for (const Object* child : object.Children())
        if (Image* found = FirstImage(*child)) return found;
    return nullptr;
}

} // namespace

void FadePanel::FadeOut(float seconds, Callback then) {
    Fade(seconds, std::move(then), 0, Ease::OutQuart);
}

void FadePanel::FadeIn(float seconds, Callback then) {
    Fade(seconds, std::move(then), 1, Ease::InQuart);
}

// The tween is not the curtain's, so the call comes even when every view is destroyed meanwhile.
void FadePanel::Fade(float seconds, Callback then, float fromAlpha, Ease ease) {
    if (m_isFading) return;
    m_isFading = true;
    const auto apply = [this, fromAlpha](float share) { ShowCurtain(Lerp(fromAlpha, 1 - fromAlpha, share)); };
    const auto done = [this, then = std::move(then)] {
        m_isFading = false;
        UIManager::Instance().DestroyView(CurtainPath);
        then();
    };
    if (const Ref<Object> curtain = UIManager::Instance().ShowView(CurtainPath))
        InputManager::Instance().PushOnEscapeEvent([] {}, curtain);
    StartTween(this, {.seconds = seconds, .ease = ease, .apply = apply, .done = done});
}

void FadePanel::ShowCurtain(float alpha) {
    const Ref<Object> curtain = UIManager::Instance().GetView(CurtainPath);
    if (Image* image = curtain ? FirstImage(*curtain) : nullptr) image->Tint = Palette::Black.WithAlpha(alpha);
}
