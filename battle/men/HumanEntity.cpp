/*
 * Moves a man from state to state and brings him back to what he was doing when something held him
 * up. ChangeState is the one gate: it stores the state, sets the flags that go with it and then
 * calls the derived class's Enter. Step runs the countdowns, whose ends lead through Recover or
 * CarryOn to the next state. The flags isRunning and isEscape outlast a blow and decide which
 * state that is. What is seen of him is passed on to m_body.
 */
#include "battle/men/HumanEntity.h"

#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/ManBody.h"
#include "battle/rules/Pace.h"
#include "engine/Clock.h"
#include "engine/Tween.h"

#include <algorithm>

namespace {

// In the order of ManState: the index is cast to the enum and back, so "StatesHit" at index 3 is
// ManState::Hit.
constexpr std::string_view StateNames[] = {"StatesIdle",   "StatesRun",    "StatesDefense",
                                           "StatesHit",    "StatesEscape", "StatesDie",
                                           "StatesAttack", "StatesMagic",  "StatesMagicExtend"};
constexpr float BurnSeconds = 1.5f, PainSeconds = 0.5f;

} // namespace

bool Countdown::RunsOut() {
    constexpr float RoundingSeconds = 1e-4f;
    m_seconds -= Time::Delta(Clock::Unpaused);
    // Repeated subtraction can leave a crumb such as 0.00001, which would cost a whole further
    // step. It counts as nothing.
    if (m_seconds < RoundingSeconds) Stop();
    return !IsRunning();
}

Object& HumanEntity::NewObject(const std::string& name, Vec3 position) {
    Object& object = Object::Create(name, *WarControl::Instance().m_warScene->m_manRoot);
    object.SetPosition(position);
    return object;
}

void HumanEntity::TakeStand() {
    // His object was placed before he was there to note it, so this works out his cell.
    SetPosition(Position());
    Face(Other(side));
    ChangeState(ManState::Idle);
}

void HumanEntity::SetPosition(Vec3 position) {
    Owner().SetPosition(position);
    // Named with its class so that an override's additions do not run when he is merely put
    // somewhere.
    HumanEntity::CheckLocationState();
}

void HumanEntity::CheckLocationState() {
    locationX = Grid::ColumnOf(Position().x);
    locationY = Grid::RowOf(Position().z);
}

void HumanEntity::ChangeState(ManState state) {
    if (IsDead()) return;
    m_state = state;
    // The end of a broken blow must not cut short a later one.
    m_attackEnd.Stop();
    if (state == ManState::Run || state == ManState::Escape) isRunning = true;
    if (state == ManState::Escape) isEscape = true;
    if (state == ManState::Attack) m_hasSwung = false;
    // A second hit does not prolong the pain: struck at 0 and again at 0.3 seconds, he recovers at
    // 0.5.
    if (state == ManState::Hit && !m_painEnd.IsRunning()) m_painEnd.Start(PainSeconds);
    Enter(state);
    if (state == ManState::Defense) OnDefenseFinish();
}

std::string HumanEntity::GetStateName() const {
    return std::string(StateNames[int(m_state)]);
}

void HumanEntity::ChangeStateNamed(const std::string& name) {
    const auto found = std::ranges::find(StateNames, name);
    if (found == std::end(StateNames)) return Log::Error("ChangeState: stateName:" + name);
    ChangeState(ManState(found - StateNames));
}

void HumanEntity::SetIdle() {
    isRunning = false;
    ChangeState(ManState::Idle);
}

void HumanEntity::SetEscape() {
    // Checked here as well as in ChangeState, or a dead man would still turn round.
    if (IsDead()) return;
    Face(side);
    ChangeState(ManState::Escape);
}

void HumanEntity::Recover(ManState from) {
    if (m_state == from) isEscape ? SetEscape() : CarryOn();
}

void HumanEntity::OnAttackFinish() {
    if (m_state == ManState::Attack) CarryOn();
}

void HumanEntity::SetOnFire() {
    if (IsDead() || m_fireObject) return;
    m_fireObject = m_body->AddFlames();
    m_fireEnd.Start(BurnSeconds);
}

void HumanEntity::Step() {
    if (m_attackEnd.Tick()) OnAttackFinish();
    if (m_painEnd.Tick()) OnPainFinish();
    // AddFlames may have given none, while the countdown was started regardless.
    if (m_fireEnd.Tick() && m_fireObject) m_fireObject->Destroy();
}

std::string HumanEntity::GetCurrentAnimationName() const {
    return m_body->IsFinished() ? "" : m_body->Clip();
}

void HumanEntity::PlayAnimationWait() {
    m_body->Wait();
}

void HumanEntity::PlayAnimationWalk() {
    m_body->Walk();
}

void HumanEntity::Cheer() {
    m_body->Cheer();
}

void HumanEntity::RunTo(Vec3 place, float unitsASecond) {
    const Vec3 from = Position();
    Face(place.x > from.x ? Side::Right : Side::Left);
    PlayAnimationWalk();
    // Set after the walk has begun, since beginning a clip sets its own speed. At twice RUN_SPEED
    // the legs move twice as fast. The speed asked for must be above 0, as the length of the run
    // is divided by it.
    m_body->Speed = unitsASecond / RUN_SPEED;
    const auto apply = [this, from, place](float share) { Owner().MoveTo(Lerp(from, place, share)); };
    const auto stand = [this] {
        Face(Other(side));
        PlayAnimationWait();
        Cheer();
    };
    StartTween(this, {.seconds = (place - from).Length() / unitsASecond, .apply = apply, .done = {this, stand}});
}

void HumanEntity::PlayAnimationDeath() {
    m_body->Fall();
}
