#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

#include <optional>

// The player's side, new forces and new generals in the current world. What is refused changes nothing.
namespace Founding {

// What the player has chosen so far.
struct Plan {
    std::string king; // whom a new general serves
    std::string city;
    int flag = 0;            // of a new force; 0: none
    std::optional<int> type; // the figure, of one who is not made from a template
    bool isHidden = false;   // a new general waits in the city to be found
};

// The player takes over this force, and the map will open on its ruler.
void ChangeSides(const std::string& king);

// Towns and cities on the map that have no owner.
Names EmptyCities();
// From "1", as far as the table of flags goes without a gap.
Names Flags();

Outcome CheckIsGeneralNameUsable(const std::string& name);
Outcome CheckForcePlan(const Plan& plan);
Outcome CheckGeneralPlan(const Plan& plan);

// The new force becomes the player's. A new man takes after an ordinary general, drawn by lot.
Outcome CreateKing(const Plan& plan, const std::string& name);
Outcome CreateGeneral(const Plan& plan, const std::string& name);
// Under the template's own name.
Outcome CreateKingFromTemplate(const Plan& plan, const GeneralInfo& pattern);
Outcome CreateGeneralFromTemplate(const Plan& plan, const GeneralInfo& pattern);

} // namespace Founding
