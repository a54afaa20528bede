#include "battle/phases/WarState.h"

#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/Looks.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "core/TimerManager.h"
#include "core/pack/ResourcesManager.h"
#include "engine/Clock.h"
#include "engine/draw/Picture.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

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
    DressGenerals();
}

// Each in a frame of his own, behind the curtain: in the battle's first one, both would be felt.
void WarState::DressGenerals() {
    m_dressed = {};
    const WarControl& war = WarControl::Instance();
    const auto mayFight = [&](Side side) {
        const GeneralPtr general = DataManager::Instance().Generals.ValueOr(war.GeneralName(side));
        return general && general->IsActive;
    };
    if (!mayFight(Side::Left) || !mayFight(Side::Right)) return; // the last pair; the next is not named yet
    const auto dress = [this, &war](Side side) {
        if (war.m_warScene) return;
        const GeneralInfo &left = General(war.m_generalNameLeft), &right = General(war.m_generalNameRight);
        const Dress dress = LookOfGeneral(side == Side::Left ? left : right, side, LiveriesOf(left, right)[side]).dress;
        m_dressed[side].emplace(dress.figure, dress.wear);
    };
    for (Side side : BothSides) TimerManager::Instance().Yield(int(side), [=] { dress(side); });
}

std::string WarState::Obstacle() const {
    if (!DataManager::Instance().Generals.empty()) return "";
    return "there are no generals; load an era first, with GamePublic.Instance:LoadTimesInfo(1)";
}

void WarState::OnEnter() {
    WarControl& war = WarControl::Instance();
    war.Initialize();
    m_dressed = {};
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
