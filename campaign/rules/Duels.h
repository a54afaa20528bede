#pragma once
#include "core/Random.h"
#include "world/Pointers.h"

#include <vector>

// A war that nobody fights is computed as a chain of duels.

// What one counts in a general, and what it costs him.
struct Duelist {
    static constexpr int LuckBelow = 20;

    int hp = 0, mp = 0, soldiers = 0, knights = 0, strength = 0;

    explicit Duelist(const GeneralInfo& general);
    // What he is worth, before luck.
    int Power() const;
    int DrawScore(Random& lots) const;
    int Men() const { return soldiers + knights; }
    // The winner's price: horsemen first, then foot, MP and HP.
    void Pay(int damage);
    // Of the beaten.
    void Fall();
};
int DuelPower(const GeneralInfo& general);
bool IsHealthy(const GeneralInfo& general);
// Below two thirds of his health: veterans who have not fought may lack a part of it, too.
bool IsHurt(const GeneralInfo& general);

// The loser is beaten down and perhaps taken; the winner learns, and pays for the loser's score. Nothing in a
// tournament.
void SettleDuel(GeneralInfo& winner, GeneralInfo& loser, int loserScore);

// Each winner stays to meet the next of the other side; a tie is the defender's. Tells whether the attackers have won.
// Captives stay in the lists, marked as prisoners, until the war is settled.
bool FightDuels(const Names& attackers, const Names& defenders);
// The same among copies, to see what would come of it. Nobody learns or is taken.
bool FightDuels(std::vector<Duelist>& attackers, std::vector<Duelist>& defenders, Random& lots);
