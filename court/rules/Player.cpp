/*
 * Tells who the player is and pays from his wallet.
 */
#include "court/rules/Player.h"

#include "world/UserInfoControl.h"
#include "world/World.h"

const std::string& PlayerKing() {
    return World::Current().CurrentKing;
}

KingInfo& PlayerForce() {
    return King(PlayerKing());
}

bool SpendGold(std::int64_t gold) {
    UserInfoControl& wallet = UserInfoControl::Instance();
    // A negative sum would add gold when its sign is turned below.
    if (gold < 0 || gold > wallet.Money()) return false;
    wallet.AddMoney(-static_cast<int>(gold));
    return true;
}
