/*
 * Settles a war as a chain of duels, by the same rules for real generals and for copies.
 * FightInTurn is the one loop for both; the overloads of DrawScore and Settle choose what a duel
 * does. With copies it only changes their figures. With generals it goes through SettleDuel, which
 * also counts wins, lets the loser flee or be taken and teaches the winner.
 */
#include "campaign/rules/Duels.h"

#include "core/Random.h"
#include "world/GamePublic.h"
#include "world/Victory.h"

namespace {

constexpr int BeatenPoints = 2, LeastWinnerHP = 15;

// Loads the general's figures into a Duelist, changes them there and writes back all but strength,
// so the costs are reckoned in one place for both.
template<class... Figures> void Alter(GeneralInfo& general, void (Duelist::*change)(Figures...), Figures... figures) {
    Duelist state(general);
    (state.*change)(figures...);
    general.SetKnightCur(state.knights);
    general.SetSoldierCur(state.soldiers);
    general.SetCurMP(state.mp);
    general.SetCurHP(state.hp);
}

int DrawScore(const Duelist& duelist, Random& lots) {
    return duelist.DrawScore(lots);
}

int DrawScore(const GeneralPtr& general, Random& lots) {
    return Duelist(*general).DrawScore(lots);
}

void Settle(Duelist& winner, Duelist& loser, int loserScore) {
    if (World::Current().IsTournament()) return;
    winner.Pay(loserScore);
    loser.Fall();
}

void Settle(const GeneralPtr& winner, const GeneralPtr& loser, int loserScore) {
    SettleDuel(*winner, *loser, loserScore);
}

template<class Fighter>
bool FightInTurn(std::vector<Fighter>& attackers, std::vector<Fighter>& defenders, Random& lots) {
    auto defender = defenders.begin();
    for (Fighter& attacker : attackers) {
        while (true) {
            // Asked before each duel, so the attacker who beats the last defender wins at once.
            // Against no defenders the first attacker wins; without attackers the answer is false.
            if (defender == defenders.end()) return true;
            const int attack = DrawScore(attacker, lots), defence = DrawScore(*defender, lots);
            if (attack <= defence) {
                Settle(*defender, attacker, attack);
                break;
            }
            // The beaten defender is settled and passed over, while the same attacker goes on with
            // what he has left.
            Settle(attacker, *defender++, defence);
        }
    }
    return false;
}

// A side has lost when its turn comes to a name that the registry doesn't know.
std::vector<GeneralPtr> KnownOf(const Names& names) {
    std::vector<GeneralPtr> generals;
    for (const std::string& name : names) {
        const GeneralPtr general = DataManager::Instance().GetGeneralInfo(name);
        if (!general) break;
        generals.push_back(general);
    }
    return generals;
}

// He gets away on a roll of 0 to 99 that is at most this.
int ChanceToFlee(const GeneralInfo& beaten) {
    // With a speed of 3 and an Escape of 1 this is 50 + 30 - 20 = 60.
    return 50 + 10 * (HasRealmToFleeTo(beaten) ? RulerSpeed : HorseSpeed(beaten)) - 20 * beaten.Escape;
}

} // namespace

Duelist::Duelist(const GeneralInfo& general)
    : hp(general.CurHP()), mp(general.CurMP()), soldiers(general.SoldierCur()), knights(general.KnightCur()),
      strength(general.Strength) {}

int Duelist::Power() const {
    return hp + 3 * soldiers + 4 * knights + 2 * strength + mp / 2;
}

int Duelist::DrawScore(Random& lots) const {
    return Power() + lots.Range(0, LuckBelow);
}

// Each horseman takes 6 of the damage and each foot soldier 3, rounded in the winner's favour. Of
// 100, ten horsemen take 60; the other 40 cost 40 / 3 = 13 of twenty foot. MP pays at two for one,
// and HP stops at 15, so a victory never kills.
void Duelist::Pay(int damage) {
    if (6 * knights >= damage) return void(knights -= damage / 6);
    damage -= 6 * std::exchange(knights, 0);
    if (3 * soldiers >= damage) return void(soldiers -= damage / 3);
    damage -= 3 * std::exchange(soldiers, 0);
    if (mp / 2 >= damage) return void(mp -= 2 * damage);
    damage -= std::exchange(mp, 0) / 2;
    hp = std::max(hp - damage, LeastWinnerHP);
}

void Duelist::Fall() {
    soldiers = knights = 0;
    hp = mp = BeatenPoints;
}

int DuelPower(const GeneralInfo& general) {
    return Duelist(general).Power();
}

bool IsHealthy(const GeneralInfo& general) {
    return general.CurHP() > general.BaseHP / 2;
}

bool IsHurt(const GeneralInfo& general) {
    // Multiplied out, so nothing is rounded away: of 100, 66 is hurt (198 < 200) and 67 is not.
    return 3 * general.CurHP() < 2 * general.BaseHP;
}

void SettleDuel(GeneralInfo& winner, GeneralInfo& loser, int loserScore) {
    if (World::Current().IsTournament()) return;
    ++winner.DPWin;
    ++loser.DPLose;
    Alter(loser, &Duelist::Fall);
    // Under a king who is a god, the loser is beaten down but is neither put to flight nor taken.
    if (!GamePublic::Instance().IsGod(loser.King())) FleeOrBeTaken(loser, ChanceToFlee(loser), winner);
    LearnFromVictory(winner);
    // Last, so the price comes off the figures that the winner has after learning.
    Alter(winner, &Duelist::Pay, loserScore);
}

bool FightDuels(const Names& attackers, const Names& defenders) {
    std::vector<GeneralPtr> attacking = KnownOf(attackers), defending = KnownOf(defenders);
    return FightInTurn(attacking, defending, Random::Rules());
}

bool FightDuels(std::vector<Duelist>& attackers, std::vector<Duelist>& defenders, Random& lots) {
    return FightInTurn(attackers, defenders, lots);
}
