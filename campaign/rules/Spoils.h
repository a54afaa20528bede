#pragma once
#include "world/Pointers.h"

// An item with the chance `dropPercent`, else "". It is an ordinary one with the chance `ordinaryPercent`, else unique.
std::string GetAwardItem(int dropPercent, int ordinaryPercent);

// What the player gets for a victory. These put it into his stock and wallet, and the line about it into MapNews.
void AwardForGods(const CityInfo& city);
void AwardForConquest(const CityInfo& city);
void AwardForDefence(const ArmyInfo& beaten);
void AwardForEncounter(const ArmyInfo& beaten);

// The prizes of the tournament. These answer the line about them.
std::string AwardForChampion();
std::string AwardForRunnerUp();
