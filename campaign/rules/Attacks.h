#pragma once
#include "world/Pointers.h"

enum class AttackOutcome {
    Settled,
    ForThePlayer, // he takes part, and may fight it or skip it
    Challenge,    // the place is the gate of one
};

// An attack ends the alliance. With `isSkip` the player's wars are computed as well.
AttackOutcome AttackCity(ArmyInfo& army, CityInfo& city, bool isSkip);
AttackOutcome AttackArmy(ArmyInfo& army, ArmyInfo& enemy, bool isSkip);
