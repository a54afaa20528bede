/*
 * Once the text has started, a job types it out, lets it stand and fades it, then sets IsOver,
 * which others can read.
 */
#include "campaign/year/EndWordShow.h"

#include "engine/Tween.h"
#include "engine/view/Elements.h"
#include "engine/view/Text.h"

COMPONENT(EndWordShow)

namespace {

constexpr float TypingSeconds = 13, StandingSeconds = 2, FadingSeconds = 2;

} // namespace

void EndWordShow::Started() {
    Time::SetScale(1);
    if (Owner().Get<Text>()) StartJob(this, Show());
}

Job EndWordShow::Show() {
    const Ref<Text> text = Owner().Get<Text>();
    // Counted once, at the start: a longer text set later would be typed only up to the old
    // length.
    const int length = text->CharacterCount();
    StartTween(text, {.seconds = TypingSeconds, .apply = [=](float share) { text->ShowCharacters(share * length); }});
    // The tween is not awaited, so this wait covers typing and standing, 13 + 2 = 15 s.
    co_await Seconds(TypingSeconds + StandingSeconds, Clock::Real);
    StartTween(text, {.seconds = FadingSeconds, .apply = [=](float share) { text->Tint.a = 1 - share; }});
    co_await Seconds(FadingSeconds, Clock::Real);
    IsOver = true;
}
