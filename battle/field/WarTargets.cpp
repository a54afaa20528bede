// Whom the soldiers go for.
#include "battle/field/WarField.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "world/Options.h"

// Works in two passes. The first gives each running soldier a target, and the second, left out on
// Easy, may swap it for the enemy general. The order matters, because the second pass measures
// against the target the first has set.
void WarField::Retarget() {
    for (Side side : BothSides)
        Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
            if (soldier.State() == ManState::Run) ChooseTarget(soldier);
        });
    if (Options::Current().Difficulty() == Options::Easy) return;
    for (Side side : BothSides)
        Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
            // Left soldiers turn to a near general in whatever state they are, right ones only
            // while they run.
            if (side == Side::Left || soldier.State() == ManState::Run) PreferNearGeneral(soldier);
        });
}

void WarField::ChooseTarget(SoldierControl& soldier) const {
    constexpr float EngagedUnits = 96; // from an enemy with whom he is busy
    const Side enemy = Other(soldier.side);
    // With no enemy soldiers left, a living aide is the next target, then the general himself.
    if (SoldiersOf(enemy).empty()) {
        const Ref<GeneralControl> aide = AideOf(enemy);
        return soldier.SetTargetEnemy(aide && !aide->IsDead() ? *aide : GeneralOf(enemy));
    }
    if (const Ref<HumanEntity> target = soldier.GetTargetEnemy()) {
        const bool isWorthIt = target->manType == ManType::Soldier && !target->IsDead();
        if (!isWorthIt) soldier.SetTargetEnemy(nullptr);
        if (soldier.DistanceTo(*target) < EngagedUnits) return;
    }
    // A random enemy is the last resort: when the grid finds nobody, a target he still has is
    // kept, however far off.
    if (const std::optional<Cell> found = m_grid.FindTarget(soldier.side, soldier.Location()))
        soldier.SetTargetEnemy(m_grid.At(*found));
    else if (!soldier.GetTargetEnemy())
        soldier.SetTargetEnemy(GetRandomSolider(enemy));
}

void WarField::PreferNearGeneral(SoldierControl& soldier) const {
    constexpr float NearerUnits = 100;
    GeneralControl& general = GeneralOf(Other(soldier.side));
    const Ref<HumanEntity> target = soldier.GetTargetEnemy();
    // The general wins if he is less than 100 units farther off than the target. With the target
    // at 50, a general at 140 is left alone if the gap is 100 or more, so he must be nearer than
    // the target by over 100: target 250, general 140 switches, general 160 does not.
    if (!target || soldier.DistanceTo(*target) - NearerUnits > soldier.DistanceTo(general))
        soldier.SetTargetEnemy(general);
}
