/*
 * Changes a general's HP or MP bit by bit over a second of game time. The whole amount is limited
 * once, at the call, and a tween then hands it out in whole parts added to whatever the gauge
 * holds at that moment.
 */
#include "world/Gauges.h"

#include "core/TimerManager.h"
#include "engine/Tween.h"
#include "world/GeneralInfo.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float GaugeSeconds = 1;

// Hands out the amount in parts.
void CountBy(int amount, std::function<void(int part)> add) {
    if (amount == 0) return;
    const auto apply = [amount, add = std::move(add), given = 0](float share) mutable {
        const int due = amount * double(share);
        // Gives only what is newly due, so rounding loses nothing: of 10, a share of 0.25 gives 2,
        // 0.55 gives 3 more and 1 the last 5.
        add(due - std::exchange(given, due));
    };
    StartTween(TimerManager::Instance(),
               {.seconds = GaugeSeconds, .ease = Ease::OutQuad, .clock = Clock::Game, .apply = apply});
}

} // namespace

// Who falls meanwhile stays fallen.
void Utility::AddGeneralHP(GeneralPtr general, int amount) {
    const int before = general->CurHP();
    // At 30 of 100 HP a gain of 90 is cut to 70. Someone above his maximum gains nothing, but is
    // not brought down either.
    CountBy(std::clamp(amount, -before, std::max(general->BaseHP - before, 0)), [general, before](int part) {
        if (general->CurHP() > 0 || before == 0) general->SetCurHP(general->CurHP() + part);
    });
}

void Utility::ReduceGeneralMP(GeneralPtr general, int amount) {
    // A negative amount gives MP, and is dropped whole if it would pass the maximum: at 95 of 100,
    // -10 does nothing.
    if (amount < general->CurMP() - general->BaseMP) return;
    CountBy(std::min(amount, general->CurMP()), [general](int part) { general->SetCurMP(general->CurMP() - part); });
}
