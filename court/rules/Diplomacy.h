#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

// What the player's envoys bring to other kings. `Check` tells what is missing; after it, `Send` spends the envoy
// and answers the king's line, done when the other accepted.

// Whether that king is the player's ally, friend or foe, and how close to him: "交好150/999".
std::string StandingOf(const std::string& king);

// Those who are clever enough and may still act.
Names Envoys();
std::string CleverestEnvoy(); // of them; empty when there is none
std::string WhyNoEnvoy();

struct AllianceOffer {
    std::string partner;
    int time = 0;
    std::string enemy, enemyCity, envoy;

    // Nobody marches against his friend. True while no partner is chosen.
    static bool WouldFight(const std::string& partner, const std::string& enemy);
    // Else the one can't reach the other.
    static bool AreNeighbours(const std::string& partner, const std::string& enemy);

    Outcome Check() const;
    // Why the other will refuse whatever is offered; else empty. For a complete offer.
    std::string Obstacle() const;
    int Percent() const;
    // What the chance is made of, what would raise it, what both sides owe each other, and what it costs. For a
    // complete offer.
    std::string Terms() const;
    // With the best choice of what is still open. 0 without an envoy.
    int MostPercent() const;
    Outcome Send() const;
};

struct GiftOffer {
    std::string receiver, item, envoy;

    // What it does to the receiver, whoever brings it.
    static int LeastGain(const std::string& item);

    Outcome Check() const;
    std::string Obstacle() const;
    int Percent() const;
    std::string Terms() const;
    int MostPercent() const;
    Outcome Send() const;
};
