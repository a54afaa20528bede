// From a meeting on the map to a war's result, or to the battle's screens.
#include "battle/WarControl.h"
#include "campaign/CampaignPorts.h"
#include "campaign/WorldMapControl.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/map/Terrain.h"
#include "campaign/map/WorldMapScene.h"
#include "campaign/rules/Attacks.h"
#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/WarPreparation.h"
#include "campaign/rules/WarReport.h"
#include "core/GameStatesManager.h"
#include "core/SoundController.h"
#include "records/RecordController.h"
#include "world/EraInPlay.h"
#include "world/Invariants.h"
#include "world/Options.h"
#include "world/World.h"
#include "world/events/HistoricalEventsManager.h"

void WorldMapControl::AttackCity(ArmyPtr army, const std::string& city, bool isSkip) {
    if (!army->IsInPlay() || City(city).King() == army->King) return;
    if (Scene()) Scene()->SetOnFire(city);
    switch (::AttackCity(*army, City(city), isSkip)) {
    case AttackOutcome::Settled: return WorldInspector::Instance().Inspect("after a siege");
    case AttackOutcome::ForThePlayer: return AnnounceSiege(city, army);
    case AttackOutcome::Challenge:
        if (army->Route.empty()) StandBy(*army);
        if (army->King == World::Current().CurrentKing) OfferChallenge(army, city);
    }
}

void WorldMapControl::AttackArmy(ArmyPtr army, ArmyPtr enemy, bool isSkip) {
    if (!army->IsInPlay() || !enemy->IsInPlay() || army->King == enemy->King) return;
    if (::AttackArmy(*army, *enemy, isSkip) == AttackOutcome::ForThePlayer) return AnnounceEncounter(army, enemy);
    WorldInspector::Instance().Inspect("after an encounter");
}

void WorldMapControl::AnnounceSiege(const std::string& city, ArmyPtr army) {
    const std::string line = PrepareSiege(WarControl::Instance(), army, City(city), TerrainAt(City(city).Pos));
    m_onWarCityName = city;
    m_onWarArmy1 = army;
    m_onWarArmy2 = nullptr;
    AnnounceWar(line);
}

void WorldMapControl::AnnounceEncounter(ArmyPtr army, ArmyPtr enemy) {
    const std::string line = PrepareEncounter(WarControl::Instance(), army, enemy, TerrainAt(army->Position));
    m_onWarCityName.clear();
    m_onWarArmy1 = army;
    m_onWarArmy2 = enemy;
    AnnounceWar(line);
}

void WorldMapControl::AnnounceWar(const std::string& line) {
    if (IsUnattended) return SkipBattle();
    // From his own attack he goes on where it was; an alarm only interrupts him.
    if (m_onWarArmy1->King != World::Current().CurrentKing) MapCameraControl::Instance().KeepView();
    SetCameraMoveToPoint(Utility::GetMapPosition(m_onWarArmy1->Position), {});
    GameStatesManager::Instance().Prepare("BattleSelectState");
    SoundController::Instance().PlaySound("M002SND03");
    if (!Options::Current().IsBattleSkip) return Speak(line, {this, &WorldMapControl::FightBattle});
    SetIsPause(true);
    CampaignPorts::Instance().showWarPreview(line);
}

void WorldMapControl::FightBattle() {
    m_onWarArmy1 = m_onWarArmy2 = nullptr;
    // An event may have taken a side's generals. It is told first, and those who still stand there meet again.
    if (!HistoricalEventsManager::Instance().m_listHappenEvent.empty()) {
        CallWarOff(WarControl::Instance());
        return SetIsPause(false);
    }
    if (Options::Current().IsAutoSave) RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX);
    GameStatesManager::Instance().ChangeState("BattleSelectState");
}

void WorldMapControl::SkipBattle() {
    SetIsPause(false);
    const ArmyPtr army = std::exchange(m_onWarArmy1, nullptr), enemy = std::exchange(m_onWarArmy2, nullptr);
    WarControl& war = WarControl::Instance();
    if (!army || !army->IsInPlay() || (enemy && !enemy->IsInPlay())) return CallWarOff(war);
    const WarWitness witness(war);
    enemy ? AttackArmy(army, enemy, true) : AttackCity(army, m_onWarCityName, true);
    MapNews::Instance().Report = witness.Report();
}
