/*
 * Plays numbered pictures in a row, or a short glimpse of the last one, until the end or the first
 * press. Play owns the view: it runs one of the two animations as a job on the panel, looks at the
 * input once a frame, and destroys the view in either case.
 */
#include "ui/front/LogoScenePanel.h"

#include "engine/Tween.h"
#include "engine/input/Input.h"
#include "engine/view/Box.h"

COMPONENT(LogoScenePanel)

namespace {

constexpr float RestSeconds = 1, PictureSeconds = 0.05f, FadeSeconds = 0.5f, NoticeSeconds = 2;
constexpr float GlimpseFadeSeconds = 0.25f, GlimpseSeconds = 0.4f;

PicturePtr LogoPicture(int number) {
    return Picture::Find("UI/Logo/" + std::to_string(number));
}

// Counts up to the first missing number, so a gap ends the search: with 1, 2 and 4 present, it
// returns 2.
PicturePtr LastLogoPicture() {
    PicturePtr last;
    for (int number = 1; PicturePtr picture = LogoPicture(number); ++number) last = picture;
    return last;
}

Job Fade(Ref<Image> image, float from, float to, float seconds = FadeSeconds) {
    Ref<Box> box = image->Owner().Get<Box>();
    // The tween runs by itself; the wait of equal length below is what holds the caller until the
    // fade is over.
    StartTween(box, {.seconds = seconds, .apply = [=](float share) { box->Alpha = Lerp(from, to, share); }});
    co_await Seconds(seconds, Clock::Real);
}

} // namespace

Job LogoScenePanel::Play(bool whole) {
    Ref<LogoScenePanel> panel = LogoPicture(1) ? Show() : nullptr;
    if (!panel) co_return;
    const RunningJob animation = StartJob(panel, whole ? panel->Animate() : panel->Glimpse());
    while (animation.IsRunning() && !Input::AnyWentDown()) co_await NextFrame();
    DestroyView();
}

Job LogoScenePanel::Animate() {
    co_await Seconds(RestSeconds, Clock::Real);
    PicturePtr next = LogoPicture(1);
    for (int number = 2; next; ++number) {
        m_logo->SetPicture(next);
        // Asked for while the present picture still shows, as each stays only 0.05 seconds.
        if ((next = LogoPicture(number))) next->Prefetch();
        Picture::DropUnused(); // or all would stay, with 3 MB each
        co_await Seconds(PictureSeconds, Clock::Real);
    }
    co_await Seconds(RestSeconds, Clock::Real);
    co_await Fade(m_logo, 1, 0);

    m_zhonggao->SetPicture(Picture::Find("UI/Logo/Notice"));
    if (!m_zhonggao->GetPicture()) co_return;
    co_await Fade(m_zhonggao, 0, 1);
    co_await Seconds(NoticeSeconds, Clock::Real);
    co_await Fade(m_zhonggao, 1, 0);
    co_await Seconds(FadeSeconds, Clock::Real);
}

Job LogoScenePanel::Glimpse() {
    m_logo->SetPicture(LastLogoPicture());
    co_await Fade(m_logo, 0, 1, GlimpseFadeSeconds);
    co_await Seconds(GlimpseSeconds, Clock::Real);
    co_await Fade(m_logo, 1, 0, GlimpseFadeSeconds);
}
