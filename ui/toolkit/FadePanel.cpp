/*
 * Runs each fade as a tween that drives the alpha of a curtain view, with one flag to admit a
 * single fade at a time. Fade sets the flag, shows the curtain and starts the tween; when that
 * ends, the curtain goes first and the callback runs after it. A fade to black is then followed by
 * a short veil that clears and destroys itself.
 */
#include "ui/toolkit/FadePanel.h"

#include "engine/view/Box.h"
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

// So that the next screen does not burst out of the dark. It takes no input and hinders no fade.
void LiftVeil() {
    constexpr float LiftSeconds = 0.22f;
    const Ref<Object> veil = UIManager::LoadFreeView(CurtainPath);
    if (!veil) return;
    veil->Name = "Veil";
    const Ref<Box> box = veil->Get<Box>();
    box->Hears = Hearing::Through;
    const auto lift = [box](float share) { box->Alpha = 1 - share; };
    StartTween(veil,
               {.seconds = LiftSeconds, .ease = Ease::OutQuad, .apply = lift, .done = [veil] { veil->Destroy(); }});
}

} // namespace

void FadePanel::FadeOut(float seconds, Callback then) {
    Fade(seconds, std::move(then), 0, Ease::OutQuart);
}

void FadePanel::FadeIn(float seconds, Callback then) {
    Fade(seconds, std::move(then), 1, Ease::InQuart);
}

Job FadePanel::FadeOutInTurn(Callback then) {
    while (Instance().m_isFading) co_await NextFrame();
    Instance().FadeOut(OutSeconds, then);
}

// The tween is not the curtain's, so the call comes even when every view is destroyed meanwhile.
void FadePanel::Fade(float seconds, Callback then, float fromAlpha, Ease ease) {
    if (m_isFading) return;
    m_isFading = true;
    // Runs from 0 to 1 or from 1 to 0, as fromAlpha is 0 or 1.
    const auto apply = [this, fromAlpha](float share) { ShowCurtain(Lerp(fromAlpha, 1 - fromAlpha, share)); };
    const auto done = [this, fromAlpha, then = std::move(then)] {
        // Cleared before the call, so that the callback can start the next fade; if it does, no
        // veil is lifted.
        m_isFading = false;
        UIManager::Instance().DestroyView(CurtainPath);
        then();
        if (fromAlpha == 0 && !m_isFading) LiftVeil();
    };
    if (const Ref<Object> curtain = UIManager::Instance().ShowView(CurtainPath))
        InputManager::Instance().PushOnEscapeEvent([] {}, curtain);
    StartTween(this, {.seconds = seconds, .ease = ease, .apply = apply, .done = done});
}

void FadePanel::ShowCurtain(float alpha) {
    const Ref<Object> curtain = UIManager::Instance().GetView(CurtainPath);
    if (Image* image = curtain ? FirstImage(*curtain) : nullptr) image->Tint = Palette::Black.WithAlpha(alpha);
}
