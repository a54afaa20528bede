#pragma once
#include "core/Singleton.h"
#include "engine/Describe.h"
#include "engine/Handler.h"
#include "engine/Job.h"
#include "engine/Tween.h"

// The black curtain between two screens, on the real clock. It takes all input while it is up, and is gone when `then`
// runs. A fade that is asked for during another is dropped together with its call: that is a screen's guard against a
// double tap.
class FadePanel : public Singleton<FadePanel>, public Mortal {
public:
    static constexpr float OutSeconds = 1, InSeconds = 0.5f; // of a change of screens

    void FadeOut(float seconds, Callback then = {});
    void FadeIn(float seconds, Callback then = {});
    // A change that must come: it waits for the fade that is under way.
    static Job FadeOutInTurn(Callback then);

private:
    void Fade(float seconds, Callback then, float fromAlpha, Ease ease);
    void ShowCurtain(float alpha);

    bool m_isFading = false;
};
DESCRIBE(FadePanel, Instance, FadeOut, FadeIn)
