// What scripts see of the map and its armies.
#include "battle/WarControl.h"
#include "campaign/ArmyControl.h"
#include "campaign/WorldMapControl.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/map/Terrain.h"
#include "campaign/map/WorldMapScene.h"
#include "campaign/panels/AlarmView.h"
#include "campaign/panels/CommandPanels.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Downfall.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/Gathering.h"
#include "campaign/rules/Levy.h"
#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Spoils.h"
#include "campaign/rules/Takeover.h"
#include "campaign/rules/War.h"
#include "campaign/year/EndWordShow.h"
#include "core/GameStatesManager.h"
#include "core/script/Bind.h"
#include "world/WorldMapPicture.h"

namespace {

using Control = std::shared_ptr<ArmyControl>;

bool IsText(const Value& value) {
    return value.GetKind() == Value::Kind::Text;
}

// None for an army that has left the registry.
Control ControlOf(const ArmyInfo& army) {
    for (const ArmyPtr& held : DataManager::Instance().Armys)
        if (held.get() == &army) return std::make_shared<ArmyControl>(held);
    return nullptr;
}

Control NewArmy(Value kingOrArmy, std::string city, std::string major, std::string wise, int money,
                std::optional<Vec3> position, Names generals, Names prisoners) {
    if (!IsText(kingOrArmy)) return std::make_shared<ArmyControl>(Convert::Element<ArmyPtr>(kingOrArmy));
    for (const Names& names : {generals, prisoners})
        for (const std::string& name : names) General(name);
    return std::make_shared<ArmyControl>(FoundArmy({.King = King(kingOrArmy.Text()).Name,
                                                    .CityFrom = city,
                                                    .Major = major,
                                                    .Wise = wise,
                                                    .Money = money,
                                                    .Position = position ? *position : City(city).Pos,
                                                    .Generals = generals,
                                                    .Prisons = prisoners}));
}

void AttackWhom(ArmyControl& self, Value cityOrArmy, bool isSkip) {
    WarHandover war = IsText(cityOrArmy) ? Between(self.ArmyInfo, City(cityOrArmy.Text()))
                                         : Between(self.ArmyInfo, Convert::Element<Control>(cityOrArmy)->ArmyInfo);
    WorldMapControl::Instance().Attack(war, isSkip);
}

// (winner, loser, score) of a duel, (army, city, isWin), or (winner, loser) of two armies.
void WarResult(Value first, Value second, Value third) {
    if (third.GetKind() == Value::Kind::Number)
        return SettleDuel(*Convert::Element<GeneralPtr>(first), *Convert::Element<GeneralPtr>(second),
                          FromValue<int>(third));
    const ArmyPtr army = Convert::Element<ArmyPtr>(first);
    WarHandover war =
        IsText(second) ? Between(army, City(second.Text())) : Between(army, Convert::Element<ArmyPtr>(second));
    war.SetWinner(!IsText(second) || third ? war.Attacker() : Other(war.Attacker()));
    // The call doesn't tell whether it was fought: away from the map it was.
    war.BattlesFought = GameStatesManager::Instance().CurrentName() != "WorldMapState";
    Settle(war);
}

// Stops the map to ask, if that can still save the place from this commander. Answers whether it has.
bool AskForHelp(std::string commander, std::string city, std::string alarm) {
    const ArmyPtr enemy = DataManager::Instance().FindArmyOf(commander);
    const WorldMapControl& map = WorldMapControl::Instance();
    if (!map.Scene() || map.IsPause() || !enemy || !CallsForHelp(City(city), *enemy)) return false;
    SendHelp(city, alarm);
    return true;
}

void SetWarDialogue(Value cityOrArmy, ArmyPtr army) {
    WorldMapControl::Instance().Announce(IsText(cityOrArmy) ? Between(army, City(cityOrArmy.Text()))
                                                            : Between(Convert::Element<ArmyPtr>(cityOrArmy), army));
}

// The map follows the records by itself.
void NothingToDo(Arguments) {}

} // namespace

SCRIPT_MORE(GeneralInfo) {
    script.Method("DuelPower", DuelPower);
    script.Method("IsHealthy", IsHealthy);
}

SCRIPT_MORE(ArmyInfo) {
    script.Constant("MostGenerals", MostGeneralsInArmy);
    script.Field("ArmyCtrl", [](const ArmyInfo& army) { return ControlOf(army); });
}

