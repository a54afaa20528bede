#pragma once
#include "court/rules/Punishment.h"

// Lets the player pick one of his generals, and asks once more.
void AskWhomToPunish(Punishment punishment);
