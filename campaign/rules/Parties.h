#pragma once
#include "world/Pointers.h"

// What is said of a party of the player's before it leaves.

// "白起等4将率兵390"
std::string TellOfParty(const std::string& major, const Names& generals);
// Its chance at a place and who holds that, "约六成胜算：不下十将把守"; of the first place on the way that it must
// take, "须先取朝歌，约二成胜算：…". Empty for his own.
std::string WhatAwaits(const ArmyInfo& army, const CityInfo& city);
// What speaks against its way: others' places on it, an ally's land, no men or little hope, a gate that stays shut, and
// what the scripts add. Mostly empty.
std::string DoubtsAbout(const ArmyInfo& army, const std::string& target);
