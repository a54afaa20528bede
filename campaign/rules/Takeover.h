#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

// Places without owner, which the player takes by sending one man.

// Behind the player's borders: by the scripts' rules it remains his when the last general has left.
bool HoldsItself(const CityInfo& city);
// How many may leave, of those who aren't the ruler: one stays where somebody must, and three stay with him.
size_t CountSpareMen(const CityInfo& city);
// Who can best be spared, from the nearest place that can spare anybody; none when there is no such man.
GeneralPtr FindGovernorFor(const CityInfo& place);
// The player's army on its way there, or none.
ArmyPtr FindArmyBoundFor(const CityInfo& place);
Outcome SendGovernor(const GeneralInfo& general, const CityInfo& place);
