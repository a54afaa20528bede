/*
 * Ties the bracket view's life to a game state: prefetched in Prepare, shown with its music on
 * entry, destroyed on exit.
 */
#include "battle_ui/tournament/TournamentState.h"

#include "battle_ui/tournament/TournamentResultControl.h"
#include "core/SoundController.h"

void TournamentState::Prepare() {
    TournamentResultControl::Prefetch();
}

void TournamentState::OnEnter() {
    TournamentResultControl::Show();
    SoundController::Instance().PlayBackgroundMusic("12");
}

void TournamentState::OnExit() {
    TournamentResultControl::DestroyView();
}
