#pragma once
#include <string>

// Ways of moving the computer's generals that a MOD's scripts may call.

// Up to `num` of the strongest who are fit, never the ruler, in armies of at most `maxNum`.
void SetArmyMove(const std::string& fromCity, const std::string& toCity, int num, int maxNum);
// Each computer king gathers his generals in one city that faces his foes.
void ConcentrateTroops();
