#pragma once
#include "battle/men/HumanEntity.h"
#include "world/Pointers.h"

class AnimationComponent;
class SpriteRenderer;
struct DataMagic;
struct DataThingsGeneral;
struct DataThingsHorse;
struct DataThingsWeapon;

// A general on the field, or his aide. He strikes whoever comes near, ahead or behind. The computer's general also
// decides when to charge, ride out, cast and give up; the player's does so only while the battle fights itself, and
// never gives up.
class GeneralControl : public HumanEntity {
public:
    static GeneralControl& Make(const std::string& name, Side side, Vec3 position, bool isAide);

    std::string m_generalName;
    GeneralPtr m_generalInfo;
    bool isStopped = false;                         // by a man of his own just ahead
    bool isFighting = false;                        // in a blow of his own, which no hit breaks off
    bool isHitFront = false;                        // that blow goes forward
    bool armyAssaultFlag = false;                   // he has ordered the charge
    bool m_isRunBack = false;                       // the player's only: his flight ends at his own line
    bool m_isHitByMagic = false;                    // a spell hurts him once; whoever casts clears this at its end
    bool m_isCheck = false, m_isMagicCheck = false; // he has had his risk of an instant kill by a blow; by a spell

    // The battle has no use for these; scripts may.
    Ref<Object> m_weapon, m_horse;
    Ref<AnimationComponent> m_animWeapon, m_animHorse;
    Ref<SpriteRenderer> m_spriteWeapon, m_spriteHorse;
    Shared<DataThingsGeneral> m_animGeneralData;
    Shared<DataThingsWeapon> m_animWeaponData;
    Shared<DataThingsHorse> m_animHorseData;

    bool IsAide() const { return m_isAide; }
    // He flees, and not just back to his line.
    bool IsLeaving() const { return isEscape && !(side == Side::Right && m_isRunBack); }
    bool GetArmyAssaultFlag() const { return armyAssaultFlag; }

    void Update() override;
    void CheckLocationState() override;
    bool CheckCanFight() override { return isFighting; }
    void SetRun() override;
    // Back to his own line, where he waits.
    void SetRunBack();
    // He gives the sign.
    void SetArmyAssault();
    // What he would cast now, could he cast: what he likes best among all that he can pay for. May be none.
    using Suits = std::function<bool(const DataMagic&)>;
    Shared<const DataMagic> SpellAtHand(const Suits& suits = {}) const;
    // Casts that, if he may decide it himself.
    void CheckMagicRelease();

    // type: a DamageKind. False when he parries, or cannot be hurt now: while he casts, or once a general has fallen.
    bool OnDamage(int damage, int type, bool isFire = false);
    // Shows the mark of an instant kill, and answers the damage that it takes.
    int OnSecKill();

    void PlayAnimationAttack() override;
    void PlayAnimationSpell1();
    void PlayAnimationPain();
    void PlayAnimationShot1();

private:
    struct Spell {
        Shared<const DataMagic> magic;
        int cost = 0;
        std::optional<int> heals;
    };

    void Enter(ManState state) override;
    void Step() override;
    bool LookAlong(int direction);
    void Strike();
    void LearnSpells();
    bool ActsByHimself() const;
    bool DecidesForArmy() const { return !m_isAide && ActsByHimself(); }

    void StepIdle(float seconds);
    void OpenAttack();
    void StepAttack(float seconds);
    void StepRun(float seconds);
    bool IsBehindPartner() const;
    void StepEscape(float seconds);

    Wound WoundBy(int damage, int type);
    void NoteWound(int type, bool wasFelledAtOnce) const; // for the report
    void Fall();
    void EndDying();

    bool m_isAide = false;
    float m_speed = 0;
    std::vector<Spell> m_spells; // the one that he likes best first
    // Seconds that he has stood, or fought, towards his next decision, and after how many he takes it.
    float m_idleSeconds = 0, m_idleDelay = 0, m_attackSeconds = 0, m_attackDelay = 0;
};
