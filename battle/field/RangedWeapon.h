#pragma once
#include "battle/rules/Side.h"
#include "engine/Object.h"

struct DataForce;

// An arrow. It flies straight along its row and strikes the first enemy there.
class RangedWeapon : public Component {
public:
    void Init(Side side, Side direction, Vec3 from);

    std::string force; // the archer's troop kind

private:
    void Step() override;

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
