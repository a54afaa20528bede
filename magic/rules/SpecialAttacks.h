#pragma once
#include <vector>

class GeneralInfo;

// When a general makes a special attack instead of a blow, and which.
namespace SpecialAttacks {

// Percent, each time that a blow is due. byIntellect: the option, under which strength does not count.
int Chance(const GeneralInfo& own, const GeneralInfo& enemy, bool byIntellect);
// Real seconds since the last one of either side.
int CoolDown(const GeneralInfo& own, const GeneralInfo& enemy, bool byIntellect);
// Keys of MagicExtend: his own, his items', the campaign's for him, and beside any of those his title's.
std::vector<int> Of(const GeneralInfo& general);

} // namespace SpecialAttacks
