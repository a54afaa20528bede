#pragma once
#include <string>

class CityInfo;

// What anybody sees of a garrison: no figures, only how its generals and men compare with those of other places, and
// about how many lead them. "重兵把守，不下十将"
std::string SeenFromOutside(const CityInfo& city);
