// What a soldier does in each of his states.
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Pace.h"
#include "engine/Clock.h"

#include <algorithm>

namespace {

constexpr float LockSeconds = 5, DyingSeconds = 2.1f;
// Measured by Depth, which falls as he advances: he marches on until -900 and falls back until
// 1000.
constexpr float MarchLimitX = 900, FallBackLimitX = 1000;
constexpr float NearUnits = 100;  // a target less far ahead is closed in on
constexpr float CrowdUnits = 200; // so near a place that is taken, he looks for room where he is

} // namespace

// Stopping m_blow first means that a swing broken off by a new state never lands.
void SoldierControl::Enter(ManState state) {
    m_blow.Stop();
    switch (state) {
    case ManState::Idle: return PlayAnimationWait();
    case ManState::Run: return m_isMagicLock ? ChangeState(ManState::Magic) : PlayAnimationWalk();
    case ManState::Escape: return PlayAnimationWalk();
    case ManState::Attack: m_coolDown = CoolDown(); return PlayAnimationWait();
    case ManState::Magic: m_lockSeconds = LockSeconds; return PlayAnimationWait();
    case ManState::Die: m_deathEnd.Start(DyingSeconds); return PlayAnimationDeath();
    default: return;
    }
}

void SoldierControl::Update() {
    CheckLocationState();
    const float seconds = Time::Delta(Clock::Game);
    switch (State()) {
    case ManState::Idle:
        if (!CheckCanFight()) RangeSolidersFightCheck();
        return;
    case ManState::Run: return StepRun(RUN_SPEED * seconds);
    case ManState::Escape: return StepEscape(RUN_SPEED * seconds);
    case ManState::Attack:
        // Testing m_hasSwung first keeps him from starting the swing anew at each step while
        // Attack lasts.
        if (m_hasSwung || (m_coolDown -= seconds) >= 0) return;
        m_hasSwung = true;
        return PlayAnimationAttack();
    case ManState::Magic:
        // The lock runs down only while the battle is running; in other phases it stands still.
        if (WarControl::Instance().Phase() != WarPhase::Running || (m_lockSeconds -= seconds) >= 0) return;
        // Must come before CarryOn, or a Run would lead straight back to Magic for another five
        // seconds.
        m_isMagicLock = false;
        return CarryOn();
    default: return;
    }
}

void SoldierControl::StepRun(float units) {
    if (runState == FallingBack) return Advance(-std::min(units, FallBackLimitX - Depth()));
    if (runState == Scattering && MoveTowards(targetPosition, units))
        return isOnRandomRun ? SetRandomRun(randomRunPos, true) : SetRun();
    if (runState != Advancing) return;
    // On arrival SetRun brings him back here, so he roams from one spot to the next.
    if (WarControl::Instance().Phase() == WarPhase::Dead) return SetRandomRun(Position(), false);

    targetEnemy = GetTargetEnemy();
    const HumanEntity* target = targetEnemy.Get();
    // With Forward 1 and himself at x 0, he marches for a target at 150 but closes in on one at
    // 60, and also on one at -300, behind him.
    if (!target || Forward(side) * (target->Position().x - Position().x) >= NearUnits)
        March(units);
    else if (!CloseIn(*target, units))
        return;
    RangeSolidersFightCheck();
}

void SoldierControl::March(float units) {
    Face(Other(side));
    Advance(std::min(units, MarchLimitX + Depth()));
}

// False when his place beside the target is taken.
bool SoldierControl::CloseIn(const HumanEntity& target, float units) {
    const Vec3 from = Position(), aim = target.Position();
    // One column short of his reach, on the side he comes from, and in the target's row, since he
    // hits only along his own.
    Vec3 goal{aim.x + (from.x > aim.x ? 1 : -1) * (hitDistance - LOCATION_STEP_X), from.y, aim.z};
    // His own presence does not count, or he could never settle there.
    if (const HumanEntity* there = WarControl::Instance().Cells().At(Grid::CellOf(goal)).Get();
        there && there != this) {
        SetRandomRun((goal - from).Length() < CrowdUnits ? from : goal, false);
        return false;
    }
    goal.x = std::clamp(goal.x, -MarchLimitX, MarchLimitX);
    const bool hasArrived = MoveTowards(goal, units);
    if (Position().x != from.x) Face(Position().x > from.x ? Side::Right : Side::Left);
    if (hasArrived && MayFight(target))
        CheckCanFight();
    else if (hasArrived)
        SetRandomRun(goal, false);
    return true;
}

// A general may be struck from behind, or from the front while the generals are more than
// DuelUnits apart. With Forward 1 and the general at x 100, a soldier at 140 is past him by 40 and
// may strike; one exactly level may not.
bool SoldierControl::MayFight(const HumanEntity& target) const {
    if (target.manType != ManType::General) return true;
    const WarControl& war = WarControl::Instance();
    const float past = Forward(side) * (Position().x - target.Position().x);
    return past > 0 || (past < 0 && war.leftGeneral->DistanceTo(*war.rightGeneral) > DuelUnits);
}

// True when he stands on the goal.
bool SoldierControl::MoveTowards(Vec3 goal, float units) {
    const Vec3 way = goal - Position();
    // Also covers a goal that he already stands on, where the division below would be by zero.
    const bool arrives = way.Length() <= units;
    Owner().MoveTo(arrives ? goal : Position() + way * (units / way.Length()));
    return arrives;
}

void SoldierControl::StepEscape(float units) {
    Advance(-units);
    // Unlike falling back, flight has no limit short of the edge; there he counts among the
    // losses, though alive.
    if (Depth() < EdgeX) return;
    LeaveField();
    Owner().SetActive(false);
    WarControl& war = WarControl::Instance();
    war.Lost[side].men[Losses::Flight] += war.MenPerSoldier();
    war.RemoveSolider(this);
}
