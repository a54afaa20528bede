/*
 * Makes a soldier, gives him his orders and settles the blows that he deals and takes. An order
 * sets what the run needs and then changes his state; Enter and Update carry it on from there.
 * CheckCanFight or RangeSolidersFightCheck puts him into Attack, where a cool-down leads to
 * PlayAnimationAttack; its timer m_blow then has Step call Strike, for an arrow or a blow along
 * his row. OnDamage is the other end of such a blow: he avoids it, loses a life or dies.
 */
#include "battle/men/SoldierControl.h"

#include "battle/WarControl.h"
#include "battle/field/RangedWeapon.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/ManBody.h"
#include "battle/rules/Pace.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/Clock.h"
#include "world/DataManager.h"
#include "world/Options.h"

namespace {

// Goes to the body's swing and to m_blow alike, so that the weapon is seen to land as Strike runs.
constexpr float BlowSeconds = 0.8f;

Shared<DataForce> KindNamed(const std::string& name) {
    auto kind = LuaDataManager::Force.Get(name);
    // Keeps m_forceData from ever being null, which Make and the range check rely on; the 2
    // becomes his timeCoolDown.
    if (!kind) kind = std::make_shared<DataForce>(DataForce{.ShortName = name, .AttackSpeed = 2});
    return kind;
}

} // namespace

SoldierControl& SoldierControl::Make(const std::string& forceName, Side side, Vec3 position, bool isCavalry) {
    auto& soldier = NewObject(forceName, position).AddComponent<SoldierControl>();
    const WarControl& war = WarControl::Instance();
    soldier.side = side;
    soldier.manType = ManType::Soldier;
    soldier.m_forceName = forceName;
    soldier.m_forceData = KindNamed(forceName);
    soldier.m_isCavalry = isCavalry;
    // With a bonus of 1, a rider starts at 3 and falls to the third blow that he does not avoid.
    soldier.life = (isCavalry ? 2 : 1) + (Options::Current().IsSoldier ? war.Wise[side].AddSoldierStrong : 0);
    soldier.timeCoolDown = soldier.m_forceData->AttackSpeed;
    soldier.m_body =
        ManBody::AddTo(soldier.Owner(), LookOfSoldier(*soldier.m_forceData, isCavalry, side, war.Liveries[side]));
    if (soldier.m_forceData->IsArchers) war.m_warScene->Arrows->Stock(*soldier.m_forceData);
    soldier.TakeStand();
    return soldier;
}

void SoldierControl::Step() {
    if (m_blow.Tick()) Strike();
    if (m_deathEnd.Tick()) LeaveField();
    HumanEntity::Step();
}

Ref<HumanEntity> SoldierControl::GetTargetEnemy() const {
    const HumanEntity* target = targetEnemy.Get();
    return target && target->IsOnField() ? targetEnemy : nullptr;
}

void SoldierControl::SetRun() {
    runState = Advancing;
    ChangeState(ManState::Run);
}

void SoldierControl::SetMovingBack() {
    if (IsDead()) return;
    runState = FallingBack;
    Face(side);
    ChangeState(ManState::Run);
}

void SoldierControl::SetRandomRun(Vec3 around, bool isLasting) {
    if (IsDead()) return;
    // At the default range of 100 he gets a spot up to 100 units off along x and 50 along z, held
    // one unit inside the bounds.
    const auto scattered = [](float middle, float range, float bound) {
        return std::clamp(middle + Utility::RandomFloat(-range, range), 1 - bound, bound - 1);
    };
    runState = Scattering;
    isOnRandomRun = isLasting;
    // Keeps the middle, not the spot drawn, so that lasting runs do not drift away from it.
    randomRunPos = around;
    targetPosition = {scattered(around.x, randomRunRange, MAN_POS_MAX_X), Position().y,
                      scattered(around.z, randomRunRange / 2, MAN_POS_MAX_Z)};
    Face(targetPosition.x > Position().x ? Side::Right : Side::Left);
    ChangeState(ManState::Run);
}

// While the flag stands, Enter turns a Run into Magic; Update clears it when the lock has run out.
void SoldierControl::SetOnMagicLock() {
    m_isMagicLock = true;
    ChangeState(ManState::Magic);
}

