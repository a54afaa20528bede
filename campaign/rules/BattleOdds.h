#pragma once
#include "battle/rules/Side.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

class GeneralInfo;
class Random;

// How battles go that fight themselves, as thousands of them have gone. The player's side is always the right one.

constexpr int DefensePerPoint = 10000; // of a place, for each point that its holder's blows gain

// A general as he goes into a battle.
struct Fighter {
    const GeneralInfo* who;
    float hp, men, mp, strength;
    int summoned = 0, price = 1; // men whom one of his magics brings, and its MP
    int plan;                    // of his strategist, for each battle

    explicit Fighter(const GeneralInfo& general, int plan = 0);
    // How often he calls them up in one battle, at most.
    int Calls() const;
    // Who then comes, on an average.
    float Reserve() const;
    void EndBattle(float menLost, float lifeLeft);
};

// 0 to 1, for the player's. walls: defence of his place, less that of the enemy's.
float ChanceInBattle(const Fighter& own, const Fighter& enemy, int walls);
// The reasons for that, in one measure; below 0 for the enemy's.
enum Reason { ByStrength, ByHealth, ByMen, ByTroops, ByWalls, ByMagic, ByPlans, Reasons };
using Leads = std::array<float, Reasons>;
Leads LeadsInBattle(const Fighter& own, const Fighter& enemy, int walls);
// By the kinds of their troops alone.
float LeadByTroops(const Fighter& own, const Fighter& enemy);
// Of the winner's.
float MenLost(const Fighter& winner, const Fighter& loser, bool isPlayers);

// Until one side has nobody left: each time they send whom they like, and he whoever is likeliest to beat that man.
// spread: in percent, by how much the toll of a battle may differ from the usual one.
void FightOut(PerSide<std::vector<Fighter>>& sides, int walls, int spread, Random& lots,
              const std::function<void(const Fighter& winner, const Fighter& loser, bool isPlayers)>& onBattle);

// One word for a chance, wherever it is told: "几无胜算", "约三成胜算", "胜券在握".
std::string WordOnChance(int percent);
// "约三成"; empty for one that rounds to nothing or to all.
std::string InTenths(int percent);
