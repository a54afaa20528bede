#pragma once
#include "world/Pointers.h"

// How a person plays, in figures. Whatever his plan, he gives his orders by the rules behind the player's screens, pays
// their prices, and looks for his best move with what those screens tell him. He skips his wars.
struct Plan {
    const char* name;
    int sureFrom = 0;       // the chance of victory, in percent, with which he begins a war; 0: he never gives an order
    int crowd = 0;          // generals for a hundred places, before he begins one
    int searchesUpTo = 0;   // generals for a hundred places; with more he develops
    int luresFrom = 101;    // the chance, in percent, with which he tries to win a foreign general over
    bool befriends = false; // he sends gifts, and seeks allies against the neighbour whom he would conquer
    int restMonths = 0;     // between his looks at the map; if any, he begins one war then, and relieves nobody
};

inline constexpr Plan Plans[] = {
    {.name = "conqueror", .sureFrom = 80, .crowd = 115, .searchesUpTo = 999, .luresFrom = 5},
    {.name = "builder", .sureFrom = 90, .crowd = 130, .searchesUpTo = 150},
    {.name = "diplomat", .sureFrom = 90, .crowd = 130, .searchesUpTo = 250, .befriends = true},
    {.name = "idle"},
};

inline constexpr Plan Beginner = {
    .name = "beginner", .sureFrom = 70, .crowd = 100, .searchesUpTo = 100, .restMonths = 4};

// In the year's affairs, before they end.
void HoldCourt(const Plan& plan);
// On the map, each second.
void CommandArmies(const Plan& plan);

// Who matter to a diplomat; empty when there is none.
struct Neighbours {
    std::string friendly; // likes him best: he courts and spares him
    std::string foe;      // the weakest, or the largest once that one has grown too large

    static Neighbours Find();
};
