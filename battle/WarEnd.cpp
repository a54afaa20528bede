#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/FieldSounds.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "core/GameStatesManager.h"
#include "core/TimerManager.h"
#include "ui/toolkit/FadePanel.h"
#include "world/World.h"

namespace {

constexpr int ClosingText = 239;

} // namespace

void WarControl::OnGeneralDead(Side side) {
    GeneralControl& victor = GeneralOf(Other(side));
    SetPhase(WarPhase::Dead);
    victor.ChangeState(ManState::Idle);
    m_warScene->ClearBehind(GeneralOf(side).Position());
    for (Ref<GeneralControl> aide : {m_aideLeft, m_aideRight})
        if (aide) aide->SetIdle();
}

void WarControl::Defeat(Side loser) {
    m_bout.hasResult = true;
    WarResult = loser == Side::Left ? Win : Lose;
    GeneralOf(loser).m_generalInfo->IsActive = false;
}

void WarControl::OnWarResult(Side loser, bool isEscape) {
    if (!m_warScene || m_bout.hasResult) return;
    SetIsPause(true);
    IsEscape = isEscape;
    Defeat(loser);
    FieldSounds::Outcome(*rightGeneral->m_generalInfo, WarResult == Win);
    if (isEscape) {
        const Vec3 edge = GeneralOf(loser).Position();
        SetCameraPosition({edge.x, 0, CameraRestZ});
        m_warScene->ShowFled(edge, loser);
    }
    SetPhase(WarPhase::End);
    if (!World::Current().Interlude.IsDuel()) GameStatesManager::Instance().Prepare("BattleSelectState");
    const auto handBack = [this] { OnEndOver(); };
    Speak(Side::Right, ClosingText, handBack, false);
}

// The battle's own timers end with its scene; those of others go on.
void WarControl::OnEndOver() {
    if (std::exchange(m_bout.isHandedBack, true)) return;
    SetIsPause(false);
    BattlePorts::Instance().endMagics();
    SetIsSolo(false);
    if (World::Current().Interlude.IsDuel()) return EndDuel();
    UnInitialize(); // which gives the generals all their men back
    BattlePorts::Instance().battleOver(*this);
    GameStatesManager::Instance().ChangeState("BattleSelectState");
}

void WarControl::WarOverResult() {
    if (m_isLeavingWar) return;
    m_isLeavingWar = true;
    const bool isTournament = World::Current().IsTournament();
    if (isTournament)
        LetAllAct();
    else
        BattlePorts::Instance().warOver(*this);
    const char* next = isTournament ? "TournamentState" : "WorldMapState";
    GameStatesManager::Instance().Prepare(next);
    const auto leave = [this, isTournament, next] {
        m_isLeavingWar = false;
        if (isTournament) BattlePorts::Instance().tournamentMatchOver(WarResult);
        GameStatesManager::Instance().ChangeState(next);
    };
    StartJob(TimerManager::Instance(), FadePanel::FadeOutInTurn(leave));
}
