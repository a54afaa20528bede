#pragma once
#include <string>

struct DataItem;

// What it gives or teaches, the level that it needs, its hidden skills, and what the lesson is good for.
std::string EffectsOf(const DataItem& item);
