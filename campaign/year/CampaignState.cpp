#include "campaign/year/CampaignState.h"

#include "battle/Interludes.h"
#include "world/World.h"

namespace {

// It goes with the world when that is replaced or set aside.
struct Presence {
    bool isOnScreen = false;
};

bool& IsOnScreen() {
    return World::Current().Part<Presence>().isOnScreen;
}

} // namespace

void CampaignState::OnEnter() {
    IsOnScreen() = true;
    Open(EndInterlude());
    World::Current().IsLoadRecord = false;
}

void CampaignState::OnExit() {
    Close(std::exchange(IsOnScreen(), false));
}
