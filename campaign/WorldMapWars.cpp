// From a meeting on the map to a war's result, or to the battle's screens.
#include "battle/WarControl.h"
#include "campaign/CampaignPorts.h"
#include "campaign/WorldMapControl.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/map/Terrain.h"
#include "campaign/map/WorldMapScene.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/War.h"
#include "campaign/rules/WarPreparation.h"
#include "core/GameStatesManager.h"
#include "core/SoundController.h"
#include "records/RecordController.h"
#include "world/EraInPlay.h"
#include "world/Options.h"
#include "world/World.h"
#include "world/events/HistoricalEventsManager.h"

// A city goes before an army: when the meeting holds both, the war is over the city and the army
// is not looked at.
void WorldMapControl::Meet(const ArmyPtr& army, const Meeting& met) {
    if (!met.city && !met.army) return;
    WarHandover war = met.city ? Between(army, *met.city) : Between(army, met.army);
    Attack(war, false);
}

void WorldMapControl::Attack(WarHandover& war, bool isSkip) {
    if (!CanBegin(war)) return;
    const ArmyPtr army = war.ArmyOf(war.Attacker());
    const CityPtr city = war.CityAttacked();
    if (Scene() && city) Scene()->SetOnFire(city->Name);
    // The :: is needed, since the plain name would find this class's own Attack, which hides the
    // rule of the same name.
    switch (::Attack(war, isSkip)) {
    case AttackOutcome::Settled: return;
    case AttackOutcome::ForThePlayer: return Announce(war);
    case AttackOutcome::Challenge:
        // Who still has points on his route is not told to stand by.
        if (army->Route.empty()) StandBy(*army);
        if (army->King == World::Current().CurrentKing) OfferChallenge(army, city->Name);
    }
}

void WorldMapControl::Announce(const WarHandover& begun) {
    WarControl& war = WarControl::Instance();
    const ArmyPtr army = begun.ArmyOf(begun.Attacker());
    const CityPtr city = begun.CityAttacked();
    const std::string line = Prepare(war, begun, TerrainAt(city ? city->Pos : army->Position));
    // This comes after Prepare, because SkipBattle takes the war from WarControl::Instance() and
    // not from begun, and before the camera, the sound and the line, which an unattended game goes
    // without.
    if (IsUnattended) return SkipBattle();
    // From his own attack he goes on where it was; an alarm only interrupts him.
    if (war.Attacker() == Side::Left) MapCameraControl::Instance().KeepView();
    SetCameraMoveToPoint(Utility::GetMapPosition(army->Position), {});
    GameStatesManager::Instance().Prepare("BattleSelectState");
    SoundController::Instance().PlaySound("M002SND03");
    // Without the skip option FightBattle is handed on together with the line; with it the map is
    // paused and the preview gets the line instead.
    if (!Options::Current().IsBattleSkip) return Speak(line, {this, &WorldMapControl::FightBattle});
    SetIsPause(true);
    CampaignPorts::Instance().showWarPreview(line);
}

void WorldMapControl::FightBattle() {
    // An event may have taken a side's generals. It is told first, and those who still stand there meet again.
    if (!HistoricalEventsManager::Instance().m_listHappenEvent.empty()) {
        CallOff(WarControl::Instance());
        return SetIsPause(false);
    }
    // Saved before the state changes, so that the record is taken while the map is still in play.
    if (Options::Current().IsAutoSave) RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX);
    GameStatesManager::Instance().ChangeState("BattleSelectState");
}

void WorldMapControl::SkipBattle() {
    SetIsPause(false);
    WarControl& war = WarControl::Instance();
    // Attack tests CanBegin as well but would then just return. Testing here lets a war that can
    // no longer begin be called off.
    CanBegin(war) ? Attack(war, true) : CallOff(war);
}
