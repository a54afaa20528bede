#pragma once
#include <string>

class CityInfo;

// What anybody sees of a garrison: no figures, only what it is worth in a war beside ordinary generals, and about how
// many lead it. "重兵把守，不下十将"
std::string SeenFromOutside(const CityInfo& city);
