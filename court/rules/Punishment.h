#pragma once
#include "world/Pointers.h"

enum class Punishment { Exile, Death };

// The player's generals in cities, but for the king, governors and strategists.
Names PunishableGenerals();
// For one of those, or a prisoner.
void Punish(const std::string& name, Punishment punishment);
