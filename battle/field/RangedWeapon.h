#pragma once
#include "battle/rules/Side.h"
#include "engine/Object.h"

struct DataForce;
class ArrowFlight;

// An arrow. It flies straight along its row and strikes the first enemy there. What is seen is a volley, in an arc that
// comes down where that enemy stood.
class RangedWeapon : public Component {
public:
    void Init(Side side, Side direction, Vec3 from);

    std::string force; // the archer's troop kind
    Ref<ArrowFlight> Shown;

private:
    void Step() override;
    float UnitsToEnemy() const;

    Side m_side = Side::None, m_direction = Side::None;
    float m_startX = 0;
};

// The arrows of a battle. A spent one is shot again, so that a volley makes nothing new.
class RangedWeaponCreator : public Component {
public:
    // One for each archer is about enough.
    RangedWeapon& Stock(const DataForce& kind);
    void SetRangedWeapon(Side side, Side direction, const DataForce& kind, Vec3 from);

private:
    std::vector<Ref<RangedWeapon>> m_arrows;
};
