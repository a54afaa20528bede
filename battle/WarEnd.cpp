#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/FieldSounds.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Pace.h"
#include "core/GameStatesManager.h"
#include "core/TimerManager.h"
#include "ui/toolkit/FadePanel.h"
#include "world/World.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int ClosingText = 239;
constexpr float BannerSeconds = 0.8f; // that one sees where the beaten general has left the field
constexpr float RideSeconds = 0.6f;   // of the camera, to the victor
constexpr float SealUnits = 100;      // from him to the middle of the view: the seal has its other half
constexpr float SprintUnitsASecond = 2.7f * RUN_SPEED;
constexpr float SightUnits = 430; // from the middle of the view, along the field

// For so many men around the victor, from left to right. They leave him free to see, the fallen and the seal.
std::vector<Vec3> PlacesAround(const HumanEntity& victor, const HumanEntity& loser, size_t count) {
    constexpr float Apart = 25, GoldenAngle = 2.399963f, Flat = 0.55f, MostTowardsSeal = 165;
    const auto covers = [](Vec3 place, const HumanEntity& man) {
        const Vec3 off = place - man.Position();
        return std::abs(off.x) < 48 && off.z < 16 && off.z > -64;
    };
    std::vector<Vec3> places;
    for (int i = 1; places.size() < count; ++i) {
        const float far = Apart * std::sqrt(float(i)), angle = GoldenAngle * i;
        const Vec3 off{far * std::cos(angle), 0, Flat * far * std::sin(angle)}, place = victor.Position() + off;
        if (off.x * -Forward(victor.side) > MostTowardsSeal || covers(place, victor)) continue;
        if (!loser.IsDead() || !covers(place, loser)) places.push_back(place);
    }
    std::ranges::sort(places, {}, &Vec3::x);
    return places;
}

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
    StartJob(m_warScene, ShowVictor(Other(loser)));
    if (!World::Current().Interlude.IsDuel()) GameStatesManager::Instance().Prepare("BattleSelectState");
    const auto handBack = [this] { OnEndOver(); };
    Speak(Side::Right, ClosingText, handBack, false);
}

// Nothing counts any more: this is only for the eye.
Job WarControl::ShowVictor(Side side) {
    constexpr float BeatSeconds = 0.8f;
    constexpr int Beats = 12, BeatsOfVictor = 3;
    const Ref<GeneralControl> victor = GeneralOf(side);
    victor->Owner().SetActive(true); // he may have left over a fallen enemy
    victor->Face(Other(side));
    victor->PlayAnimationWait();
    if (IsEscape) co_await Seconds(BannerSeconds, Clock::Real);
    const float x = victor->Position().x - Forward(side) * SealUnits;
    const bool isFar = std::abs(x - CameraPosition().x) > 2 * SightUnits;
    SetCameraMoveIn({x, 0, CameraRestZ}, RideSeconds);
    co_await Seconds(RideSeconds / 2, Clock::Real); // the field flies past
    Gather(side, isFar);
    co_await Seconds(RideSeconds / 2, Clock::Real);
    m_bout.victor = side;
    for (int beat = 0; beat < Beats; ++beat) {
        if (beat % BeatsOfVictor == 0) victor->Cheer();
        LiftWeapons(side, beat);
        m_warScene->LetSpectatorsCheer();
        co_await Seconds(BeatSeconds, Clock::Real);
    }
}

// His men run to the victor; who is out of sight begins at its edge, and all of them beside him if nobody can follow
// them on the way. The others run from the field.
void WarControl::Gather(Side side, bool isUnseen) {
    constexpr float LastSteps = 40, FleeUnits = 1000;
    const float middle = CameraPosition().x;
    std::vector<Ref<SoldierControl>> men = SoldiersOf(side);
    std::erase_if(men, [](Ref<SoldierControl> man) { return !man; });
    std::ranges::sort(men, {}, [](Ref<SoldierControl> man) { return man->Position().x; });
    const std::vector<Vec3> places = PlacesAround(GeneralOf(side), GeneralOf(Other(side)), men.size());
    for (size_t i = 0; i < men.size(); ++i) {
        const Vec3 way = men[i]->Position() - places[i];
        const float most = isUnseen ? LastSteps : SightUnits;
        if ((isUnseen || std::abs(men[i]->Position().x - middle) > SightUnits) && way.Length() > most)
            men[i]->SetPosition(places[i] + way * (most / way.Length()));
        men[i]->RunTo(places[i], SprintUnitsASecond);
    }
    const auto flee = [](HumanEntity& man) {
        man.RunTo(man.Position() - Vec3{Forward(man.side) * FleeUnits, 0, 0}, SprintUnitsASecond);
    };
    for (Ref<SoldierControl> man : SoldiersOf(Other(side)))
        if (man) flee(*man);
    if (const Ref<GeneralControl> aide = AideOf(Other(side)); aide && !aide->IsDead()) flee(*aide);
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
