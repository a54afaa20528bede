#pragma once
#include "battle/rules/Side.h"

#include <optional>
#include <string>

class GeneralInfo;

// A battle between two generals of the current campaign, outside any war on the map. For tests, play scripts and
// benchmarks. It uses whichever of the battle's ports are filled.
struct BattleSetUp {
    std::string left, right;
    std::string field = "Grass"; // or "Boat", "Desert", "Tree"
    std::optional<int> men;      // of each side, a fifth of them mounted; else what each has
    PerSide<bool> isInFront{};   // where the generals begin
    std::string aide;            // the player's
    std::string city;            // that the left one defends; without it, they meet on the road
};

// With a hundred men on foot of that troop kind, and neither horse nor magic.
void MakeTwin(GeneralInfo& general, int strength, const std::string& force);

// Where the program has no screen for a battle, or none to come back to. An empty one stands in for the latter.
void AddBattleScreens();

// Enters the game state "WarState", at the beginning of the opening.
void BeginBattle(const BattleSetUp& setUp);

// In a war, while the next pair is to be chosen: the battle that the log names so.
void FightAgain(std::string left, std::string right, int seed);

// All that counts at this moment: the men, their generals' figures, the dice, and the camera, whom magics wait for.
std::string BattleFacts();

// These are for where there is no program that steps the current screen.
void StepBattle(int steps = 1);
// Until the men begin to move, or a surrender has ended it.
void SkipOpening();
// Until the battle has been left. Answers the seconds of the game's clock from now to its result; none if there was
// none within the limit.
std::optional<float> FightToTheEnd(float limitSeconds = 600);
