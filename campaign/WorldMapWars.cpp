// From a meeting on the map to a war's result, or to the battle's screens.
#include "battle/WarControl.h"
#include "campaign/CampaignPorts.h"
#include "campaign/WorldMapControl.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/map/Terrain.h"
#include "campaign/map/WorldMapScene.h"
#include "campaign/rules/Attacks.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/WarPreparation.h"
#include "campaign/rules/WarReport.h"
#include "campaign/rules/WarResults.h"
#include "core/GameStatesManager.h"
#include "core/SoundController.h"
#include "records/RecordController.h"
#include "world/EraInPlay.h"
#include "world/Invariants.h"
#include "world/Options.h"
#include "world/Tidings.h"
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

// Where the ruler himself stands, the campaign is at stake; and who can't hold his place asks for orders.
bool WorldMapControl::IsLeftToGovernors() const {
    const World& world = World::Current();
    const CityPtr city = world.DataManager.Citys.ValueOr(m_onWarCityName);
    return Options::Current().IsSelfGuarded && city && city->King() == world.CurrentKing && !city->IsCapital() &&
           !Holds(city->Generals, world.CurrentKing) && ForecastRest(WarControl::Instance()).chance >= GovernorsHold;
}

void WorldMapControl::AnnounceWar(const std::string& line) {
    if (IsUnattended || IsLeftToGovernors()) return SkipBattle();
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
    SettleBattle(false);
}

void WorldMapControl::GiveBattleUp() {
    SettleBattle(true);
}

void WorldMapControl::SettleBattle(bool isGivenUp) {
    SetIsPause(false);
    const ArmyPtr army = std::exchange(m_onWarArmy1, nullptr), enemy = std::exchange(m_onWarArmy2, nullptr);
    WarControl& war = WarControl::Instance();
    if (!army || !army->IsInPlay() || (enemy && !enemy->IsInPlay())) return CallWarOff(war);
    const bool isLeftToGovernors = IsLeftToGovernors();
    const WarWitness witness(war);
    if (!isGivenUp && !IsUnattended) {
        ComputeRest(war);
        if (!isLeftToGovernors) return TellSkipped(witness.Report());
    }
    war.LetAllAct();
    if (isGivenUp) {
        war.WarResult = WarHandover::Lose;
        war.HandOnOutcome();
    } else if (isLeftToGovernors) {
        SettleComputed(war);
    } else {
        enemy ? AttackArmy(army, enemy, true) : AttackCity(army, m_onWarCityName, true);
    }
    const WarReport report = witness.Report();
    MapNews& news = MapNews::Instance();
    if (!isLeftToGovernors)
        news.Report = report;
    else if (report.hasWon)
        news.Passing.push_back(TellBriefly(report));
    else
        news.Alarms.push_back("急报！" + TellBriefly(report));
}

// He hears how it went, and judges whom he has taken, before anything comes of it.
void WorldMapControl::TellSkipped(WarReport report) {
    const auto settle = [this] {
        WarControl::Instance().LetAllAct();
        SettleComputed(WarControl::Instance());
        WorldInspector::Instance().Inspect("after a skipped war");
        SetIsPause(false);
    };
    report.spoils = TakeSpoils(WarControl::Instance(), false);
    ShowOutcome(report, {this, settle});
}

void WorldMapControl::ShowOutcome(const WarReport& report, Callback then) {
    Tidings::Instance().Note(TellBriefly(report));
    if (!report.spoils.empty()) Tidings::Instance().Note(report.spoils);
    if (IsUnattended) return void(then());
    SetIsPause(true);
    CampaignPorts::Instance().showOutcome(report, then);
}
