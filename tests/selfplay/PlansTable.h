#pragma once
#include "tests/selfplay/Games.h"

struct PlansToShow {
    std::string king, plan; // only those whose names begin so
    int era = 0;            // 0: each
    int seeds = 1, first = 1, difficulty = 1, jobs = 1;
};

// How players with each plan fare. False when an aim is missed.
bool ShowPlans(const PlansToShow& choice);
