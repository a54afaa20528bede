#pragma once
#include "world/Pointers.h"

struct DataItem;
struct XMLDataGeneralHiddenAttributes;
struct XMLDataGeneralMagicExtend;

// What it gives or teaches, each in a word or two: "武力+2".
Names GainsOf(const DataItem& item);
// What it gives or teaches, the level that it needs, its hidden skills, and what the lesson is good for.
std::string EffectsOf(const DataItem& item);

// A line on each hidden skill of an item's or general's row: how often it comes before a battle, and what it does.
std::string ExplainHiddenSkills(const Shared<XMLDataGeneralHiddenAttributes>& row);
// A line on a special attack, if the MOD tells what it does.
std::string ExplainSpecial(int id);
// A line on each special attack of an item's or general's row, if the MOD tells what it does.
std::string ExplainSpecials(const Shared<XMLDataGeneralMagicExtend>& row);
