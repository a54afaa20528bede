#pragma once

class CityInfo;

// What anybody sees of a garrison: no figures, only how its generals, men and walls compare with those of the other
// places of its Rate. "守备空虚"
const char* SeenFromOutside(const CityInfo& city);
