#pragma once
#include "world/Pointers.h"

#include <map>
#include <set>

// How the player has fared. Years count from 1; 0 is never.
struct Reign {
    static constexpr int Sizes[] = {5, 15, 25}; // places of the realm

    int decidedYear = 0, weddingYear = 0; // the first: he holds half of all places
    int sieges = 0, openSieges = 0;       // suffered; open: neither side is sure to win
    int beaten = 0;                       // wars with an army that had no men left
    int quietYears = 0;                   // without a war of his
    int gold = 0;
    int places = 0; // at last; of a fallen player, just before
    bool hasFallen = false;
    int money[std::size(Sizes)] = {}; // of a place, when his realm first had that size

    // The years in which his realm had that size, but not yet the next, added up.
    struct Age {
        int years = 0, places = 0, generals = 0;
        int fit = 0;     // of these: may leave their places, healthy and with half of their men
        int attacks = 0; // on others' places
        int wars = 0;    // that came to him
    } ages[std::size(Sizes)];

    // While all is new to him: whether the months hold something.
    struct Start {
        static constexpr int Years = 5;
        int years = 0, attackedYears = 0; // somebody has set out against him
        int months = 0, busyMonths = 0;   // a war, or an army on its way to one
        int longestLull = 0;              // months
    } start;

    // Whether each attack on him in the first years is an event of its own.
    struct Attacks {
        static constexpr int Years = 8;
        int years = 0, warnings = 0; // armies that have set out against him
        int sieges = 0, generals = 0;
        int samePlace = 0, sameLeader = 0; // as the siege before
        int placesLost = 0;
    } attacks;
};

class ReignWatch {
public:
    // Around each step of the game.
    void LookAhead();
    void LookBack(Reign& reign);
    void CloseYear(Reign& reign, int year);

private:
    void ExpectSiege(const ArmyPtr& army);
    void CloseAge(Reign& reign);
    void WatchMonth(Reign::Start& start);

    struct Siege {
        enum { Decided, Open, Counted } state = Decided;
        int generals = 0;
        std::string leader;
    };
    void CountSiege(Reign::Attacks& attacks, const Siege& siege, const std::string& place);
    void CountWarnings(Reign::Attacks& attacks);

    std::map<ArmyPtr, Siege> m_besiegers; // all who come together are one siege, which the first of them stands for
    std::set<ArmyPtr> m_announced, m_beaten;
    std::string m_lastBesieged, m_lastBesieger;
    int m_places = 0, m_attacks = 0, m_wars = 0;
    int m_month = 0, m_lull = 0;
    bool m_isMonthBusy = false, m_isAttacked = false;
    bool m_isQuiet = true;
};
