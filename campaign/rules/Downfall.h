#pragma once

// Lets the force pass on if its ruler is dead, taken or gone over. Bandits and gods never do.
void CheckIsKingOver(std::string kingName);
// To his heir, else to the bandits; the player has no heir. What is to be said of it goes into MapNews.
void SetKingOver(std::string kingName);

// The ruler gives up, and his force passes to that king.
void Submit(std::string kingName, std::string to);

// Places without owner join the player, who has nobody left beside him.
void TakeWhatIsLeft();

enum class CampaignEnd { NotYet, Won, Lost };
// On the hardest level the gods enter the contest when the last mortal rival is gone.
CampaignEnd TestCampaignEnd();
