#pragma once
#include <string>

class CityInfo;

// What anybody sees of a garrison: no figures, only what it is worth in a war beside ordinary generals, and about how
// many lead it, and whether more are on their way. "重兵把守，不下十将，援军将至" Of a challenge's gate, what opens it.
std::string SeenFromOutside(const CityInfo& city);
// The same without its worth, for where a party's chance is told: "不下十将把守，援军将至"
std::string LeadersSeen(const CityInfo& city);
