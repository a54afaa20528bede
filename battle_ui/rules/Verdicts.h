#pragma once
#include "battle/rules/WarHandover.h"

// What the player does with those whom he has taken in a war that he has won.

struct Verdict {
    enum class Fate { Prison, Release, Kill };

    GeneralPtr prisoner;
    Fate fate = Fate::Prison;
};

// One for each of them, to keep him.
std::vector<Verdict> CaptivesOfWar(const WarHandover& war);
// One speaks for them all: the first who is to die, else the first who goes free. Both are empty where nobody has
// anything to say.
struct Speech {
    std::string speaker, words;
};
Speech LastWords(const std::vector<Verdict>& verdicts);
// Answers the commander's announcement. A force whose ruler dies is left to the settling of the war.
std::string CarryOut(const std::vector<Verdict>& verdicts, const WarHandover& war);
