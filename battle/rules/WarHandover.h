#pragma once
#include "battle/rules/Losses.h"
#include "battle/rules/Side.h"
#include "battle/rules/WiseFlags.h"
#include "engine/Describe.h"
#include "world/Interlude.h"
#include "world/Pointers.h"

#include <optional>

// What the player is told of a battle.
struct BattleReport {
    std::string speaker, line;
    std::string lessons;  // what his items and a new level have taught the player's general, a line each
    PerSide<int> menLeft; // to the two generals
};

// Who is at war, and what has come of it so far. WarControl is the one that is fought on the field: the map, the
// tournament or a duel hands it over. Rules take it as a parameter.
struct WarHandover {
    enum WarTypeEnum { NoWar, ArmyEncounters, AttackCity, CityBeAttacked }; // as the player sees it
    enum WarResultEnum { NoResult, Win, Lose };

    int WarType = NoWar;
    ArmyPtr LeftArmy, RightArmy; // none for the side that holds a city
    std::string LeftCity, RightCity;
    Side Comer = Side::Right;               // of two armies, who has come up to the other
    int Terrain = 0;                        // 0 to 11; three to a field
    Interlude::Kind Duel = Interlude::None; // outside any war, until its field is entered

    // Of the present battle, or the last. The right name is empty before a war's first.
    std::string m_generalNameLeft, m_generalNameRight, m_aideNameLeft, m_aideNameRight;
    int WarResult = NoResult; // the last one's is the war's
    bool IsEscape = false;    // the loser walked off the field
    PerSide<WiseFlags> Wise;
    PerSide<int> MenBefore; // whom the two generals led into it
    PerSide<int> MenCalled; // whom strategists and magics have brought them since
    PerSide<Losses> Lost;
    std::optional<BattleReport> LastBattle; // none before a war's first has ended
    int BattlesFought = 0;                  // in this war, on the field
    PerSide<int> MenFallen;                 // in all of it
    PerSide<int> CalledInWar;
    PerSide<Losses> LostInWar;
    std::string Toll;       // the player's, once it is decided: "Dearly", "Lightly" or neither
    bool IsSettled = false; // nothing more may come of it, whoever asks
    bool IsHurried = false; // the player only wants to see what comes of each battle

    // Each begins a new war.
    void BeginEncounter(ArmyPtr enemy, ArmyPtr own, int terrain);
    void BeginAttack(std::string enemyCity, ArmyPtr own, int terrain);
    void BeginDefence(ArmyPtr enemy, std::string ownCity, int terrain);

    Side Attacker() const;
    Side Winner() const { return WarResult == Win ? Side::Right : Side::Left; }
    void SetWinner(Side side) { WarResult = side == Side::Right ? Win : Lose; }

    // What a side fights as; the other one is none.
    ArmyPtr ArmyOf(Side side) const;
    CityPtr CityOf(Side side) const;
    std::string KingOf(Side side) const;
    // Whichever is attacked; none between two armies.
    CityPtr CityAttacked() const { return CityOf(Other(Attacker())); }
    const std::string& GeneralName(Side side) const {
        return side == Side::Left ? m_generalNameLeft : m_generalNameRight;
    }
    const std::string& AideName(Side side) const { return side == Side::Left ? m_aideNameLeft : m_aideNameRight; }

    // Of the side's army or city. One that is missing is logged, and gives none, "" or 0.
    Names* GetGenerals(Side side) const; // the record's own list
    std::string GetWiseName(Side side) const;
    std::string GetMajorName(Side side) const;
    int GetSoldierNum(Side side) const; // of the generals who may still fight
    int GetCityDefense(Side side) const;
    // After the war, or when it does not take place.
    void LetAllAct() const;

private:
    void Begin(int type, int terrain);
    bool IsThere(Side side) const;
};
DESCRIBE(WarHandover, WarType, LeftArmy, RightArmy, LeftCity, RightCity, Terrain, m_generalNameLeft, m_generalNameRight,
         m_aideNameLeft, m_aideNameRight, WarResult, IsEscape, Toll, GetGenerals, GetWiseName, GetMajorName,
         GetSoldierNum, GetCityDefense)

// The side's generals whom the registry knows; none without a war.
std::vector<GeneralPtr> GeneralsOf(const WarHandover& war, Side side);
// Those of them whom the other side has taken. If their own side wins the war, they come home.
std::vector<GeneralPtr> CaptivesOf(const WarHandover& war, Side side);

// An army of one general alone, which is on no map.
ArmyPtr LoneArmy(const std::string& general);
