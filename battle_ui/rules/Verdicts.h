#pragma once
#include "battle/rules/WarHandover.h"

// What the player does with those whom he has taken in a war that he has won.

enum class Fate { Prison, Release, Kill };

struct Verdict {
    GeneralPtr prisoner;
    Fate fate = Fate::Prison;
};

// One for each of them, to keep him.
std::vector<Verdict> CaptivesOfWar(const WarHandover& war);
// Answers the commander's announcement. A force whose ruler dies is left to the settling of the war.
std::string CarryOut(const std::vector<Verdict>& verdicts, const WarHandover& war);
