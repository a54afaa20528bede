/*
 * Runs the map through WorldMapControl: entering initializes it, each frame updates it, and
 * leaving takes it down with all views. Scripts are called at each of these points. In the last
 * month the capital is prepared ahead, and a departure at month 0 also closes the year.
 */
#include "campaign/year/WorldMapState.h"

#include "campaign/WorldMapControl.h"
#include "campaign/panels/HistoryTimePanel_New.h"
#include "campaign/rules/CampaignClock.h"
#include "core/GameStatesManager.h"
#include "core/SoundController.h"
#include "core/pack/ResourcesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Clock.h"
#include "world/Invariants.h"
#include "world/World.h"

using LuaFunctionHelper::CallFunction;

void WorldMapState::Prepare() {
    WorldMapControl::Instance().Prefetch();
}

void WorldMapState::Open(Interlude::Kind) {
    CallFunction("WorldMapState.OnEnter");
    WorldMapControl::Instance().Initialize();
    // Unattended, the map runs without panel or music.
    if (WorldMapControl::Instance().IsUnattended) return;
    ResourcesManager::Instance().UnloadUnusedAssets(); // a war's
    HistoryTimePanel_New::Show();
    SoundController::Instance().PlayBackgroundMusic("09");
    m_isCapitalPrepared = false;
}

void WorldMapState::Update() {
    static const std::string hook = "WorldMapState.OnUpdate";
    WorldMapControl::Instance().Update();
    // The control's update may have changed the state. The hook and the preparation belong only to
    // the current one.
    if (GameStatesManager::Instance().CurrentState.get() != this) return;
    CallFunction(hook);
    PrepareCapital();
}

// Not before the last month: its pictures would only lie about all year, and through every war.
void WorldMapState::PrepareCapital() {
    if (m_isCapitalPrepared || WorldMapControl::Instance().IsUnattended) return;
    if (World::Current().CurrentMonth < CampaignClock::Months) return;
    // Set before the call, so that the following frames of the month don't ask again.
    m_isCapitalPrepared = true;
    GameStatesManager::Instance().Prepare("InternalAffairsState");
}

void WorldMapState::Close(bool isItsWorld) {
    CallFunction("WorldMapState.OnExit");
    WorldMapControl::Instance().UnInitialize();
    UIManager::Instance().DestroyAllView();
    ResourcesManager::Instance().UnloadUnusedAssets();
    // The map's pace must not carry over into the next state.
    Time::SetScale(1);
    // An interruption in mid-year leaves another month standing, and a world just loaded has not
    // ended its year here.
    if (World::Current().CurrentMonth != 0 || !isItsWorld) return;
    CallFunction("OnWorldMapSceneExit.OnWorldMapSceneExit");
    WorldInspector::Instance().Inspect("at the year's end");
}
