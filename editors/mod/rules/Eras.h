#pragma once
#include "core/Outcome.h"

// The open MOD's eras, numbered from 1. A change is staged and holds for GamePublic's TimesList at once; the caller
// saves the pack. What is refused changes nothing.
//
// An era is its five tables, its title in Dunmar_System, and its row of TimesInfo, by which the game offers it. Its
// events and its own map stay with the number.
namespace Eras {

std::string YearOf(int era);

Outcome Change(int era, const std::string& name, const std::string& year);
// At the end, as a copy of the first era that is named `source`.
Outcome Add(const std::string& name, const std::string& year, const std::string& source);
// The later ones move down.
Outcome Delete(int era);

} // namespace Eras
