#pragma once
#include "battle/rules/WarHandover.h"
#include "world/GeneralInfo.h"

// What a battle or a war of the player's has cost both sides, and why it ended so.
struct WarReport {
    enum class Fate { Fit, Scratched, Wounded, Fled, Freed, Taken };
    struct Fighter {
        GeneralPtr general;
        Fate fate = Fate::Fit;
    };
    struct Party {
        GeneralPtr leader;                  // may be none
        int flag = -1;                      // of ThingsFlags: the realm may be gone when it is told
        int generals = 0, generalsLeft = 0; // the wounded stay; none in the report of a single battle
        int men = 0, menLeft = 0;
        int called = 0;                // men who have come meanwhile
        std::vector<Fighter> fighters; // whose fate is worst first
        int Fallen() const { return men + called - menLeft; }
    };
    bool hasWon = false, isOfWar = false;
    bool hasHarried = false; // has left a place that he attacked, but lost no more men and generals than its holder
    PerSide<Party> parties;
    std::string outcome, reason;
    std::string cause;  // of the player's losses, where they are heavy, and whose loyalty has suffered
    std::string spoils; // a line on them, once the war is settled
};

// Of the last battle, in which the two generals have kept so many men.
WarReport ReportOfBattle(const WarHandover& war, PerSide<int> menLeft);
// In one line.
std::string TellBriefly(const WarReport& report);

// Of a war that has its result, but isn't settled yet.
WarReport ReportOfWar(const WarHandover& war);

// Few are left of so many men: "惨胜".
bool IsDearVictory(int men, int menLeft);
bool HasCostDearly(const WarReport& report); // the player
// In what tone he is told of a war: "Dearly", "Lightly" when he has left unbeaten, else "".
std::string TollOf(const WarReport& report);

// What a war of the player's has come to for the city: "宛失守". Empty when there was none.
std::string FateOfCity(const WarHandover& war, bool hasWon);
// Whom the player has held in a place of his that falls: "，狱中匡章归敌". Empty when there is nobody, or no such
// place.
std::string PrisonersLost(const WarHandover& war);
