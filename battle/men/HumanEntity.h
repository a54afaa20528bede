#pragma once
#include "battle/rules/Damage.h"
#include "battle/rules/Grid.h"
#include "engine/Object.h"

class ManBody;

// A man's scale while he faces the way in which that side advances.
constexpr Vec3 SCALE_LEFT{-0.4f, 0.4f, 0.4f}, SCALE_RIGHT{0.4f, 0.4f, 0.4f};

enum class ManType { None, General, Soldier };

// Defense lasts no time: it only breaks off an attack. Magic: a general casts, a soldier is spellbound. MagicExtend: a
// general makes a special attack. Whoever puts a general into one of those two takes him out again.
enum class ManState { Idle, Run, Defense, Hit, Escape, Die, Attack, Magic, MagicExtend };

// A wait that a pause holds. It is no timer, so that hundreds of men need no memory for theirs.
class Countdown {
public:
    void Start(float seconds) { m_seconds = seconds; }
    void Stop() { m_seconds = 0; }
    bool IsRunning() const { return m_seconds > 0; }
    // Once a step. True in the step in which it runs out.
    bool Tick() { return IsRunning() && RunsOut(); }

private:
    bool RunsOut();

    float m_seconds = 0;
};

// A man on the field. He lives on his object until the battle's end.
class HumanEntity : public Component {
public:
    Side side = Side::None;
    ManType manType = ManType::None;
    bool isEscape = false;
    bool isRunning = false;           // he goes on after a fight
    int locationX = 0, locationY = 0; // his cell when his last step began

    Vec3 Position() const { return Owner().Position(); }
    void SetPosition(Vec3 position);
    Cell Location() const { return {locationX, locationY}; }
    float DistanceTo(const HumanEntity& other) const { return (other.Position() - Position()).Length(); }
    // The end of the field that he looks at.
    Side Facing() const { return Owner().Scale.x > 0 ? Side::Left : Side::Right; }
    void Face(Side end) { Owner().Scale = end == Side::Left ? SCALE_RIGHT : SCALE_LEFT; }
    // A dead man's body may still be seen when he has left.
    bool IsOnField() const { return !m_hasLeft; }

    ManState State() const { return m_state; }
    bool IsDead() const { return m_state == ManState::Die; }
    // Also to the present one, which begins anew. The dead stay dead.
    void ChangeState(ManState state);
    // By the names that scripts know: "StatesIdle". One that is none is logged.
    std::string GetStateName() const;
    void ChangeStateNamed(const std::string& name);
    // He runs or stands, as he did before he was held up.
    void CarryOn() { ChangeState(isRunning ? ManState::Run : ManState::Idle); }

    // His step in the battle's loop.
    virtual void Update() = 0;
    virtual void CheckLocationState();
    virtual bool CheckCanFight() = 0;
    void SetIdle();
    virtual void SetRun() = 0;
    void SetEscape();
    // Flames for a while; they do no harm.
    void SetOnFire();

    // Each does nothing unless he is in that state.
    void Recover(ManState from); // he carries on, or flees on
    void OnDefenseFinish() { Recover(ManState::Defense); }
    void OnPainFinish() { Recover(ManState::Hit); }
    void OnAttackFinish();

    void PlayAnimationWait();
    void PlayAnimationWalk();
    virtual void PlayAnimationAttack() = 0;
    void PlayAnimationDeath();
    void Cheer();
    // In a straight line, past everybody; there he turns to the enemy's end. For the eye only: after a battle.
    void RunTo(Vec3 place, float unitsASecond);
    void BackAnimation() { isRunning ? PlayAnimationWalk() : PlayAnimationWait(); }
    std::string GetCurrentAnimationName() const; // "" when it has come to its end

protected:
    static constexpr float EdgeX = 1088; // where he leaves the field

    // Under the scene's root of men.
    static Object& NewObject(const std::string& name, Vec3 position);
    // Once his body is there: he faces the enemy and waits.
    void TakeStand();
    virtual void Enter(ManState state) = 0;
    void Step() override;
    // Along x, towards the enemy or, below 0, away from him.
    void Advance(float units) { Owner().MoveTo(Position() + Vec3{Forward(side) * units, 0, 0}); }
    void LeaveField() { m_hasLeft = true; }
    // How far he is from the middle, into his own half.
    float Depth() const { return -Forward(side) * Position().x; }

    Ref<ManBody> m_body;
    float m_coolDown = 0; // seconds until the swing
    bool m_hasSwung = false;
    Countdown m_blow, m_attackEnd, m_painEnd, m_deathEnd;

private:
    ManState m_state = ManState::Idle;
    bool m_hasLeft = false;
    Ref<Object> m_fireObject;
    Countdown m_fireEnd;
};
