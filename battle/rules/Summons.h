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
// How often his points still pay for it.
int CallsLeft(const GeneralInfo& general);
// Whom his ranks lack. No magic brings more.
int MissingMen(const GeneralInfo& general);
