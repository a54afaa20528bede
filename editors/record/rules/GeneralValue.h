#pragma once
#include "world/Pointers.h"

#include <functional>

// The numbers from `from` to `to`, both included, as texts.
Names NumberSteps(int from, int to, int step);

// One value of a general that is set from a list. Values are numbers, items, or keys of their table.
struct GeneralValue {
    const char* title;
    std::function<Names(const GeneralInfo&)> offered;
    std::function<std::string(const GeneralInfo&)> get;
    std::function<void(GeneralInfo&, const std::string&)> set;

    static const GeneralValue Level, Loyal, Strength, Intellect, Morale, MP, HP, SoldierNum;
    // Unique items are not offered.
    static const GeneralValue Weapon, Horse, Thing;
    // He learns one more, and puts it to use.
    static const GeneralValue BattleArray, Force;
};
