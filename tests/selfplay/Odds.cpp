#include "tests/selfplay/Odds.h"

#include "world/DataManager.h"

namespace {

constexpr int Wars = 50;

bool WouldWin(const Duelists& attackers, const Duelists& defenders, int strengthPercent, Random& lots) {
    if (defenders.empty()) return true;
    auto turn = defenders.begin();
    Duelist defender = *turn;
    for (Duelist attacker : attackers) {
        while (true) {
            const int attack = attacker.DrawScore(lots), defence = defender.DrawScore(lots) * strengthPercent / 100;
            if (attack <= defence) {
                defender.Pay(attack);
                break;
            }
            attacker.Pay(defence);
            if (++turn == defenders.end()) return true;
            defender = *turn;
        }
    }
    return false;
}

} // namespace

Duelists DuelistsOf(const Names& generals) {
    Duelists duelists;
    for (const std::string& name : generals) duelists.emplace_back(General(name));
    return duelists;
}

int PowerOf(const Duelists& duelists) {
    int power = 0;
    for (const Duelist& duelist : duelists) power += duelist.Power();
    return power;
}

int ChanceToWin(const Duelists& attackers, const Duelists& defenders, int strengthPercent) {
    Random lots(1);
    int won = 0;
    for (int war = 0; war < Wars; ++war) won += WouldWin(attackers, defenders, strengthPercent, lots);
    return 100 * won / Wars;
}

bool IsEven(const Duelists& attackers, const Duelists& defenders) {
    return ChanceToWin(attackers, defenders, 80) >= 50 && ChanceToWin(attackers, defenders, 125) < 50;
}
