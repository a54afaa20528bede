#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/rules/Duels.h"
#include "core/GameStatesManager.h"
#include "world/World.h"
#include "world/WorldScreens.h"
#include "world/events/HistoricalEventsManager.h"

void WarControl::SetIsSolo(bool isSolo) {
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
    return HistoricalEventsManager::Instance().IsSoloMode;
}

void WarControl::SetEventSolo(std::string general1, std::string general2) {
    const std::string& player = World::Current().CurrentKing;
    if (General(general2).King() != player && General(general1).King() == player) std::swap(general1, general2);
    GeneralInfo &left = General(general1), &right = General(general2);
    for (GeneralInfo* general : {&left, &right}) {
        general->SetCurHP(general->BaseHP);
        general->SetCurMP(general->BaseMP);
    }
    BeginEncounter(LoneArmy(general1), LoneArmy(general2), Terrain);
    SetGeneralName(general1, general2, left.BattlePosition, right.BattlePosition);
    SetIsSolo(true);
    PreLoadResource();
}

// What follows happens first: the capital saves the game as it is entered.
void WarControl::EndEventSolo() {
    auto& events = HistoricalEventsManager::Instance();
    events.FollowDuel(WarResult == Win);
    events.IsComebackFromSoloMode = true;
    GameStatesManager::Instance().ChangeState(std::string(events.m_lastState));
    events.IsComebackFromSoloMode = false;
}

// The flags are cleared last: they tell the capital that its year has begun already.
void WarControl::EndInternalAffairsSolo() {
    World& world = World::Current();
    GameStatesManager::Instance().ChangeState("InternalAffairsState");
    world.IsInternalAffairsSolo = false;
    WorldScreens::Instance().say(world.CurrentKing, SettleGodDuel(world.m_selectSoloGeneral, WarResult == Win));
}

void WarControl::EndMarrySolo() {
    BattlePorts::Instance().courtshipDuelOver(WarResult == Win);
    GameStatesManager::Instance().ChangeState("InternalAffairsState");
    World::Current().IsMarrySolo = false;
}
