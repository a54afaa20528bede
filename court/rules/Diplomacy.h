#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

// What the player's envoys bring to other kings. `Check` tells what is missing; after it, `Send` spends the envoy
// and answers the king's line, done when the other accepted.

// Those who are clever enough and may still act.
Names Envoys();

struct AllianceOffer {
    std::string partner;
    int time = 0;
    std::string enemy, enemyCity, envoy;

    Outcome Check() const;
    int Percent() const;
    Outcome Send() const;
};

struct GiftOffer {
    std::string receiver, item, envoy;

    Outcome Check() const;
    int Percent() const;
    Outcome Send() const;
};
