// Whom the soldiers go for.
#include "battle/field/WarField.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Orders.h"
#include "world/GeneralInfo.h"
#include "world/Options.h"

#include <map>
#include <span>

namespace {

constexpr float EngagedUnits = 96; // from an enemy with whom a soldier is busy

// Around the enemy from behind him on, each in the direction from which he comes.
void FormRing(Side side, HumanEntity& enemy, std::span<Ref<SoldierControl>> men, float radius, float arc) {
    constexpr float Flatness = 0.7f; // as the field is seen
    std::ranges::stable_sort(men, {}, [&](Ref<SoldierControl> man) {
        const Vec3 way = man->Position() - enemy.Position();
        return std::atan2(way.z / Flatness, Forward(side) * way.x);
    });
    const float step = arc / men.size();
    float angle = (step - arc) / 2;
    for (Ref<SoldierControl> man : men) {
        man->SetTargetEnemy(enemy);
        man->ringPlace = Vec3{Forward(side) * std::cos(angle), 0, std::sin(angle) * Flatness} * radius;
        angle += step;
    }
}

} // namespace

void WarField::Retarget() {
    for (Side side : BothSides)
        Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
            if (soldier.State() == ManState::Idle && soldier.isRunning) soldier.CarryOn(); // he has stood at bay
            if (soldier.State() == ManState::Run) ChooseTarget(soldier);
        });
    for (Side side : BothSides) {
        const bool isEnemyAlone = IsAlone(*GeneralOf(Other(side)).m_generalInfo), isInDanger = IsInDanger(side);
        if (isEnemyAlone) TurnToGeneral(side);
        isInDanger ? SendGuards(side) : DismissGuards(side);
        StrikeRider(side);
        if (isEnemyAlone)
            for (Ref<SoldierControl> last : SoldiersOf(Other(side)))
                if (last) HemIn(side, *last);
        for (Ref<GeneralControl> general : {Ref(GeneralOf(Other(side))), AideOf(Other(side))})
            if (general && (isEnemyAlone || isInDanger)) HemIn(side, *general);
    }
    if (Options::Current().Difficulty() == Options::Easy) return;
    for (Side side : BothSides)
        Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
            if (side == Side::Left || soldier.State() == ManState::Run) PreferNearGeneral(soldier);
        });
}

void WarField::ChooseTarget(SoldierControl& soldier) const {
    const Side enemy = Other(soldier.side);
    soldier.ringPlace.reset();
    if (SoldiersOf(enemy).empty()) {
        const Ref<GeneralControl> aide = AideOf(enemy);
        return soldier.SetTargetEnemy(aide && !aide->IsDead() ? *aide : GeneralOf(enemy));
    }
    if (const Ref<HumanEntity> target = soldier.GetTargetEnemy()) {
        const bool isWorthIt = target->manType == ManType::Soldier && !target->IsDead();
        if (!isWorthIt) soldier.SetTargetEnemy(nullptr);
        if (soldier.DistanceTo(*target) < EngagedUnits) return;
    }
    if (const std::optional<Cell> found = m_grid.FindTarget(soldier.side, soldier.Location()))
        soldier.SetTargetEnemy(m_grid.At(*found));
    else if (!soldier.GetTargetEnemy())
        soldier.SetTargetEnemy(GetRandomSolider(enemy));
}

void WarField::PreferNearGeneral(SoldierControl& soldier) const {
    constexpr float NearerUnits = 100;
    GeneralControl& general = GeneralOf(Other(soldier.side));
    const Ref<HumanEntity> target = soldier.GetTargetEnemy();
    if (!target || soldier.DistanceTo(*target) - NearerUnits > soldier.DistanceTo(general))
        soldier.SetTargetEnemy(general);
}

// Three men are enough for each soldier who is left to the enemy; the others go for the general.
void WarField::TurnToGeneral(Side side) const {
    constexpr int MenForEach = 3;
    GeneralControl& general = GeneralOf(Other(side));
    std::map<const HumanEntity*, int> hunters;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const Ref<HumanEntity> target = soldier.GetTargetEnemy();
        const bool isFree = soldier.State() == ManState::Run && target && target->manType == ManType::Soldier;
        if (target && ++hunters[target.Get()] > MenForEach && isFree) soldier.SetTargetEnemy(general);
    });
}

