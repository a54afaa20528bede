/*
 * Looks up a coin pack in a fixed array that lives as long as the program.
 */
#include "config/RechargeShop.h"

#include <iterator>

const XMLDataRechargeShop* XMLDataRechargeShop::GetShopData(int id) {
    static const XMLDataRechargeShop packs[] = {
        {"com.org.velmora02.yinzi01", 6, 66},      {"com.org.velmora02.yinzi02", 30, 500},
        {"com.org.velmora02.yinzi03", 68, 1200},   {"com.org.velmora02.yinzi04", 128, 2500},
        {"com.org.velmora02.yinzi05", 648, 14000},
    };
    // Number 1 is index 0, the pack of 66.
    return id >= 1 && id <= std::ssize(packs) ? &packs[id - 1] : nullptr;
}
