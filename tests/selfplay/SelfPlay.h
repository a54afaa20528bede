#pragma once
#include "core/script/Value.h"
#include "engine/Log.h"
#include "tests/selfplay/Player.h"
#include "tests/selfplay/Reign.h"
#include "world/Pointers.h"

#include <map>
#include <set>

// What happened in one campaign. Plain bytes, so that another process can hand it over.
struct Chronicle {
    static constexpr int CensusYear = 20, EarlyYears = 3;
    static constexpr const char* States[] = {"秦", "楚", "齐", "燕", "赵", "魏", "韩"};
    static constexpr int LandYears[] = {5, 10};

    int years = 0;
    bool isOver = false;
    char winner[64] = {};      // the first ruler of the force that is left, whoever rules it now
    bool hasEarlyFall = false; // of one of the seven great states
    int wars = 0, conquests = 0, marches = 0, yearsWithoutConquest = 0;
    int masteredYear = 0, yearsMastered = 0; // a computer king holds half of all places: since when first, and how long
    int yearsWithLand = 0;                   // of the player
    int attacksOnPlayer = 0, mostAttacksInAYear = 0;        // armies
    int land[std::size(LandYears)][std::size(States)] = {}; // how many places each state holds after so many years
    float longestArmySeconds = 0;
    int mostArmies = 0;    // at one moment
    int crowdedPlaces = 0; // of computer kings, with more than a dozen generals at two years' ends in a row
    int faults = 0;        // broken invariants and logged errors
    // Processor time of the scripts' hooks.
    float secondMs99 = 0, yearEndMs = 0, affairsMs = 0;

    struct Census {
        bool isTaken = false;
        float meanLevel = 0, topLevel = 0, meanLoyal = 0, prisoners = 0, meanMoney = 0;
        float poorPercent = 0, menPercent = 0, reservistPercent = 0;
    } census;

    Reign reign;

    struct Event {
        char name[64] = {};
        bool hasHappened = false;
    } events[96]; // the era's first so many
};

// A campaign that plays itself by the game's scripts, with nothing shown and every war computed.
// The scripts and tables must be loaded.
class SelfPlay {
public:
    struct Options {
        int era = 1;
        std::uint64_t seed = 1;
        int difficulty = 1;
        std::string player;  // without one no king is treated as the player's
        Plan plan = {};      // that he follows; without one he never acts
        bool events = false; // their duels are decided by a coin
    };
    static constexpr int MostYears = 100;

    // It stands in the first year's affairs.
    explicit SelfPlay(const Options& options);

    // One king is left, or the player has fallen.
    bool IsOver() const;
    void PlaySeconds(float seconds);
    // Up to the next affairs.
    void PlayYear();
    Chronicle PlayToEnd(int mostYears = MostYears);
    // Goes on with the game that was just loaded.
    static void Resume();

private:
    void Step();
    void LetPlayerAct();
    void WatchArmies();
    void WatchWars();
    void WatchCrowds();
    void WatchLand();
    void WatchMaster();
    void CloseYear();

    const Plan m_plan;
    Chronicle m_chronicle;
    ReignWatch m_reign;
    Log::Listener m_listener;
    Value m_hookTimes;
    std::map<int, std::string> m_founders; // by flag, which an heir keeps
    std::map<ArmyPtr, float> m_armyAges;
    std::vector<int> m_flags; // over the places
    std::set<std::string> m_crowded;
    int m_duels = 0, m_conquestsBefore = 0, m_attacksBefore = 0, m_steps = 0;
};

// Opens the built-in pack, and loads its scripts and tables.
void LoadBuiltInGame();
