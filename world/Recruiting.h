#pragma once
#include <string>

class CityInfo;

// Each place's men who follow no general yet. They cost its coin.

inline constexpr int RecruitingSecondsAYear = 60; // on the map

// Each second there.
void RecruitReservists();
// Why one of the player's places has none, for him to read; empty when it has, or can have none.
std::string WhyNoReservists(const CityInfo& city);
