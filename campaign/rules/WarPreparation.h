#pragma once
#include "world/Pointers.h"

struct WarHandover;

// Fill the hand-over for a war of the player's, make both sides ready, and answer the line with which his king
// announces it. They throw when he takes no part.
std::string PrepareSiege(WarHandover& war, const ArmyPtr& army, CityInfo& city, int terrain);
std::string PrepareEncounter(WarHandover& war, const ArmyPtr& one, const ArmyPtr& other, int terrain);

// The guards who reinforce a computer's city for one war go again, wherever it has left them.
void DismissGuards(ArmyInfo& attacker);
// The same when a war that was announced does not take place.
void CallWarOff(const WarHandover& war);
