#pragma once
#include "world/Pointers.h"

#include <climits>

// Who can be sent to war: those who are fit, have men and aren't needed where they are.

// "2将带伤，1将无兵，3将留守": what keeps these at home.
std::string WhyTheyStay(const Names& generals);
// From the city's reservists, horsemen first.
void FillUp(CityInfo& city, GeneralInfo& general);
// The strongest first, once each has filled his ranks in this order. Never the ruler.
Names FindSpares(const CityInfo& city);

// Nobody next door would come for a place of this king's: there are no other contenders, or the player has only friends
// around it. It needn't be his any more.
bool IsBehindBorders(const CityInfo& city, const std::string& king);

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
// As far as the place has room, and they arrive in time: before the year is over, or sooner.
Levy FindLevy(const CityInfo& goal, int mostMonths = INT_MAX);
// From the player's places next door, wherever they lie; also to one that he is about to take.
Levy FindHelp(const CityInfo& goal, int mostMonths = INT_MAX);
// The place will hardly hold against this army, though somebody from next door could still be there before it.
bool CallsForHelp(const CityInfo& place, const ArmyInfo& enemy);
// The same for him to read: "阳翟之暴鸢等2将、宜阳之韩侈".
std::string WhoCouldHelp(const CityInfo& place);
// When that names nobody. A guard may still be sent from his own place.
std::string WhyNoHelp(const CityInfo& place);
// Who would come with it, the nearest first.
Names FindComers(const CityInfo& goal, int months);
// When that finds nobody: what keeps them, and where else there are men. For the player to read.
std::string WhyNoLevy(const CityInfo& goal);
void SendLevy(const Levy& levy, const CityInfo& goal);
