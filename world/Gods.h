#pragma once
#include <string>

// Who comes down to a duel: of three who might, the weakest on the easiest level, and the strongest on the hardest.
// Empty when there is nobody.
std::string DrawGod();
