#pragma once
#include <string>

// A pack of gold coins in the coin shop.
struct XMLDataRechargeShop {
    std::string ProduceID;
    int RmbNum = 0;   // its price in yuan
    int MoneyNum = 0; // the coins in it

    // The packs are numbered 1 to 5; none for any other number.
    static const XMLDataRechargeShop* GetShopData(int id);
};
