#pragma once
#include "engine/Clock.h"
#include "engine/Handler.h"

enum class Ease { Linear, InQuad, OutQuad, InCubic, OutCubic, InQuart, OutQuart, OutExpo };

// share and result run from 0 to 1.
float Eased(Ease ease, float share);

// Changes something over time, and ends silently with its owner.
//   StartTween(image, {.seconds = 0.5f, .apply = [image](float share) { image->SetAlpha(share); }});
struct Tween {
    float seconds = 0;
    Ease ease = Ease::Linear;
    Clock clock = Clock::Real;
    std::function<void(float share)> apply; // with 0 inside the start call, then once a frame, at last with 1
    Callback done;                          // never inside the start call, nor while the clock stands still
    bool backAndForth = false;              // for ever; `seconds` is one way
};

void StartTween(Ref<Mortal> owner, Tween tween);

// For the frame.
void StepTweens();
void StopAllTweens();
