#pragma once
#include "core/OrderedMap.h"
#include "world/Pointers.h"

struct XMLDataGeneralPromotion;

// Titles among the player's generals: each has one holder at most. The king's own does not count.
namespace Titles {

// Of two who carry the same, the later in the king's list keeps it.
void SettleDoubles();
// Empty when it has none.
std::string HolderOf(const std::string& title);
bool HasCitiesFor(const XMLDataGeneralPromotion& title);
Names CandidatesFor(const XMLDataGeneralPromotion& title);
// False for no title.
bool IsHigher(const std::string& title, const std::string& other);
bool IsUntitled(const std::string& general);
// Whether a title that nobody holds suits somebody without one.
bool AreWaiting();
// Its former holder loses it, and the general his former title.
void Confer(const std::string& title, const std::string& general);
// Who should have which of the titles that nobody holds: the highest first, each to the worthiest whom it suits
// and who has no higher one.
OrderedMap<std::string, std::string> Proposal();
// What it asks and what it grants, in two lines.
std::string Describe(const XMLDataGeneralPromotion& title);
// The title, and a line on what each of its skills does.
std::string Explain(const XMLDataGeneralPromotion& title);

} // namespace Titles
