#include "campaign/year/CampaignState.h"

#include "battle/Interludes.h"
#include "engine/Frame.h"
#include "records/RecordController.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"
#include "world/Options.h"
#include "world/World.h"

namespace {

// It goes with the world when that is replaced or set aside.
struct Presence {
    bool isOnScreen = false;
};

bool& IsOnScreen() {
    return World::Current().Part<Presence>().isOnScreen;
}

// A war or a duel cannot be saved. When the writing fails, which is told, the next attempt closes the window.
void KeepBeforeQuit() {
    if (!RecordHeadInfo::OfCampaign()) return Frame::Quit();
    if (Options::Current().IsAutoSave && IsOnScreen()) {
        RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX, [](const Outcome& saved) {
            if (saved) Frame::Quit();
        });
        return;
    }
    MessageBox::Warn("上次存档以后的进展将会丢失。\n要退出游戏吗？", Frame::Quit, {"退出游戏", "继续游戏"},
                     [] { QuitGuard::Instance().AskAboutCampaign = &KeepBeforeQuit; });
}

} // namespace

void CampaignState::OnEnter() {
    IsOnScreen() = true;
    QuitGuard::Instance().AskAboutCampaign = &KeepBeforeQuit;
    Open(EndInterlude());
    World::Current().IsLoadRecord = false;
}

void CampaignState::OnExit() {
    Close(std::exchange(IsOnScreen(), false));
}
