/*
 * Works the buttons of the settings screen in a campaign. Going back, leaving and giving up all
 * pass through Back, which fades the view and lets the map run again; saving and loading replace
 * the view without it. Leaving and giving up ask first.
 */
#include "ui/front/SettingPanel_New.h"

#include "config/Labels.h"
#include "config/Language.h"
#include "core/GameStatesManager.h"
#include "ui/Doors.h"
#include "ui/front/RecordPanel_New.h"
#include "ui/front/ScreenChange.h"
#include "ui/toolkit/MessageBox.h"
#include "world/World.h"

COMPONENT(SettingPanel_New)

namespace {

constexpr int LeaveQuestionText = 249;

void Back() {
    SettingPanel_New::FadeView();
    Doors::Instance().PauseMap(false);
}

// Back comes first, so the map's pause is lifted before the state changes.
void Leave() {
    Back();
    GameStatesManager::Instance().ChangeState("StartMenuState");
}

void GiveUp() {
    Back();
    Doors::Instance().QuitChallenge();
}

// The map stays paused until the record screen is left.
void ShowRecords(RecordPanel_New::ShowType showType) {
    ReplaceView<SettingPanel_New, RecordPanel_New>(showType);
}

} // namespace

void SettingPanel_New::Created() {
    BindClose(m_buttonBack, Back);
    BindClick(m_buttonSave, [] { ShowRecords(RecordPanel_New::ShowType::Save); });
    BindClick(m_buttonLoad, [] { ShowRecords(RecordPanel_New::ShowType::Load); });
    BindClick(m_buttonExit, [] {
        // Prepared as soon as the question is put; the state itself changes in Leave, after the
        // player has agreed.
        GameStatesManager::Instance().Prepare("StartMenuState");
        MessageBox::Warn(Utility::GetLanguageText(LeaveQuestionText), &Leave);
    });
    if (World::Current().FuBenID != 0) OfferGivingUp();
    RecordPanel_New::Prefetch();
}

// It shares its row with the way out of the game.
void SettingPanel_New::OfferGivingUp() {
    m_buttonGiveUp->SetActive(true);
    // The exit button takes the size of its new neighbour, so that both find room in the row.
    Ref(m_buttonExit->Get<Box>())->SetSize(Ref(m_buttonGiveUp->Get<Box>())->Size());
    BindClick(m_buttonGiveUp,
              [] { MessageBox::Warn("确定放弃副本，回到原来的战局吗？此间所得都带不回去。", &GiveUp); });
}