// A few who have no enemy at hand, and nobody in their place when they fall: else waiting would win every battle. But
// everybody when they are called, or when there is hardly anybody else left to fight.
void WarField::SendGuards(Side side) {
    constexpr size_t Guards = 5;
    GeneralControl& intruder = GeneralOf(Other(side));
    const bool mayAllCome = m_areAllCalled[side] || IsAlone(*intruder.m_generalInfo);
    const bool mayMoreCome = mayAllCome || !m_hasGuards[side];
    Soldiers guards;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const bool stands = soldier.State() == ManState::Idle, runs = soldier.State() == ManState::Run;
        const Ref<HumanEntity> target = soldier.GetTargetEnemy();
        const bool isFree = stands || m_areAllCalled[side] || !target || soldier.DistanceTo(*target) > EngagedUnits;
        if ((stands || runs) && (soldier.isGuard || (mayMoreCome && isFree && !soldier.KeepsAway())))
            guards.push_back(soldier);
    });
    const auto distance = [&](Ref<SoldierControl> man) { return man->DistanceTo(intruder); };
    std::ranges::stable_sort(guards, {}, distance);
    if (!mayAllCome && guards.size() > Guards) guards.resize(Guards);
    for (Ref<SoldierControl> man : guards) man->SetGuard(intruder);
    m_hasGuards[side] |= !guards.empty();
}

// They do again what the army does.
void WarField::DismissGuards(Side side) {
    m_areAllCalled[side] = m_hasGuards[side] = false;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        if (soldier.State() == ManState::Magic || !std::exchange(soldier.isGuard, false) || soldier.isEscape) return;
        GeneralOf(side).armyAssaultFlag ? soldier.SetRun() : soldier.SetIdle();
    });
}

// Whoever rides through the enemy's men without enough of his own takes their blows, each of which holds him up.
void WarField::StrikeRider(Side side) const {
    constexpr float NearUnits = 60;
    constexpr int MostBlows = 2;
    GeneralControl& rider = GeneralOf(side);
    if (rider.State() != ManState::Run) return;
    for (int blow = std::min(CrowdAround(side, NearUnits), MostBlows); blow > 0; --blow)
        rider.OnDamage(0, SoldierDamage);
}

// Those who charge at him close in on an enemy who is all but alone, the nearest first, ring after ring.
void WarField::HemIn(Side side, HumanEntity& enemy) const {
    constexpr float FirstRing = 44, NextRing = 26, UnitsPerMan = 36;
    const bool isGeneral = enemy.manType == ManType::General;
    Soldiers men;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const bool seeksRoom = soldier.runState == SoldierControl::Scattering && !soldier.KeepsAway();
        if (soldier.State() == ManState::Run && seeksRoom) soldier.SetRun();
        const bool charges = soldier.isRunning && !soldier.isEscape && soldier.runState == SoldierControl::Advancing;
        if (charges && soldier.GetTargetEnemy().Get() == &enemy) men.push_back(soldier);
    });
    if (men.empty() || (men.size() == 1 && !isGeneral)) return; // a fair fight
    std::ranges::stable_sort(men, {}, [&](Ref<SoldierControl> man) { return man->DistanceTo(enemy); });
    // If he ran on, all would drift along with him.
    if (!isGeneral && enemy.State() == ManState::Run && men.front()->DistanceTo(enemy) < FirstRing + NextRing)
        enemy.ChangeState(ManState::Idle);
    // In front of him they leave room for their own general.
    const bool isInDuel = isGeneral && leftGeneral->DistanceTo(*rightGeneral) < DuelUnits;
    const float arc = isInDuel ? Radians(235) : Radians(360);
    float radius = FirstRing;
    for (std::span<Ref<SoldierControl>> rest = men; !rest.empty(); radius += NextRing) {
        const size_t count = std::min(rest.size(), size_t(arc * radius / UnitsPerMan));
        FormRing(side, enemy, rest.first(count), radius, arc);
        rest = rest.subspan(count);
    }
}
