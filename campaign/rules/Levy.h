#pragma once
#include "world/Pointers.h"

// Who can be sent to war: those who are fit, have men and aren't needed where they are.

// "2将带伤，1将无兵，3将留守": what keeps these at home.
std::string WhyTheyStay(const Names& generals);
// From the city's reservists, horsemen first.
void FillUp(CityInfo& city, GeneralInfo& general);
// The strongest first, once each has filled his ranks in this order. Never the ruler.
Names FindSpares(const CityInfo& city);

// None of its neighbours is another contender's. An ally's land counts as well: his word may be broken.
bool IsBehindBorders(const CityInfo& city);

// What the places behind the borders can send to another of their realm, so that a large one moves as one.
struct Levy {
    struct Party {
        CityPtr from;
        Names generals;
    };
    std::vector<Party> parties; // the nearest first
    int generals = 0, men = 0;
    int emptied = 0; // places that nobody of these stays in
    int months = 0;  // until the last is there
};
// As far as the place has room, and they arrive before the year is over.
Levy FindLevy(const CityInfo& goal);
// When that finds nobody: what keeps them, and where else there are men. For the player to read.
std::string WhyNoLevy(const CityInfo& goal);
void SendLevy(const Levy& levy, const CityInfo& goal);
