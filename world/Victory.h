#pragma once

class GeneralInfo;

// What fought and computed battles have in common.

// The experience between his level and the next, divided by `parts`. His level stays.
void AddPartOfLevel(GeneralInfo& general, int parts);
// Half a level's experience, and the levels that it brings.
void LearnFromVictory(GeneralInfo& general);

// 0 without a horse that the tables know.
int HorseSpeed(const GeneralInfo& general);
// He rules a force that has a city left. However he rides, he then flees at RulerSpeed.
bool HasRealmToFleeTo(const GeneralInfo& general);
constexpr int RulerSpeed = 6;

// He escapes on a roll of 0 to 99 that is at most `chance`; else he is the captor's. True when he is taken.
bool FleeOrBeTaken(GeneralInfo& loser, int chance, const GeneralInfo& captor);
void TakePrisoner(GeneralInfo& loser, const GeneralInfo& captor);
