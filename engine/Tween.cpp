/*
 * Runs tweens from a list that StepTweens walks. A tween is over once its owner is none, whether
 * the owner died or the Ref was cleared; the entry itself is erased only after the walk, so
 * callbacks may stop tweens during it.
 */
#include "engine/Tween.h"

#include <cmath>
#include <list>
#include <utility>

namespace {

struct Running {
    Ref<Mortal> owner; // none once it is over
    Tween tween;
    double startTime;
    long startStep;
};

// A list, because `apply` and `done` may start tweens.
std::list<Running> g_tweens;

bool Apply(const Tween& tween, float share) {
    return !tween.apply || Guarded("tween", [&] { tween.apply(Eased(tween.ease, share)); });
}

void Advance(Running& running) {
    const Tween& tween = running.tween;
    const double passed = tween.seconds > 0 ? (Time::Now(tween.clock) - running.startTime) / tween.seconds : 1;
    // The tolerance lets a tween end on the frame that falls short of its time by mere rounding.
    const bool ends = !tween.backAndForth && passed >= 1 - 1e-5;
    // A triangle wave with a period of 2: passed 0.25 gives 0.25, 1.5 gives 0.5 on the way back,
    // and 2 gives 0 again.
    const double share = ends ? 1 : 1 - std::abs(std::fmod(passed, 2) - 1);
    if (Apply(tween, share) && !ends) return;
    // Reached at the end or when Apply answers false. The owner is tested again because `apply`
    // may have destroyed it; `done` is then skipped.
    if (std::exchange(running.owner, nullptr)) tween.done();
}

} // namespace

float Eased(Ease ease, float share) {
    switch (ease) {
    case Ease::Linear: return share;
    case Ease::InQuad: return std::pow(share, 2);
    case Ease::OutQuad: return 1 - std::pow(1 - share, 2);
    case Ease::InCubic: return std::pow(share, 3);
    case Ease::OutCubic: return 1 - std::pow(1 - share, 3);
    case Ease::InQuart: return std::pow(share, 4);
    case Ease::OutQuart: return 1 - std::pow(1 - share, 4);
    // At 1 the formula would stop at about 0.999, so the end is set exactly.
    case Ease::OutExpo: return share >= 1 ? 1 : 1 - std::pow(2, -10 * share);
    }
    return share;
}

void StartTween(Ref<Mortal> owner, Tween tween) {
    if (!owner) return;
    const double now = Time::Now(tween.clock);
    g_tweens.push_back({owner, std::move(tween), now, Time::StepCount()});
    Apply(g_tweens.back().tween, 0);
}

void StepTweens() {
    // Tweens started by a callback join the end of this same list; the startStep test keeps them
    // waiting until the next step.
    for (Running& running : g_tweens)
        if (running.owner && running.startStep < Time::StepCount() && Time::Delta(running.tween.clock) > 0)
            Advance(running);
    g_tweens.remove_if([](const Running& running) { return !running.owner; });
}

void StopAllTweens() {
    for (Running& running : g_tweens) running.owner = nullptr;
}
