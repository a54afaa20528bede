#pragma once
#include "battle/rules/WarHandover.h"
#include "world/GeneralInfo.h"

// What a battle or a war of the player's has cost both sides, and why it ended so.
struct WarReport {
    enum class Fate { Fit, Wounded, Fled, Freed, Taken };
    struct Fighter {
        GeneralPtr general;
        Fate fate = Fate::Fit;
    };
    struct Party {
        GeneralPtr leader;                  // may be none
        int flag = -1;                      // of ThingsFlags: the realm may be gone when it is told
        int generals = 0, generalsLeft = 0; // the wounded stay; none in the report of a single battle
        int men = 0, menLeft = 0;
        int called = 0;                // men whom magics have brought in a single battle
        std::vector<Fighter> fighters; // whose fate is worst first
    };
    bool hasWon = false, isOfWar = false;
    bool hasHarried = false; // has left a place that he attacked, but lost no more men than its holder
    PerSide<Party> parties;
    std::string outcome, reason;
    std::string cause;  // of the player's losses, where they are heavy
    std::string spoils; // a line on them; empty in the report of a war whose spoils are still to come
};

// Of the last battle, in which the two generals have kept so many men.
WarReport ReportOfBattle(const WarHandover& war, PerSide<int> menLeft);
// In one line.
std::string TellBriefly(const WarReport& report);

// Watches a war from before its end, and reports it when that is known: from WarResult, or else once the map has
// settled it.
class WarWitness {
public:
    explicit WarWitness(const WarHandover& war);

    // Once for each war: its dead go into the year's books.
    WarReport Report() const;

private:
    struct Fighter {
        GeneralPtr general;
        bool mayFight = false, isTaken = false;
        int battlesLost = 0;

        bool IsBeaten() const { return !mayFight || general->DPLose > battlesLost; }
    };

    bool HasWon() const;
    WarReport::Party PartyOf(Side side, bool hasWon) const;

    const WarHandover& m_war;
    std::string m_cityIfWon, m_cityIfLost; // who holds it changes with the outcome
    PerSide<WarReport::Party> m_before;
    PerSide<std::vector<Fighter>> m_fighters;
};

// Few are left of so many men: "惨胜".
bool IsDearVictory(int men, int menLeft);

// What a war of the player's has come to for the city: "宛失守". Empty when there was none.
std::string FateOfCity(const WarHandover& war, bool hasWon);
