#pragma once
#include <functional>
#include <string>

// Calls with the two kings of each war, perhaps more than once: they have fought or sworn to this year or the last, or
// an army is on its way.
void ForEachWar(const std::function<void(const std::string& one, const std::string& other)>& call);
