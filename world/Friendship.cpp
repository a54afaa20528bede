/*
 * Tests the bounds from the top down: 60 is already "平常", and -100 already "仇敌".
 */
#include "world/Friendship.h"

std::string FriendshipWord(int closeness) {
    constexpr int Cool = 60; // as Rules.Closeness.DislikedBelow
    if (closeness >= FriendsCloseness) return "交好";
    if (closeness >= 0) return closeness < Cool ? "冷淡" : "平常";
    return closeness > -FriendsCloseness ? "不睦" : "仇敌";
}
