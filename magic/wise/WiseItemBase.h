#pragma once
#include "battle/rules/Side.h"
#include "engine/Describe.h"

#include <memory>

class GeneralInfo;

// One strategist's skill in one battle. What it does to strength, intellect and the two maximums, WiseControl undoes.
class WiseItemBase {
public:
    // Draws the skill's chance and applies it to the pair that WarControl names. An id without an effect succeeds.
    static std::shared_ptr<WiseItemBase> Apply(int id, ::Side side, int level);

    int ID = 0;
    ::Side Side = ::Side::None;
    int Level = 1; // 1 to 3; at any other, what depends on it is 0
    bool IsSuccess = true;
    bool RegainsHP = false, RegainsMP = false;

    // Each step of the fight.
    void Update();
    void UnInitialize();

private:
    float m_timeTick = 0; // towards the next point regained
};
DESCRIBE(WiseItemBase, Side, Level, IsSuccess, Update, UnInitialize)
using WiseItemPtr = std::shared_ptr<WiseItemBase>;

// What a general with so many HP has when this skill of his strategist's has begun the battle.
int HPWithSkill(int id, const GeneralInfo& own, int hp);

namespace WiseSkill {
constexpr int SecondMove = 3, Chaos = 15, Lesson = 21, Neutralise = 24;
} // namespace WiseSkill
