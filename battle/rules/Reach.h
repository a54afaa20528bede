#pragma once
#include <optional>

struct DataMagic;

// Where a magic strikes that works only around its caster.
struct Reach {
    float units = 0;
    bool isForGeneral = false; // soldiers don't count
};

// None for a magic that finds its mark anywhere on the field.
std::optional<Reach> ReachOf(const DataMagic& magic);
