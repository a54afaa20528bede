#include "world/Friendship.h"

std::string FriendshipWord(int closeness) {
    if (closeness >= FriendsCloseness) return "交好";
    if (closeness >= 0) return "平常";
    return closeness > -FriendsCloseness ? "不睦" : "仇敌";
}
