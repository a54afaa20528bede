#pragma once
#include "world/Pointers.h"

// Where a general can be found: the column POS holds a city for each period of years, between blanks.
namespace PlacesByPeriod {

inline constexpr const char* Nowhere = "不出现";

// 前300年至前291年　咸阳
Names Lines(const std::string& places);
// period: its place among them, from 0
std::string With(const std::string& places, size_t period, const std::string& place);

} // namespace PlacesByPeriod
