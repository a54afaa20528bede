#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

class Stove;

// An attempt to enchant what a general wears. Empty names are not chosen yet.
struct Enchanting {
    std::string general, item, material;

    // What he wears that is below the highest level.
    Names Items() const;
    Outcome CheckGeneral() const;
    // What is missing.
    Outcome Check(const Stove& stove) const;

    // These need a check that passed. The first in percent; it may be above 100.
    int Probability() const;
    std::string Prospect() const;
    // Burns the stove and the material, and answers the king's report. A failure destroys the item.
    std::string Attempt(Stove& stove);
};