SCRIPT_CLASS(ArmyControl)
SCRIPT_MORE(ArmyControl) {
    script.Add("New", NewArmy);
    script.Field("ArmyInfo", [](const ArmyControl& self) { return self.ArmyInfo; });
    script.Field(
        "m_runSpeed", [](const ArmyControl& self) { return MarchSpeed(*self.ArmyInfo); },
        [](ArmyControl& self, float speed) { self.ArmyInfo->RunSpeed = speed; });
    script.Field("m_flagAnim", [](const ArmyControl& self) -> Ref<AnimationComponent> {
        const WorldMapScene* scene = WorldMapControl::Instance().Scene();
        return scene ? scene->FlagOf(*self.ArmyInfo) : nullptr;
    });
    script.Alias("ChangeToCity", "MoveToCity");
    script.Method("Attack", AttackWhom);
    // On its way to a place: those of others where it would have to fight.
    script.Method("PlacesInTheWay",
                  [](ArmyControl& self, std::string city) { return PlacesInTheWay(*self.ArmyInfo, city); });
    // The nearest place of its king's that would take it in, without a fight on the way; or "".
    script.Method("FindRefuge", [](ArmyControl& self) { return FindRefuge(*self.ArmyInfo); });
    script.Add("WarResult", WarResult);
    script.Add("CheckArmyResult",
               [](ArmyPtr army, ArmyPtr enemy) { return FightDuels(army->Generals, enemy->Generals) ? 1 : 2; });
    script.Add("GetAwardItem", GetAwardItem);
    script.Add("SetArmyMove", SetArmyMove);
    for (const char* name : {"Initialize", "Destroy", "Pause", "Resume", "SetArmyFlag"}) script.Add(name, NothingToDo);
}

SCRIPT_CLASS(WorldMapControl)
SCRIPT_MORE(WorldMapControl) {
    script.Field(
        "CameraOffset", [] { return World::Current().CameraOffset; },
        [](Vec3 offset) { World::Current().CameraOffset = offset; });
    script.Field(
        "IsShowDialog", [] { return MapNews::Instance().IsShowDialog; },
        [](bool on) { MapNews::Instance().IsShowDialog = on; });
    script.Field(
        "m_awardString", [] { return MapNews::Instance().Spoils; },
        [](std::string line) { MapNews::Instance().Spoils = line; });
    // A capital that one other king has taken from another, as a scene. False when it was neither's.
    script.Add("ShowCapital", [](std::string city, std::string victor, std::string loser) {
        return NoteCapitalAbroad(city, victor, loser);
    });
    script.Add("GetWorldMapSprite",
               [] { return Picture::Find(WorldMapPicture::NameFor(World::Current().CurrentTimes)); });
    // A copy: pictures are kept by their names, so emptying or replacing it has nothing to free.
    script.Field(
        "m_dicMap",
        [] {
            const std::string name = WorldMapPicture::NameFor(World::Current().CurrentTimes);
            return std::map<std::string, PicturePtr>{{name, Picture::Find(name)}};
        },
        [](Value) {});
    script.Add("ShowCity", [](std::string city, bool isHide) { City(city).IsHide = isHide; });
    script.Add("SetCityFlag", NothingToDo);
    script.Add("OnArmyClick", [](ArmyPtr army) {
        if (WorldMapScene* scene = WorldMapControl::Instance().Scene()) scene->Open({{.army = army}});
    });
    script.Add("SetWarDialogue", SetWarDialogue);
    script.Add("GetTerrain", [](Vec3 point) { return WarControl::Instance().Terrain = TerrainAt(point); });
    script.Add("ChanceToWin", ChanceToWin); // in percent
    // The player's in the war at hand, skipped or fought, whichever is better.
    script.Add("BestChance", [] {
        const WarHandover& war = WarControl::Instance();
        return std::max(ForecastWar(war).chance, ForecastBattles(war).chance);
    });
    script.Add("CountNeeded", CountNeeded);
    script.Add("IsOutnumbered", IsOutnumbered);
    script.Add("CountSpares", [](std::string city) { return int(FindSpares(City(city)).size()); });
    script.Add("FindSpares", [](std::string city) { return FindSpares(City(city)); }); // the strongest first
    script.Add("ShowAlarm", &AlarmView::Show);
    script.Add("AskForHelp", AskForHelp);
    script.Add("WhoCouldHelp", [](std::string city) { return WhoCouldHelp(City(city)); });
    script.Add("WhyNoHelp", [](std::string city) { return WhyNoHelp(City(city)); });
    // Who could be called there from behind the borders.
    script.Add("FindComers", [](std::string city, int months) { return FindComers(City(city), months); });
    // A place without owner.
    script.Add("CanBeTakenOver", [](std::string city) { return bool(FindGovernorFor(City(city))); });
    script.Add("CheckIsKingOver", CheckIsKingOver);
    script.Add("SetKingOver", SetKingOver);
    script.Add("Submit", Submit);
    script.Add("SetEscapeFromCity", [](std::string city) { FleeFrom(City(city)); });
    script.Alias("SetEscapeFromCity1", "SetEscapeFromCity");
    script.Add("GetCityEscapeTo", GetCityEscapeTo);
    script.Add("ConcentrateTroops", ConcentrateTroops);
}

SCRIPT_CLASS(MapCameraControl)
SCRIPT_CLASS(EndWordShow)
