#include "config/Labels.h"
#include "config/Language.h"
#include "core/SoundController.h"
#include "ui/toolkit/View.h"

// Music and effects, each on or off: parts/SoundSwitches.xml.
class SoundSwitches : public ViewPart<SoundSwitches> {
public:
    Ref<Object> m_buttonEffect, m_buttonMusic;

private:
    void Created() override {
        auto& sound = SoundController::Instance();
        BindClick(m_buttonEffect, [&] {
            sound.SetEffectMute(!sound.isEffectMute);
            Show();
        });
        BindClick(m_buttonMusic, [&] {
            sound.SetMusicMute(!sound.isMusicMute);
            Show();
        });
        Show();
    }

    void Show() {
        enum LanguageText { MusicOn = 3, MusicOff = 4, EffectsOn = 5, EffectsOff = 6 };
        const auto& sound = SoundController::Instance();
        Utility::SetText(m_buttonEffect, Utility::GetLanguageText(sound.isEffectMute ? EffectsOff : EffectsOn));
        Utility::SetText(m_buttonMusic, Utility::GetLanguageText(sound.isMusicMute ? MusicOff : MusicOn));
    }
};
ELEMENTS(SoundSwitches, m_buttonEffect, m_buttonMusic)
COMPONENT(SoundSwitches)
