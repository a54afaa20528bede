#include "campaign/rules/Duels.h"

#include "core/Random.h"
#include "world/GamePublic.h"
#include "world/Victory.h"

namespace {

constexpr int LuckBelow = 20;
constexpr int BeatenPoints = 2, LeastWinnerHP = 15;

int EscapeChance(const GeneralInfo& general) {
    return 50 + 10 * (HasRealmToFleeTo(general) ? RulerSpeed : HorseSpeed(general)) - 20 * general.Escape;
}

// With his horsemen first, then his foot, his MP and his HP.
void Pay(GeneralInfo& winner, int damage) {
    if (6 * winner.KnightCur() >= damage) return winner.SetKnightCur(winner.KnightCur() - damage / 6);
    damage -= 6 * winner.KnightCur();
    winner.SetKnightCur(0);
    if (3 * winner.SoldierCur() >= damage) return winner.SetSoldierCur(winner.SoldierCur() - damage / 3);
    damage -= 3 * winner.SoldierCur();
    winner.SetSoldierCur(0);
    if (winner.CurMP() / 2 >= damage) return winner.SetCurMP(winner.CurMP() - 2 * damage);
    damage -= winner.CurMP() / 2;
    winner.SetCurMP(0);
    winner.SetCurHP(std::max(winner.CurHP() - damage, LeastWinnerHP));
}

int DrawScore(const GeneralInfo& general) {
    return DuelPower(general) + Random::Rules().Range(0, LuckBelow);
}

} // namespace

int DuelPower(const GeneralInfo& general) {
    return general.CurHP() + 3 * general.SoldierCur() + 4 * general.KnightCur() + 2 * general.Strength +
           general.CurMP() / 2;
}

bool IsHealthy(const GeneralInfo& general) {
    return general.CurHP() > general.BaseHP / 2;
}

void SettleDuel(GeneralInfo& winner, GeneralInfo& loser, int loserScore) {
    if (World::Current().IsTournament()) return;
    ++winner.DPWin;
    ++loser.DPLose;
    loser.SetKnightCur(0);
    loser.SetSoldierCur(0);
    loser.SetCurHP(BeatenPoints);
    loser.SetCurMP(BeatenPoints);
    if (!GamePublic::Instance().IsGod(loser.King())) FleeOrBeTaken(loser, EscapeChance(loser), winner);
    LearnFromVictory(winner);
    Pay(winner, loserScore);
}

bool FightDuels(const Names& attackers, const Names& defenders) {
    const DataManager& registry = DataManager::Instance();
    for (size_t i = 0, j = 0; i < attackers.size();) {
        if (j == defenders.size()) return true;
        const GeneralPtr attacker = registry.GetGeneralInfo(attackers[i]);
        const GeneralPtr defender = registry.GetGeneralInfo(defenders[j]);
        if (!attacker || !defender) return bool(attacker);
        const int attack = DrawScore(*attacker), defence = DrawScore(*defender);
        if (attack > defence) {
            SettleDuel(*attacker, *defender, defence);
            ++j;
        } else {
            SettleDuel(*defender, *attacker, attack);
            ++i;
        }
    }
    return false;
}
