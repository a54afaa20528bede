#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

// Places without owner, which the player takes by sending one man.

// How many may leave, of those who aren't the ruler: one stays, and three stay with him.
size_t CountSpareGenerals(const CityInfo& city);
// Who can best be spared, from the nearest place that can spare anybody; none when there is no such man.
GeneralPtr FindGovernorFor(const CityInfo& place);
// The player's army on its way there, or none.
ArmyPtr FindArmyBoundFor(const CityInfo& place);
Outcome SendGovernor(const GeneralInfo& general, const CityInfo& place);
