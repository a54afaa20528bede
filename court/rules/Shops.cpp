/*
 * Prices goods and sells them into the stock of the player's force, through two shops. ItemShop
 * uses the price from DataManager and pays with SpendGold; CoinShop works out a cost from the
 * item's figures and pays with CostMoney. In both, the goods are added only after the payment has
 * succeeded.
 */
#include "court/rules/Shops.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "court/rules/Player.h"
#include "world/DataManager.h"
#include "world/UserInfoControl.h"

#include <climits>

namespace {

constexpr int LeastCoinShopCost = 20, CostOfSpeed = 10;

} // namespace

bool ItemShop::Sells(const std::string& item) {
    return LuaDataManager::ItemPriceNew.Contains(item);
}

std::int64_t ItemShop::Total(const std::string& item, int pieces) {
    return std::int64_t{DataManager::GetItemPrice(item)} * pieces;
}

bool ItemShop::Buy(const std::string& item, int pieces) {
    KingInfo& force = PlayerForce();
    // Tested before paying, because zero pieces would cost 0, which SpendGold accepts.
    if (pieces < 1 || !SpendGold(Total(item, pieces))) return false;
    force.ObjectsAdd(item, pieces);
    return true;
}

int CoinShop::GetCost(const std::string& item) {
    const DataItem& row = LuaDataManager::Item.At(item);
    std::int64_t cost = std::int64_t{CostOfSpeed} * Utility::GetDataInt(row.Speed);
    // With Speed 3 and STR 5 the cost is 10 * 3 + 5 = 35, enough for Goods to list it; STR 5 alone
    // would fall below 20.
    for (const std::string* figure : {&row.STR, &row.INT, &row.MaxHP, &row.MaxMP}) cost += Utility::GetDataInt(*figure);
    return static_cast<int>(std::clamp<std::int64_t>(cost, INT_MIN, INT_MAX));
}

Names CoinShop::Goods() {
    Names items = LuaDataManager::Item.Keys();
    std::erase_if(items, [](const std::string& item) { return GetCost(item) < LeastCoinShopCost; });
    return items;
}

std::int64_t CoinShop::Total(const std::string& item, int pieces) {
    return std::int64_t{GetCost(item)} * pieces;
}

bool CoinShop::Buy(const std::string& item, int pieces) {
    KingInfo& force = PlayerForce();
    const std::int64_t total = Total(item, pieces);
    // The total is kept in 64 bits until here; one above INT_MAX is refused, as the cast would
    // change it.
    if (pieces < 1 || total > INT_MAX || !UserInfoControl::Instance().CostMoney(static_cast<int>(total))) return false;
    force.ObjectsAdd(item, pieces);
    return true;
}
