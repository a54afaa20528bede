/*
 * Sends two generals into a fight without their men and brings the player back afterwards.
 * BeginDuel names the pair, lays their soldiers aside and enters the battle, and EndDuel records
 * the outcome and returns to the interrupted screen. m_menAside both stores the counts and marks a
 * duel as going on, so it is emptied only after the men are restored.
 */
#include "battle/WarControl.h"
#include "core/GameStatesManager.h"
#include "world/World.h"
#include "world/events/HistoricalEventsManager.h"

void WarControl::SetIsSolo(bool isSolo) {
    // A second entry would otherwise record the zeros as the men to give back.
    if (isSolo == IsSolo()) return;
    if (isSolo) {
        const auto troopsOf = [](const std::string& name) {
            const GeneralInfo& general = General(name);
            return Troops{DataManager::Instance().GetGeneralInfo(name), general.SoldierCur(), general.KnightCur()};
        };
        m_menAside = {troopsOf(m_generalNameLeft), troopsOf(m_generalNameRight)};
    }
    for (const auto& [general, foot, cavalry] : m_menAside) {
        general->SetSoldierCur(isSolo ? 0 : foot);
        general->SetKnightCur(isSolo ? 0 : cavalry);
    }
    if (!isSolo) m_menAside.clear();
}

bool WarControl::IsEventSolo() const {
    return World::Current().Interlude.kind == Interlude::EventDuel || HistoricalEventsManager::Instance().IsSoloMode;
}

void WarControl::BeginDuel(Interlude::Kind kind, std::string general1, std::string general2) {
    const std::string& player = World::Current().CurrentKing;
    if (General(general2).King() != player && General(general1).King() == player) std::swap(general1, general2);
    GeneralInfo &left = General(general1), &right = General(general2);
    for (GeneralInfo* general : {&left, &right}) {
        general->SetCurHP(general->BaseHP);
        general->SetCurMP(general->BaseMP);
    }
    BeginEncounter(LoneArmy(general1), LoneArmy(general2), Terrain);
    Duel = kind;
    // SetIsSolo(true) has to follow this call, which ends any earlier duel and sets the two names
    // whose men are laid aside.
    SetGeneralName(general1, general2, left.BattlePosition, right.BattlePosition);
    SetIsSolo(true);
    PreLoadResource();
}

void WarControl::SetEventSolo(std::string general1, std::string general2) {
    BeginDuel(Interlude::None, std::move(general1), std::move(general2));
}

void WarControl::EndDuel() {
    Interlude& interlude = World::Current().Interlude;
    interlude.hasWon = WarResult == Win;
    GameStatesManager::Instance().ChangeState(std::string(interlude.screen));
}
