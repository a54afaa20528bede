#pragma once
#include "world/Pointers.h"

// Who can be sent to war: those who are fit, have men and aren't needed where they are.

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
    int months = 0; // until the last is there
};
// As far as the place has room, and they arrive before the year is over.
Levy FindLevy(const CityInfo& goal);
void SendLevy(const Levy& levy, const CityInfo& goal);
