#pragma once
#include "battle/rules/WarHandover.h"

// Hands over a war of the player's, makes both sides ready, and answers the line with which his king announces it.
// Throws when he takes no part.
std::string Prepare(WarHandover& war, const WarHandover& begun, int terrain);
// It was prepared, and does not take place.
void CallOff(const WarHandover& war);

// Who reinforce a computer's city for one war go again, wherever it has left them.
void DismissGuards();
