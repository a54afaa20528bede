/*
 * Brackets the time spent choosing generals: entering sets the clock to normal speed and opens the
 * selection panel with its music. Leaving destroys that panel and the three others that may have
 * been opened over it, so none outlasts the state.
 */
#include "battle_ui/select/BattleSelectState.h"

#include "battle_ui/select/BattleSelectPanel_New.h"
#include "battle_ui/select/BattleSelectPrisonPanel_New.h"
#include "battle_ui/select/WarOutcomePanel.h"
#include "campaign/panels/WarReportPanel.h"
#include "core/SoundController.h"
#include "engine/Clock.h"

void BattleSelectState::Prepare() {
    BattleSelectPanel_New::Prefetch();
    WarReportPanel::Prefetch();
    WarOutcomePanel::Prefetch();
}

void BattleSelectState::OnEnter() {
    Time::SetScale(1);
    BattleSelectPanel_New::Show();
    SoundController::Instance().PlayBackgroundMusic("17");
}

void BattleSelectState::OnExit() {
    BattleSelectPanel_New::DestroyView();
    BattleSelectPrisonPanel_New::DestroyView();
    WarReportPanel::DestroyView();
    WarOutcomePanel::DestroyView();
}
