#pragma once
#include "battle/men/HumanEntity.h"
#include "engine/Shared.h"

struct DataForce;

// One man of a troop kind, on foot or mounted. He fights along his row of the grid.
class SoldierControl : public HumanEntity {
public:
    // What hits him, where it is no troop kind.
    static inline const std::string ByGeneral, ByMagic = "-1";

    // He stands there, and is in no list until WarControl::AddSolider. A kind that the MOD lacks gets a stand-in.
    static SoldierControl& Make(const std::string& forceName, Side side, Vec3 position, bool isCavalry);

    enum RunState { Advancing, FallingBack, Scattering };

    int ID = 0;
    std::string m_forceName;
    Shared<DataForce> m_forceData; // never none
    bool m_isCavalry = false;
    int life = 1;               // hits that he can take
    bool m_isMagicLock = false; // spellbound

    int runState = Advancing;
    Vec3 targetPosition;        // where he scatters to
    Vec3 randomRunPos;          // the middle of that
    bool isOnRandomRun = false; // he keeps milling about there
    float randomRunRange = 100;

    Ref<HumanEntity> targetEnemy;
    float timeCoolDown = 0;            // seconds before a swing
    float hitDistance = 48;            // units
    int hitDistance1 = 4;              // cells
    float checkTargetDistance1 = 1000; // an archer's sight
    float timeRangeWeapon = 0;         // seconds until he looks again
    bool isRangeFight = false;         // the coming attack is a shot

    // The battle has no use for these; scripts may.
    bool isParrying = false; // he has parried a blow
    bool isFighting = false, hadCheckAttack = false, isOnFightPosition = false;
    int dieBodyStep = 0, targetLocationX = 0, targetLocationY = 0;
    float timeTick = 0;
    Vec3 deadBodyOffset{0, 50, 0};

    void Update() override;
    // He turns on an enemy within reach.
    bool CheckCanFight() override;
    void RangeSolidersFightCheck();
    void SetFight() { ChangeState(ManState::Attack); }
    void SetRun() override;
    void SetMovingBack();
    void SetRandomRun(Vec3 around, bool isLasting);
    void SetOnMagicLock();
    void SetTargetEnemy(Ref<HumanEntity> target) { targetEnemy = target; }
    // None once he has left the field.
    Ref<HumanEntity> GetTargetEnemy() const;

    // force: the attacker's troop kind, ByGeneral or ByMagic. dir: where the blow goes. True when he dies of it.
    bool OnDamage(const std::string& force, Side dir, bool isFire = false);

    void PlayAnimationAttack() override;

private:
    void Enter(ManState state) override;
    void Step() override;
    float CoolDown() const;
    void Strike();
    int ChanceToAvoid(const std::string& force) const;

    void StepRun(float units);
    void March(float units);
    bool CloseIn(const HumanEntity& target, float units);
    bool MayFight(const HumanEntity& target) const;
    bool MoveTowards(Vec3 goal, float units);
    void StepEscape(float units);

    float m_lockSeconds = 0;
};
