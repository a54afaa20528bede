#pragma once
#include "world/Pointers.h"

// What is said of a party of the player's before it leaves.

// "白起等4将率兵390"
std::string TellOfParty(const std::string& major, const Names& generals);
// Beaten, it runs to a place that isn't the player's.
std::string TellOfStray(const ArmyInfo& army);
// On its way to a place: what it must take first, or how it avoids that, the chance against its garrison, whom the
// attack angers, "须先攻取朝歌，约七成胜算，友好60，攻则成仇", "绕道怀等3城，几无胜算"; of a challenge's gate, what
// opens it. Empty for an own place to which the way is open.
std::string WhatAwaits(const ArmyInfo& army, const CityInfo& city, const Names& detour = {});
// What speaks against its way: others' places on it, and how to avoid them; an ally's land, no men, a gate that stays
// shut, and what the scripts add; before all that a garrison that is too strong. Mostly empty.
std::string DoubtsAbout(const ArmyInfo& army, const std::string& target, const Names& detour = {});
