#pragma once
#include "world/Pointers.h"

#include <string>

// What a MOD holds besides tables of records. Changes are staged; the caller saves the pack.
namespace ModLists {

constexpr const char* HiddenCities = "Config/Extend/CityHide";
constexpr const char* Gods = "Config/Extend/God";
// Stands for a list without names, and on the screen for a name yet to be typed.
constexpr const char* NoName = "空";

// One a line.
Names LoadNames(const std::string& path);
// The first such name gives way to the new one. In place of NoName that is added; an empty one removes.
void StageName(const std::string& path, const std::string& former, const std::string& name);

// Whether that table, "City" or "King", has such a record in any era.
bool IsInAnyEra(const std::string& table, const std::string& name);

// The gold that every campaign begins with. Only nine characters count; what is no number, or below 0, is 0.
void StageGold(const std::string& typed);

} // namespace ModLists
