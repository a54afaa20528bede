/*
 * Fades a view out and destroys it, or removes only its component and fades the picture that is
 * left. Begin also marks the view with a Closing component, which Finish destroys together with
 * the view.
 */
#include "ui/toolkit/Closing.h"

#include "engine/Tween.h"
#include "engine/view/Box.h"

void Closing::Begin(Ref<Object> view, float seconds, Callback then) {
    if (Covers(view)) return;
    auto& closing = view->AddComponent<Closing>();
    closing.m_then = std::move(then);
    const Ref<Box> box = view->GetOrAdd<Box>();
    box->Hears = Hearing::Deaf;
    StartTween(closing, {.seconds = seconds,
                         .ease = Ease::InCubic,
                         .apply = [box](float share) { box->Alpha = 1 - share; },
                         .done = {&closing, &Closing::Finish}});
}

void Closing::LeavePicture(Component& view) {
    constexpr float FadeSeconds = 0.12f;
    const Ref<Object> picture = view.Owner();
    view.Remove();
    picture->Name.clear();
    const Ref<Box> box = picture->GetOrAdd<Box>();
    box->Source = nullptr;
    box->Hears = Hearing::Through;
    StartTween(box, {.seconds = FadeSeconds,
                     .apply = [box](float share) { box->Alpha = 1 - share; },
                     .done = {picture, [picture] { picture->Destroy(); }}});
}

void Closing::Finish() {
    // Destroying the owner ends this component too, so the call is copied first and no member is
    // used afterwards.
    const Callback then = m_then;
    Owner().Destroy();
    then();
}
