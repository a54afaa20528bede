#pragma once
#include "world/Pointers.h"

struct WarHandover;

// The struck down stay behind in wars of the player's, on both sides. Their place or army still decides their fate.

// By the scripts' measure. If all are wounded, the strongest rides out alone.
Names WhoRidesOut(const Names& generals);
// Everybody may fight, but who stays behind.
void MusterSides(WarHandover& war);
// Who has stayed behind on the beaten side flees or is taken, as if he had fought.
void Overrun(const Names& behind, const GeneralInfo& victor);
void OverrunLosers(const WarHandover& war);
