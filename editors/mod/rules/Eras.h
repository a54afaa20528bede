#pragma once
#include "core/Outcome.h"

#include <vector>

// The open MOD's eras, numbered from 1. A change is staged and holds for GamePublic's TimesList at once; the caller
// saves the pack. What is refused changes nothing.
//
// An era is its five tables, its title in Dunmar_System, and its row of TimesInfo, by which the game offers it. Its
// events and its own map move with it, but are not copied.
namespace Eras {

std::string YearOf(int era);

// By which the player knows it before he begins.
struct Card {
    std::string scene; // a picture
    std::string words; // about two lines
    bool operator==(const Card&) const = default;
};
Card CardOf(int era);
void SetCard(int era, const Card& card);

Outcome Change(int era, const std::string& name, const std::string& year);
// At the end, as a copy of the first era that is named `source`.
Outcome Add(const std::string& name, const std::string& year, const std::string& source);
// The later ones move down.
Outcome Delete(int era);

// After an import has staged these tables of the older edition, which knows neither events nor TimesInfo: its eras are
// offered under their own titles, and the built-in events, which tell of other people, stay out of them.
void Adopt(const std::vector<std::string>& tables, bool isTimesInfoImported);

} // namespace Eras
