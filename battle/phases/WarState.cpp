#include "battle/phases/WarState.h"

#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "core/TimerManager.h"
#include "core/pack/ResourcesManager.h"
#include "engine/Clock.h"
#include "engine/draw/Picture.h"
#include "engine/sound/MusicMixer.h"
#include "world/DataManager.h"

namespace {

constexpr float MusicShare = 0.6f; // leaves room for a melee, which would else be cut off at its peaks

// The first frame fits the field's pictures to the window, the second bakes the men's first poses. Both at once would
// be felt.
void ShowMenAFrameLater(Ref<Object> men) {
    men->SetActive(false);
    TimerManager::Instance().Yield(1, {men, [men] { men->SetActive(true); }});
}

} // namespace

void WarState::Prepare() {
    m_preparedInStep = Time::StepCount();
    WarSceneView::Prefetch(WarControl::Instance());
    BattlePorts::Instance().prefetchDisplay();
    BattlePorts::Instance().prefetchMagics();
}

std::string WarState::Obstacle() const {
    if (!DataManager::Instance().Generals.empty()) return "";
    return "there are no generals; load an era first, with GamePublic.Instance:LoadTimesInfo(1)";
}

void WarState::OnEnter() {
    WarControl& war = WarControl::Instance();
    war.Initialize();
    ShowMenAFrameLater(war.m_warScene->m_manRoot);
    BattlePorts::Instance().showDisplay();
    // What the screens before have shown; the magics' pictures were looked for since.
    TimerManager::Instance().Yield(1, [step = m_preparedInStep] { Picture::DropUnused(step); });
    war.PlayOpening();
    SoundController::Instance().PlayBackgroundMusic(Random::Looks().Range(0, 2) ? "06" : "05");
    SoundController::Instance().SoftenMusic(MusicShare);
}

void WarState::OnExit() {
    WarControl::Instance().UnInitialize();
    BattlePorts::Instance().destroyDisplay();
    ResourcesManager::Instance().UnloadUnusedAssets();
}

void WarState::Update() {
    WarControl::Instance().Update();
}
