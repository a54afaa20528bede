#pragma once
#include "engine/Describe.h"
#include "world/Pointers.h"

#include <string_view>

struct DataWise;

namespace Utility {

// By the MOD's table of short names; a name that it lacks stays as it is.
std::string GetGeneralShortName(const std::string& name);
std::string GetGeneralNameFromShortName(const std::string& shortName);
// "君主", "秦昭襄王麾下", "在野" and so on; empty for an unknown name.
std::string GetStanding(const std::string& name);
// With its grade, in colour tags.
std::string GetWiseSkillName(int id);
// Of a troop kind; any other word stays as it is.
std::string NameOfTroops(const std::string& kind);
// For the editors' lists: "(低)", "(中)", "(高)", or empty.
std::string GetWiseGrade(const DataWise& skill);

// Keys, in any case: name, force, weapon, horse, thing (ascending); level, strength, intellect, hp, mp, morale, tired,
// loyal, soldier (the highest first). Any other reverses the list.
void SortGenerals(Names& names, std::string_view key);
Names SortKeys(); // all of these
// By the initials of the pinyin, character by character.
Names SortByChines(Names texts);
// 200 to 225 for the initials A to Z of a common character, its capital's code for ASCII, else 0.
int GetSpellByOneChar(char32_t character);

// A city's guards are made for one siege. Nobody can take them, nobody else may have their name, and whoever's begins
// with it is not saved.
constexpr char GuardName[] = "禁卫军";
bool IsNamedAsGuard(std::string_view name);
// Whether a typed name can stand in the lists of a saved game: it has no ",", no "|" and no control character.
bool IsFreeOfSeparators(std::string_view name);

} // namespace Utility

// For scripts that sort names by themselves.
struct SortByChinesHelper {
    std::string Name;
    bool IncreasingSort = true;

    // -1 when this one comes first, else 1.
    int CompareTo(const SortByChinesHelper& other) const;
};
DESCRIBE(SortByChinesHelper, Name, IncreasingSort, CompareTo)
