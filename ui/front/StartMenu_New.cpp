/*
 * Runs the start menu: it shows the sound switches and the version, starts the tune and leads on
 * to the record screen. The toggles mean "on" while SoundController keeps "mute", so the value is
 * turned round in both directions.
 */
#include "ui/front/StartMenu_New.h"

#include "config/Language.h"
#include "core/SoundController.h"
#include "engine/Frame.h"
#include "ui/front/RecordPanel_New.h"
#include "ui/front/ScreenChange.h"
#include "ui/toolkit/ChangeMusicPanel.h"
#include "ui/toolkit/MessageBox.h"
#include "world/GamePublic.h"

COMPONENT(StartMenu_New)

namespace {

constexpr int QuitQuestion = 150;

void PlayTune() {
    SoundController::Instance().PlayBackgroundMusic("03");
}

// The mute is lifted before the tune is started; switching off just mutes.
void SwitchMusic(Ref<Object>, bool on) {
    SoundController::Instance().SetMusicMute(!on);
    if (on) PlayTune();
}

void Start() {
    ReplaceViewBehindCurtain<StartMenu_New, RecordPanel_New>(RecordPanel_New::ShowType::GameStart);
}

} // namespace

void StartMenu_New::Created() {
    const auto& sound = SoundController::Instance();
    // Both toggles get their state before the handlers are bound below, so opening the menu
    // changes no setting.
    m_toggleEffect->SetOnSilently(!sound.isEffectMute);
    m_toggleMusic->SetOnSilently(!sound.isMusicMute);
    const VersionInfo& version = GamePublic::Instance().Version;
    // A bundle of "1.2" with pak version 34 reads "1.2.34".
    m_version->SetText(version.VersionBundle + "." + std::to_string(version.PakVersion));

    BindToggle(m_toggleEffect->Owner(), [](Ref<Object>, bool on) { SoundController::Instance().SetEffectMute(!on); });
    BindToggle(m_toggleMusic->Owner(), SwitchMusic);
    BindClick(m_buttonStart, Start);
    BindClick(m_buttonChangeMusic, [] { ChangeMusicPanel::Show(); });
    BindClose(m_buttonExit, [] { MessageBox::Warn(Utility::GetLanguageText(QuitQuestion), &Frame::Quit); });
    PlayTune();
}
