// What a general does in each of his states.
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/rules/Pace.h"
#include "core/Numbers.h"
#include "engine/Clock.h"
#include "world/GeneralInfo.h"

namespace {

constexpr float DyingSeconds = 3;
constexpr float NearEnemyUnits = 600;        // he does not wait with the charge
// Between these two distances nobody moves: StepRun closes a wider gap and pushes the generals
// apart from a narrower one.
constexpr float LeastGap = 32, MostGap = 35; // between two generals who fight
constexpr float PartnerGap = 60, OwnLineX = 1000;

} // namespace

// ChangeState has stored the new state before it calls this. So a man who turns idle with isEscape
// still set can be sent on to Escape from here, through a second, nested ChangeState.
void GeneralControl::Enter(ManState state) {
    switch (state) {
    case ManState::Idle:
        if (isEscape) return SetEscape();
        m_idleDelay = Utility::RandomInt(8, 15);
        return PlayAnimationWait();
    case ManState::Escape:
        isStopped = false; // by a man who is behind him now
        return PlayAnimationWalk();
    case ManState::Run: return PlayAnimationWalk();
    case ManState::Hit: return PlayAnimationPain();
    case ManState::Attack:
        m_attackDelay = Utility::RandomInt(2, 5);
        m_coolDown = GeneralCoolDown(m_generalInfo->Strength);
        return PlayAnimationWait();
    case ManState::Die: m_deathEnd.Start(DyingSeconds); return PlayAnimationDeath();
    default: return;
    }
}

void GeneralControl::Update() {
    if (!IsOnField()) return;
    CheckLocationState();
    CheckMagicRelease();
    const float seconds = Time::Delta(Clock::Game);
    // Read after CheckMagicRelease, so that a cast which changes his state there already counts in
    // this step.
    switch (State()) {
    case ManState::Idle: return StepIdle(seconds);
    case ManState::Run: return StepRun(seconds);
    case ManState::Attack: return StepAttack(seconds);
    case ManState::Escape: return StepEscape(seconds);
    default: return;
    }
}

// The computer's, and the player's while the battle fights itself. His first decision sends the army, each later one
// himself.
void GeneralControl::StepIdle(float seconds) {
    WarControl& war = WarControl::Instance();
    if (isFighting || !DecidesForArmy() || war.Phase() != WarPhase::Running) return;
    m_idleSeconds += seconds;
    // Before the charge is ordered, a near enemy cuts the wait short: with a delay of 12 seconds
    // and the enemy 580 units off, he decides at once, even after 3 seconds.
    const bool isEager = !armyAssaultFlag && m_generalInfo->Men() > 0 && m_generalInfo->CurHP() >= 30 &&
                         DistanceTo(war.GeneralOf(Other(side))) < NearEnemyUnits;
    if (m_idleSeconds < m_idleDelay && !isEager) return;
    m_idleSeconds = 0;
    // The exchange answers the old value, so the first decision sets the flag and goes to
    // OpenAttack, and later ones fall through to the ride.
    if (!std::exchange(armyAssaultFlag, true)) return OpenAttack();
    if (const Ref<GeneralControl> aide = war.AideOf(side)) aide->SetRun();
    SetRun();
}

void GeneralControl::OpenAttack() {
    WarControl& war = WarControl::Instance();
    const GeneralControl& enemy = war.GeneralOf(Other(side));
    if (side == Side::Left && GivesUp(*m_generalInfo, *enemy.m_generalInfo) && enemy.State() != ManState::Escape)
        return war.SetArmyEscape(side);
    m_idleDelay = RollRideOutDelay(*m_generalInfo, *enemy.m_generalInfo);
    // Without men there is nobody to send. StepIdle has set armyAssaultFlag all the same, so after
    // the delay just rolled his next decision is to ride out.
    if (m_generalInfo->Men() > 0) war.SetArmyAssault(side);
}

void GeneralControl::StepAttack(float seconds) {
    if (!m_hasSwung && (m_coolDown -= seconds) < 0) {
        m_hasSwung = true;
        bool isSpecial = false;
        BattlePorts::Instance().trySpecialAttack(side, isSpecial);
        if (!isSpecial)
            PlayAnimationAttack();
        else if (State() == ManState::Attack) // an aide's swing has begun his general's special attack
            CarryOn();
    }

    // Caught before he has sent his army, he calls it.
    WarControl& war = WarControl::Instance();
    if (armyAssaultFlag || isEscape || !DecidesForArmy() || war.Phase() != WarPhase::Running) return;
    // Seconds count only while he is still in Attack; the swing above may have put him into
    // another state.
    if (State() != ManState::Attack || (m_attackSeconds += seconds) < m_attackDelay) return;
    armyAssaultFlag = true;
    if (m_generalInfo->Men() == 0) return;
    // The flag is set by now, so his next idle decision is the ride and not a second charge.
    ChangeState(ManState::Idle);
    war.SetArmyAssault(side);
}

void GeneralControl::StepRun(float seconds) {
    if (isStopped || IsBehindPartner()) return PlayAnimationWait();
    const WarControl& war = WarControl::Instance();
    const float gap = war.rightGeneral->Position().x - war.leftGeneral->Position().x;
    gap > MostGap ? PlayAnimationWalk() : PlayAnimationWait();
    if (gap > MostGap) Advance(m_speed * seconds);
    // At a gap of 30 each advances (30 - 32) / 2 = -1, one unit backwards, and they stand 32
    // apart. An aide's step measures the generals' gap too, not his own.
    if (gap < LeastGap)
        for (Side each : BothSides) war.GeneralOf(each).Advance((gap - LeastGap) / 2);
}

bool GeneralControl::IsBehindPartner() const {
    const WarControl& war = WarControl::Instance();
    const GeneralControl* partner = m_isAide ? &war.GeneralOf(side) : war.AideOf(side).Get();
    // Positive when the partner is further forward. At depths 250 and 200 the rear man gets 50 and
    // waits, the front man gets -50 and goes on, so the two never wait for each other.
    const float gap = partner && partner->IsOnField() ? Depth() - partner->Depth() : 0;
    return gap > 0 && gap < PartnerGap;
}

void GeneralControl::StepEscape(float seconds) {
    PlayAnimationWalk();
    Advance(-RUN_SPEED * seconds);
    if (!IsLeaving()) {
        if (Depth() < OwnLineX) return;
        // Both must be cleared before SetIdle, or Enter would see isEscape and send him fleeing
        // again.
        m_isRunBack = isEscape = false;
        Face(Other(side));
        return SetIdle();
    }
    if (Depth() < EdgeX) return;
    // From the next step on Update returns at once for him.
    LeaveField();
    Owner().SetActive(false);
    // Over a fallen enemy he has won all the same.
    if (WarControl& war = WarControl::Instance(); !m_isAide && !war.IsDecided()) war.OnWarResult(side, true);
}
