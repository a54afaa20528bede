#include "campaign/year/CampaignState.h"

#include "battle/Interludes.h"
#include "engine/Frame.h"
#include "engine/draw/DisplayLoss.h"
#include "records/RecordController.h"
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

// A war or a duel cannot be saved.
void KeepBeforeQuit() {
    const auto quitIf = [](bool isSaved) {
        isSaved ? Frame::Quit() : QuitGuard::Instance().Ask("上次存档以后的进展将会丢失。");
    };
    RecordController& records = RecordController::Instance();
    if (!RecordHeadInfo::OfCampaign()) return Frame::Quit();
    if (!IsOnScreen()) return quitIf(false);
    // Who logs out can't answer, so his progress is saved in any case.
    if (!Options::Current().IsAutoSave && !DisplayLoss::IsNear()) return quitIf(records.IsPresentSaved());
    // A realm that was only looked at is no reign to keep, and its founding save has it.
    if (World::Current().IsFirstEnter && records.IsPresentSaved()) return Frame::Quit();
    records.SaveRecord(RecordController::AUTO_SAVE_INDEX, [quitIf](const Outcome& saved) { quitIf(saved.done); });
}

} // namespace

void CampaignState::OnEnter() {
    IsOnScreen() = true;
    QuitGuard::Instance().KeepCampaign = &KeepBeforeQuit;
    Open(EndInterlude());
    World::Current().IsLoadRecord = false;
}

void CampaignState::OnExit() {
    Close(std::exchange(IsOnScreen(), false));
}
