#pragma once
#include "tests/selfplay/Games.h"

struct PlansToShow {
    std::string king, plan; // only those whose names begin so
    int era = 0;            // 0: each
    int seeds = 1, first = 1, difficulty = 1, jobs = 1;
    int years = 0; // of each game; 0: all that the aims need
};

// How players with each plan fare. False when an aim is missed.
bool ShowPlans(const PlansToShow& choice);
