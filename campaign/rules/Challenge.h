#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

struct XMLDataFuben;

// A challenge is a small war in an era of its own, which one army fights while its campaign waits in a saved game.
// Both ways replace the world at once.

// The army's generals become the player's force there, under their commander. `backupSlot` holds the campaign.
// When it is refused the campaign stands as it was.
Outcome EnterChallenge(const ArmyInfo& army, const XMLDataFuben& challenge, int backupSlot);

// Loads the campaign; winners bring their growth, their stock and the prizes along. After a refusal there is no
// campaign to go on with.
Outcome LeaveChallenge(bool hasWon);
