#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

struct XMLDataFuben;

// A challenge is a small war in an era of its own, which one army fights while its campaign waits in a saved game.
// Both ways replace the world at once.

// The army's generals become the player's force there, under their commander. `backupSlot` holds the campaign.
// When it is refused the campaign stands as it was.
Outcome EnterChallenge(const ArmyInfo& army, const XMLDataFuben& challenge, int backupSlot);

// A gate whose key a MOD has deleted stands open.
bool OpensGate(const GeneralInfo& commander, const XMLDataFuben& challenge);
// "古战场之门，主将携昆仑玉可入"
std::string WordOnGate(const XMLDataFuben& challenge);
// Where its key is to be had. Empty when only the MOD knows.
std::string WordOnKey(const XMLDataFuben& challenge);

// Loads the campaign; winners bring their growth, their stock and the prizes along. After a refusal there is no
// campaign to go on with.
Outcome LeaveChallenge(bool hasWon);
