/*
 * Starts a battle from a short description, moves it forward in steps and puts its state into
 * text. BeginBattle works on the one shared WarControl: it readies the screens, prepares both
 * generals, begins an encounter or an attack on a city and enters the scene. From then on
 * StepBattle advances time, and SkipOpening and FightToTheEnd repeat it until their condition or
 * limit is met.
 */
#include "tests/play/Battlefield.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/phases/WarState.h"
#include "core/GameStatesManager.h"
#include "core/Random.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "world/GamePublic.h"

#include <climits>
#include <fmt/core.h>

namespace {

struct EmptyScreen : IState {
    std::string Name() const override { return "BattleSelectState"; }
};

// The answer is three times the name's place in the list: "Desert" is at index 2 and gives 6. The
// check before the search keeps find from answering the end.
int TerrainOf(const std::string& field) {
    const Names fields{"Grass", "Boat", "Desert", "Tree"};
    if (!Holds(fields, field)) throw std::runtime_error("there is no field \"" + field + '"');
    return 3 * int(std::ranges::find(fields, field) - fields.begin());
}

// The division drops the fraction and the rest goes on foot, so the two add up to men: 103 gives
// 20 mounted and 83 on foot.
void Muster(GeneralInfo& general, int men) {
    general.KnightMax = men / 5;
    general.SoldierMax = men - general.KnightMax;
    general.SetSoldierCur(general.SoldierMax);
    general.SetKnightCur(general.KnightMax);
    if (men > 100) GamePublic::Instance().IsSoldierDouble = true;
}

} // namespace

void MakeTwin(GeneralInfo& general, int strength, const std::string& force) {
    general.Strength = strength;
    general.Intellect = 70;
    general.Level = 20;
    general.BaseHP = 70, general.BaseMP = 80, general.SoldierMax = 100, general.KnightMax = 0;
    general.SetCurHP(70), general.SetCurMP(80), general.SetSoldierCur(100), general.SetMorale(100);
    general.UseForce = force;
    general.UseBattleArray = general.Horse = "";
    general.Skill = general.SkillLevel = {};
}

// Screens that are already there stay as they are, so this may run before each battle.
void AddBattleScreens() {
    auto& screens = GameStatesManager::Instance();
    if (!screens.ContainsState("WarState")) screens.AddState(std::make_shared<WarState>());
    if (!screens.ContainsState("BattleSelectState")) screens.AddState(std::make_shared<EmptyScreen>());
}

void BeginBattle(const BattleSetUp& setUp) {
    AddBattleScreens();
    WarControl& war = WarControl::Instance();
    war.UnInitialize();
    for (const std::string& name : {setUp.left, setUp.right}) {
        General(name).IsActive = true;
        if (setUp.men) Muster(General(name), *setUp.men);
    }
    // A city's defender gets no army here; the left general comes in by name in SetGeneralName
    // below.
    if (setUp.city.empty())
        war.BeginEncounter(LoneArmy(setUp.left), LoneArmy(setUp.right), TerrainOf(setUp.field));
    else
        war.BeginAttack(setUp.city, LoneArmy(setUp.right), TerrainOf(setUp.field));
    war.SetGeneralName(setUp.left, setUp.right, setUp.isInFront.left, setUp.isInFront.right, setUp.aide);
    war.EnterWarScene();
}

void FightAgain(std::string left, std::string right, int seed) {
    WarControl& war = WarControl::Instance();
    war.NextSeed = seed;
    war.SetGeneralName(left, right, General(left).BattlePosition, General(right).BattlePosition);
    war.PreLoadResource();
}

std::string BattleFacts() {
    const WarControl& war = WarControl::Instance();
    // The number is drawn from a copy, so that asking for the facts does not move the battle's own
    // dice on.
    Random dice = Random::Rules();
    std::string facts = fmt::format("dice {}, camera at {}", dice.Range(0, INT_MAX), war.CameraPosition().x);
    const auto add = [&](const HumanEntity& man, int health) {
        const Vec3 place = man.Position();
        facts += fmt::format("\n{} at {} {}, {}", man.GetStateName(), place.x, place.z, health);
    };
    for (Side side : BothSides) {
        const GeneralControl& general = war.GeneralOf(side);
        add(general, general.m_generalInfo->CurHP());
        facts += fmt::format(" {} {}", general.m_generalInfo->CurMP(), general.m_generalInfo->Morale());
        for (Ref<SoldierControl> soldier : war.SoldiersOf(side)) add(*soldier, soldier->life);
    }
    return facts;
}

void StepBattle(int steps) {
    for (; steps > 0; --steps) {
        Frame::Step();
        GameStatesManager::Instance().Update();
    }
}

void SkipOpening() {
    // The limit is 60 seconds of steps, not of real time.
    for (int steps = 0; WarControl::Instance().Phase() == WarPhase::Beginning; ++steps) {
        if (steps * Frame::StepSeconds > 60) throw std::runtime_error("the battle's opening does not end");
        StepBattle();
    }
}

std::optional<float> FightToTheEnd(float limitSeconds) {
    const WarControl& war = WarControl::Instance();
    const double start = Time::Now(Clock::Game);
    // The limit counts steps, while the answer is read from the game's clock. With no scene at the
    // start, no step is taken and the answer is 0.
    for (int steps = 0; war.m_warScene; ++steps) {
        if (steps * Frame::StepSeconds > limitSeconds) return std::nullopt;
        StepBattle();
    }
    return Time::Now(Clock::Game) - start;
}
