/*
 * Works out what a single blow or spell does, from a Threat and from rolls that the caller has
 * drawn; only RollBlow draws for itself. A thing happens when its roll lies below its chance. The
 * kill flags and the count of soldiers hit belong to the caller, who must hand in the same ones
 * throughout a battle for their limits to hold.
 */
#include "battle/rules/Damage.h"

#include "core/Random.h"

#include <algorithm>

namespace {

// One point for each full 10000 of defence: 35000 gives 3.
int WallBonus(const Threat& threat, int most) {
    return std::clamp(threat.cityDefense / 10000, 0, most);
}

// Percent.
int KillChanceOfBlow(int strengthLead) {
    return strengthLead > 100 ? 20 : strengthLead > 50 ? 10 : strengthLead > 20 ? 5 : 0;
}

// The divisor falls as the lead grows, so the bonus jumps at 50 and 100: 49 gives 4, 50 gives 6,
// 99 gives 12, 100 gives 20.
int MagicBonus(int intellectLead) {
    return intellectLead < 10 ? 0 : intellectLead / (intellectLead >= 100 ? 5 : intellectLead >= 50 ? 8 : 10);
}

} // namespace

int BlowChance(int strengthLead) {
    return 61 + std::clamp(strengthLead, -20, 20);
}

int KillChanceOfMagic(int intellectLead) {
    return intellectLead >= 100  ? 20
           : intellectLead >= 70 ? 15
           : intellectLead >= 50 ? 10
           : intellectLead >= 10 ? 7
                                 : 0;
}

Wound WoundByGeneral(const Threat& threat, int damage, int roll, int killRoll, bool& isKillRolled) {
    if (roll >= BlowChance(threat.strengthLead)) return {};
    const bool mayKill = !threat.isGod && !isKillRolled && threat.allowsSeckill;
    // Spent by the first blow that lands from anyone but a god, even with the option off; a
    // parried one has returned before.
    isKillRolled |= !threat.isGod;
    if (mayKill && killRoll < KillChanceOfBlow(threat.strengthLead)) return {Wound::Kills};
    return {Wound::Hurts, damage + WallBonus(threat, 10)};
}

Wound WoundBySoldier(const Threat& threat, int roll) {
    if (roll < 30) return {};
    // Intellect 90 gives 40 / 20 + 1 = 3.
    const int drill = std::clamp((threat.intellect - 50) / 20 + 1, 1, threat.hasStrongSoldiers ? 10 : 5);
    return {Wound::Hurts, drill + threat.soldierStrength + threat.difficulty + WallBonus(threat, 3)};
}

Wound WoundByMagic(const Threat& threat, int damage, int roll, bool& isKillRolled) {
    const bool mayKill = !threat.isGod && !isKillRolled && threat.allowsSeckill;
    isKillRolled = true;
    if (roll >= KillChanceOfMagic(threat.intellectLead))
        return {Wound::Hurts, damage + MagicBonus(threat.intellectLead)};
    return mayKill ? Wound{Wound::Kills} : Wound{Wound::Hurts, damage};
}

// Never below 0, which would heal.
int RollBlow(int strength, bool isFront) {
    return std::max(0, strength / 12 + Random::Rules().Range(isFront ? 0 : -3, 3));
}

int AvoidChance(int edge) {
    return 50 + edge / 2;
}

int AvoidChanceOfMagic(int difficulty, int& soldiersHit, int soldiersAtStart) {
    if (difficulty != 2) return 0;
    if (soldiersHit > soldiersAtStart / 2) return 100;
    ++soldiersHit;
    return 0;
}

bool Avoids(int chance, int enemySoldierStrength, int roll) {
    return roll < chance - 10 * enemySoldierStrength;
}
