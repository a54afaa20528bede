#pragma once
#include <string>

struct DataItem;

// What it gives or teaches, the level that it needs, and its hidden skills.
std::string EffectsOf(const DataItem& item);
