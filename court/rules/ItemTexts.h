#pragma once
#include <memory>
#include <string>

struct DataItem;
struct XMLDataGeneralMagicExtend;

// What it gives or teaches, the level that it needs, its hidden skills, and what the lesson is good for.
std::string EffectsOf(const DataItem& item);

// A line on each special attack of an item's or general's row, if the MOD tells what it does.
std::string ExplainSpecials(const std::shared_ptr<XMLDataGeneralMagicExtend>& row);
