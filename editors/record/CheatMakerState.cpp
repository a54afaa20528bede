/*
 * Runs the record editor as a game state, on a world loaded from a slot. The world from before the
 * first load is set aside and put back on leaving.
 */
#include "editors/record/CheatMakerState.h"

#include "core/GameStatesManager.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/GeneralPanel_Cheatmaker_New.h"
#include "ui/front/RecordPanel_New.h"
#include "ui/front/ScreenChange.h"

void CheatMakerState::Open(int slot) {
    auto& screens = GameStatesManager::Instance();
    const auto state = std::dynamic_pointer_cast<CheatMakerState>(screens.GetState("CheatMakerState"));
    if (!state) return;
    // Loaded before the state changes, because OnEnter asks for a slot if no world has been set
    // aside.
    const Outcome loaded = state->Load(slot);
    if (!loaded) return MessageBox::Show(loaded.text);
    if (screens.CurrentState != state) screens.ChangeState(state->Name());
    CheatMakerContorl::Instance()->ShowMainMenu(slot);
    // A successful load may still carry a message, shown over the menu.
    if (!loaded.text.empty()) MessageBox::Show(loaded.text);
}

Outcome CheatMakerState::Load(int slot) {
    World former;
    World::Scope scope(former);
    const Outcome loaded = RecordController::Instance().LoadRecord(slot);
    if (!loaded) return loaded;
    scope.Keep();
    // Only the first load sets a world aside; later ones would store an edited record instead.
    if (!m_setAside) m_setAside = std::move(former);
    return loaded;
}

void CheatMakerState::Leave() {
    ChangeBehindCurtain([] {
        auto& screens = GameStatesManager::Instance();
        // Without another state to return to, the start menu follows.
        const bool hasWayBack = screens.OldState && screens.OldState != screens.CurrentState;
        screens.ChangeState(hasWayBack ? screens.OldState->Name() : "StartMenuState");
    });
}

void CheatMakerState::Prepare() {
    CheatMakerContorl::Prefetch();
}

void CheatMakerState::OnEnter() {
    CheatMakerContorl::Show();
    if (!m_setAside) RecordPanel_New::ShowToEdit(&Leave);
    GeneralPanel_Cheatmaker_New::Prefetch();
}

void CheatMakerState::OnExit() {
    CheatMakerContorl::UnInitialize();
    // The exchange also empties m_setAside, so the next entry starts afresh.
    if (m_setAside) World::Current() = *std::exchange(m_setAside, std::nullopt);
}
