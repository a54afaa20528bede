#pragma once
#include "core/OrderedMap.h"
#include "world/Pointers.h"

#include <array>

// The bracket of the tournament that is under way. Its armies are in no registry, and fight without men.
class TournamentManager {
public:
    using Armies = std::vector<ArmyPtr>;
    static constexpr int Stages = 3, Places = 1 << Stages, Team = 5;

    // Of the current world.
    static TournamentManager& Instance();

    ArmyPtr MyArmy;
    Armies ListTournamentArmyInfo; // the player's first
    int Round = 0;                 // the player's matches so far
    // The pairs of all stages in a row. 0: not decided, 1: the first goes on, 2: the second.
    std::array<int, Places - 1> ListResult{};
    std::string ClosingWords; // once the player is champion, or out

    // Draws who is to come, and answers the strongest of them.
    Names Favourites();
    // Draws the bracket around the player's army, if that hasn't been done. False, and no general is touched, when they
    // cannot.
    bool GetData(ArmyPtr myArmy);
    // Of two equals the later comes first.
    static Names SortByStrength(Names generals);
    // Who is left after so many stages; they are paired in this order, and an odd one goes on without a match.
    Armies GetRound(int stages) const;
    bool IsDecided(int stages) const;

    // Makes both armies fresh, and answers the player's opponent; none when he has no match left.
    ArmyPtr PrepareMatch();
    // The player's, as a WarResult. Decides the other pairs of the stage, and gives the prizes.
    void OnWarResult(int warResult);
    // Gives every general back what he came with.
    void Release();
    // Returns to the capital, which ends it.
    void UnInitialize();

private:
    // The rivals as they are to stand in the bracket, the same all year.
    Armies DrawRivals();
    void DecideStage(int stage, bool playerWins);

    Names m_order; // of the rival kings in this year's bracket
    int m_yearOfOrder = 0;
    struct Condition {
        int soldiers, knights, hp, mp;
    };
    OrderedMap<std::string, Condition> m_before;
};
