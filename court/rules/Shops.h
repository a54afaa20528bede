#pragma once
#include "world/Pointers.h"

// Both shops put what is bought into the player's stock. With too little gold: false, and nothing changes.

// Sells what the price table lists.
namespace ItemShop {

bool Sells(const std::string& item);
std::int64_t Total(const std::string& item, int pieces);
bool Buy(const std::string& item, int pieces);

} // namespace ItemShop

// Sells whatever is worth enough by its figures.
namespace CoinShop {

int GetCost(const std::string& item);
Names Goods();
std::int64_t Total(const std::string& item, int pieces);
bool Buy(const std::string& item, int pieces);

} // namespace CoinShop
