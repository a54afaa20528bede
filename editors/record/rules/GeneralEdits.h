#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

// What the record editor does to a general of the current world as a whole.
namespace GeneralEdits {

// Those who may be edited and have this text in their names, by pinyin; for an empty text all, in the campaign's order.
Names Search(std::string_view text);

// The MOD's faces for new generals; where it has none, those of the campaign.
Names Faces();
void SetFace(GeneralInfo& general, const std::string& face);

// The very strong; where there are none, all who are more than ordinary.
Names FamousGenerals();
// He gets the figures of one of them, drawn by lot; nothing for an empty list. A prisoner stays one.
void TakeAfterOneOf(GeneralInfo& general, const Names& sources);
// Makes him what he was before the last of those, as long as he has kept his place in the world.
bool CanTurnBack(const GeneralInfo& general);
void TurnBack(GeneralInfo& general);

// What he had in use and no longer knows gives way.
void SetSkills(GeneralInfo& general, std::vector<int> ids, std::vector<int> levels);
void SetWiseSkills(GeneralInfo& general, std::vector<int> ids, std::vector<int> levels);

// Refused when the player's force would not outlast it.
Outcome CheckDeletion(const std::string& name);
// A force that he rules passes to his heir, or to the bandits.
Outcome Delete(std::string name);

} // namespace GeneralEdits
