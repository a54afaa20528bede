#pragma once
#include "engine/Shared.h"

#include <memory>

class GeneralInfo;
class WarControl;
struct DataMagic;

// What pays for the player at this moment; `dunmere_battles 1000 advice` tells how much.
enum class Advice { None, Await, Cast, Charge, RideOut };

Advice AdviseNow(const WarControl& war);
// Whether the order to charge pays, whatever else may.
bool IsTimeToCharge(const WarControl& war);
// How many times as much he does to the other as the other to him, if nobody helps them.
float LeadInDuel(const GeneralInfo& general, const GeneralInfo& enemy);
// By so much that he does well to meet a lone enemy himself instead of leaving him to his men.
bool IsBetterInDuel(const GeneralInfo& general, const GeneralInfo& enemy);
// The player's, if he may cast one now that would do something.
Shared<const DataMagic> MagicToCast(const WarControl& war);

// His troops are bowmen, on foot or mounted.
bool LeadsBowmen(const GeneralInfo& general);
