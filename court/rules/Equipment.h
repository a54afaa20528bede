#pragma once
#include "core/OrderedMap.h"
#include "world/Pointers.h"

struct DataItem;

// Handing out the player's stock.
namespace Equipment {

// The kinds of items, in the order of the tabs; the first three are worn.
const char* KindAt(int tab);
// In the stock's order.
Names StockOf(const std::string& kind);
// Empty for an empty slot, and for what is not worn.
std::string Worn(const GeneralInfo& general, const std::string& kind);

// Gives him what is better than his own; answers it as weapon, horse, treasure.
Names EquipBest(GeneralInfo& general);
// The strongest choose first. Answers who got what.
OrderedMap<std::string, Names> EquipAll();

// His figures as texts, with what the item (if any) would change in colour.
struct Preview {
    std::string level = "0", strength = "0", intellect = "0", hp = "0", mp = "0", loyal = "0", tired = "0";

    static Preview Of(const GeneralInfo& general, const DataItem* item);
};

} // namespace Equipment