// Facing is settled before SetFight, since Strike hits only that way. With enemies on both sides
// he turns right; one found only in the nearest cell of a reach leaves his facing alone.
bool SoldierControl::CheckCanFight() {
    const Grid& grid = WarControl::Instance().Cells();
    const Span left = Grid::Reach(Location(), Side::Left, hitDistance1);
    const Span right = Grid::Reach(Location(), Side::Right, hitDistance1);
    if (!grid.HoldsEnemyOf(side, {left.first, right.last, locationY})) return false;
    if (grid.HoldsEnemyOf(side, {right.first + 1, right.last, locationY}))
        Face(Side::Right);
    else if (grid.HoldsEnemyOf(side, {left.first, left.last - 1, locationY}))
        Face(Side::Left);
    SetFight();
    return true;
}

void SoldierControl::RangeSolidersFightCheck() {
    if (!m_forceData->IsArchers) return;
    if (timeRangeWeapon > 0) {
        timeRangeWeapon -= Time::Delta(Clock::Game);
        return;
    }
    // Capped while still a float, as one too large for an int must not be cast.
    const int sight = int(std::fmin(checkTargetDistance1 / LOCATION_STEP_X, Grid::Columns));
    // Nobody in sight sets no delay, so he looks again at the next call; after a draw he waits 1
    // to 2 seconds, whether he shoots or not.
    if (!WarControl::Instance().Cells().HoldsEnemyOf(side, Grid::Reach(Location(), Facing(), sight))) return;
    if (DrawPercent() > 60) {
        isRangeFight = true;
        SetFight();
    }
    timeRangeWeapon = Utility::RandomFloat(1, 2);
}

float SoldierControl::CoolDown() const {
    const HumanEntity* target = targetEnemy.Get();
    if (!target) return timeCoolDown;
    std::optional<int> edge;
    // Against anyone but a soldier the edge stays empty.
    if (const auto* soldier = dynamic_cast<const SoldierControl*>(target))
        edge = DataManager::GetForceAgainst(m_forceName, soldier->m_forceName);
    return SoldierCoolDown(timeCoolDown, edge, Options::Current().Difficulty(),
                           WarControl::Instance().Wise[side].AddSoldierStrong);
}

void SoldierControl::PlayAnimationAttack() {
    m_body->Swing(true, BlowSeconds);
    m_blow.Start(BlowSeconds);
    m_attackEnd.Start(SoldierAttackSeconds);
}

void SoldierControl::Strike() {
    if (State() != ManState::Attack) return;
    WarControl& war = WarControl::Instance();
    // The exchange uses up the order to shoot: the archer's next attack is a melee blow unless a
    // new check sets it again.
    if (m_forceData->IsArchers && std::exchange(isRangeFight, false))
        war.m_warScene->Arrows->SetRangedWeapon(side, Facing(), *m_forceData, Position());
    else
        war.OnSoliderHitChecking(side, m_forceName, Facing(), hitDistance1, locationX, locationY);
}

int SoldierControl::ChanceToAvoid(const std::string& force) const {
    WarControl& war = WarControl::Instance();
    if (force == ByMagic)
        return AvoidChanceOfMagic(Options::Current().Difficulty(), war.m_hitSoldier, war.m_maxSoldier);
    return AvoidChance(DataManager::GetForceAgainst(m_forceName, force));
}

bool SoldierControl::OnDamage(const std::string& force, Side dir, bool isFire) {
    if (IsDead() || !IsOnField()) return false;
    // Comes before the draw, so even a blow that he avoids sets him alight.
    if (isFire) SetOnFire();
    WarControl& war = WarControl::Instance();
    if (Avoids(ChanceToAvoid(force), war.Wise[Other(side)].AddSoldierStrength, DrawPercent())) {
        // Only a man in the middle of an attack parries visibly, and it costs him his own blow,
        // since Enter stops m_blow.
        if (State() != ManState::Attack) return false;
        war.m_warScene->ShowParry(Position());
        isParrying = true;
        timeTick = 0;
        ChangeState(ManState::Defense);
        return false;
    }
    war.m_warScene->ShowHit(Position(), false);
    m_body->Reel();
    if (--life > 0) return false;
    timeTick = 0;
    Face(Other(dir));
    war.Lost[side].men[war.NameOfAttacker(side, force)] += war.MenPerSoldier();
    // He must outlive his removal from the list: the change of state still needs him, and
    // m_deathEnd later calls LeaveField.
    war.RemoveSolider(this);
    ChangeState(ManState::Die);
    return true;
}
