#include "ui/front/SplashScreenPanel.h"

#include "core/SoundController.h"
#include "engine/Tween.h"
#include "engine/input/Input.h"
#include "engine/view/Box.h"

#include <algorithm>

COMPONENT(SplashScreenPanel)

namespace {

constexpr float FadeSeconds = 1;
constexpr float PoemStartY = -170;                        // the lower edge of its window
constexpr float PoemLeadSeconds = 1, PoemRestSeconds = 3; // the text is ahead of its tune, and stays after it

} // namespace

void SplashScreenPanel::Created() {
    if (m_bg->GetPicture()) m_bg->GetPicture()->Prefetch();
}

// The picture would be black in the first frame, so that frame does not wait for it to be decoded. After a quick start
// it stays dark, and the first screen comes out of the black.
void SplashScreenPanel::Started() {
    const auto brighten = [this](float share) {
        if (m_isHiding) return;
        m_bg->Owner().SetActive(share > 0);
        m_bg->Tint = {share, share, share};
    };
    StartTween(this, {.seconds = FadeSeconds, .apply = brighten});
}

void SplashScreenPanel::ShowMessage(const std::string& message) {
    Ref<SplashScreenPanel> splash = Show();
    if (!splash) return;
    splash->m_messageRoot->SetActive(!message.empty());
    splash->m_message->SetText(message);
}

void SplashScreenPanel::ShowProgress(float share) {
    Ref<SplashScreenPanel> splash = Show();
    if (!splash) return;
    share = std::min(share, 1.0f);
    splash->m_slider->Owner().SetActive(share < 1);
    splash->m_slider->SetValue(share);
    splash->m_percent->SetText(std::to_string(int(share * 100)) + " %");
}

Job SplashScreenPanel::ShowPoem(std::string poem) {
    Ref<SplashScreenPanel> splash = Instance();
    Ref<Object> sound = splash ? SoundController::Instance().PlaySound("poem") : nullptr;
    if (!sound) co_return;
    splash->m_rootPoem->SetActive(true);
    splash->m_textPoem->SetText(poem);
    Object& text = splash->m_textPoem->Owner();
    const float height = splash->m_textPoem->PreferredHeight();
    constexpr float MostLoadingSeconds = 0.5f;

    // Without a tune the text stands where the template put it, until the player goes on. It is out of sight until that
    // is known.
    const Vec3 rest = text.Position();
    text.SetPosition({0, PoemStartY});
    for (float seconds = 0, loading = 0; splash && !Input::AnyWentDown();) {
        if (const float length = sound ? Ref(sound->Get<EffectController>())->ClipSeconds() : 0; length > 0) {
            const Vec3 place{0, PoemStartY + height * std::min((seconds + PoemLeadSeconds) / length, 1.0f)};
            seconds == 0 ? text.SetPosition(place) : text.MoveTo(place);
            if ((seconds += Time::Delta(Clock::Real)) >= length + PoemRestSeconds) break;
        } else if ((loading += Time::Delta(Clock::Real)) > MostLoadingSeconds) {
            text.SetPosition(rest);
        }
        co_await NextFrame();
    }
    SoundController::Instance().StopSound("poem");
    if (splash) splash->m_rootPoem->SetActive(false);
}

void SplashScreenPanel::Hide() {
    Ref<SplashScreenPanel> splash = Instance();
    if (!splash) return;
    splash->m_isHiding = true;
    ShowMessage("");
    ShowProgress(1);
    Ref<Box> box = splash->Owner().Get<Box>();
    box->Hears = Hearing::Through;
    const auto fade = [box](float share) { box->Alpha = 1 - share; };
    StartTween(splash, {.seconds = FadeSeconds, .ease = Ease::OutQuad, .apply = fade, .done = [] { DestroyView(); }});
}
