#include "campaign/rules/Duels.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/GamePublic.h"

namespace {

constexpr int LuckBelow = 20;
constexpr int BeatenPoints = 2, LeastWinnerHP = 15;
constexpr int RulerSpeed = 6; // while he has a city to flee to

int FlightSpeed(const GeneralInfo& general) {
    const KingPtr force = DataManager::Instance().GetKingInfo(general.Name);
    if (general.IsRuler() && force && !force->Citys.empty()) return RulerSpeed;
    const auto horse = LuaDataManager::Item.Get(general.Horse);
    return horse ? Utility::GetDataInt(horse->Speed) : 0;
}

void FleeOrBeTaken(GeneralInfo& loser, const std::string& captor) {
    if (GamePublic::Instance().IsGod(loser.King())) return;
    if (Random::Rules().Range(0, 100) <= 50 + 10 * FlightSpeed(loser) - 20 * loser.Escape) {
        ++loser.Escape;
        return;
    }
    loser.SetPrisoner(captor);
    loser.Escape = 0;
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
    if (World::Current().IsTournament) return;
    ++winner.DPWin;
    ++loser.DPLose;
    loser.SetKnightCur(0);
    loser.SetSoldierCur(0);
    loser.SetCurHP(BeatenPoints);
    loser.SetCurMP(BeatenPoints);
    FleeOrBeTaken(loser, winner.King());
    winner.Experience +=
        (GeneralInfo::GetLevelExperience(winner.Level + 1) - GeneralInfo::GetLevelExperience(winner.Level)) / 2;
    winner.CheckIsLevelUp();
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
