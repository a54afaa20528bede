#pragma once
#include <memory>

class GeneralInfo;
struct DataMagic;

// Man against man: nobody brings soldiers there, or can call them up.
bool IsWithoutArmies();
// The most men that this magic brings its caster; 0 for one that brings none.
int MostSummoned(const DataMagic& magic);
// The one by which he calls up men; may be none.
std::shared_ptr<const DataMagic> MagicOfSummons(const GeneralInfo& general);
// However many points he has, no general calls men up oftener in one battle.
constexpr int CallsABattle = 2;
// How often he still can, after so many calls.
int CallsLeft(const GeneralInfo& general, int callsMade);
// Whom his ranks lack. No magic brings more.
int MissingMen(const GeneralInfo& general);
