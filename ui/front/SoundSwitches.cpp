/*
 * Ties two mute buttons and two optional loudness bars to the shared SoundController. The
 * controller holds the state: a button changes it and Show writes both captions anew, while a bar
 * sets its volume and has the volumes kept.
 */
#include "config/Labels.h"
#include "config/Language.h"
#include "core/SoundController.h"
#include "ui/toolkit/UIScrollbar.h"
#include "ui/toolkit/View.h"

// Music and effects, each on or off, and how loud: parts/SoundSwitches.xml.
class SoundSwitches : public ViewPart<SoundSwitches> {
public:
    Ref<Object> m_buttonEffect, m_buttonMusic;
    Ref<UIScrollbar> m_effectLoudness, m_musicLoudness;

private:
    static constexpr int Loudest = 10;

    void Created() override {
        auto& sound = SoundController::Instance();
        // What is captured of sound is the controller it refers to, not a local of Created, so the
        // handler can run long after Created has returned.
        BindClick(m_buttonEffect, [&] {
            sound.SetEffectMute(!sound.isEffectMute);
            Show();
        });
        BindClick(m_buttonMusic, [&] {
            sound.SetMusicMute(!sound.isMusicMute);
            if (!sound.isMusicMute) sound.ResumeMusic();
            Show();
        });
        Show();
        ShowLoudness(m_effectLoudness, sound.effectVolume, &SoundController::SetEffectVolume);
        ShowLoudness(m_musicLoudness, sound.musicVolume, &SoundController::SetBackgroundMusicVolume);
    }

    void ShowLoudness(Ref<UIScrollbar> bar, float volume, void (SoundController::*set)(float)) {
        if (!bar) return;
        // A volume of 0.75 is shown as step 8 of 10, and moving the bar to 7 sets 0.7. The
        // listener is added after this, so the rounded starting value is not written back.
        bar->Init(std::lround(Loudest * volume), Loudest);
        bar->SetOnValueChange([set](int loudness) {
            auto& sound = SoundController::Instance();
            (sound.*set)(float(loudness) / Loudest);
            sound.KeepVolumes();
        });
    }

    void Show() {
        // Numbers of language texts. The caption names the present state, not what a click will
        // do.
        enum LanguageText { MusicOn = 3, MusicOff = 4, EffectsOn = 5, EffectsOff = 6 };
        const auto& sound = SoundController::Instance();
        Utility::SetText(m_buttonEffect, Utility::GetLanguageText(sound.isEffectMute ? EffectsOff : EffectsOn));
        Utility::SetText(m_buttonMusic, Utility::GetLanguageText(sound.isMusicMute ? MusicOff : MusicOn));
    }
};
ELEMENTS(SoundSwitches, m_buttonEffect, m_buttonMusic)
MAYBE(SoundSwitches, m_effectLoudness, m_musicLoudness)
COMPONENT(SoundSwitches)
