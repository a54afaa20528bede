/*
 * Shows a turning seal during a save and keeps it in view for about a second at least, since Hide
 * only starts Leave, which waits before it closes the view.
 */
#include "ui/toolkit/SavingSeal.h"

#include "engine/Clock.h"
#include "engine/view/Text.h"

#include <cmath>

COMPONENT(SavingSeal)

void SavingSeal::Show(const std::string& text) {
    const Ref<SavingSeal> seal = View::Show();
    if (!seal) return;
    seal->m_text->SetText(text);
    seal->m_shownAt = Time::Now(Clock::Real);
    // Showing it again cancels a departure that is still waiting, which would otherwise close the
    // seal too early.
    seal->m_leaving.Stop();
}

void SavingSeal::Hide() {
    const Ref<SavingSeal> seal = Instance();
    if (seal && !seal->m_leaving.IsRunning()) seal->m_leaving = StartJob(seal, seal->Leave());
}

// About its upright axis, like a coin that has the same word on both sides.
void SavingSeal::Step() {
    constexpr float RadiansPerSecond = 4;
    m_seal->Scale.x = std::abs(std::cos((Time::Now(Clock::Real) - m_shownAt) * RadiansPerSecond));
}

Job SavingSeal::Leave() {
    constexpr float SeenSeconds = 1, FadeSeconds = 0.14f;
    // Hidden 0.3 seconds after it was shown, it waits another 0.7; after a full second it closes
    // at once.
    const float left = SeenSeconds - (Time::Now(Clock::Real) - m_shownAt);
    if (left > 0) co_await Seconds(left, Clock::Real);
    CloseAfter(FadeSeconds);
}
