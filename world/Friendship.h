#pragma once
#include <string>

// Closeness from which a king is a friend, against whom nobody likes to march.
constexpr int FriendsCloseness = 100;
// At most this is left between two in the year of a war, and in the next.
constexpr int FoesCloseness = -75;
constexpr int MostCloseness = 999;
constexpr int ClosenessStep = 100; // of a war, or of an alliance

// What a king's closeness to another means: "交好", "平常", ...
std::string FriendshipWord(int closeness);
