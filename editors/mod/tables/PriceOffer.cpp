/*
 * Leads the player from newly made items to their prices. NewWithoutPrice compares the item table
 * before and after an edit, OfferPrices asks, and SetPrices opens the form for the first item with
 * the suggestion from PriceOfAlike. OK stores the price and saves the pack, and the callback of
 * that save opens the form for the rest. Cancel therefore ends the chain, and the later items stay
 * unpriced.
 */
#include "editors/mod/tables/PriceOffer.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/tables/ModConfigEditPropertyPanel.h"
#include "ui/toolkit/MessageBox.h"
#include "world/ItemValue.h"

#include <climits>

namespace {

// That of the item of its kind whose figures, and then whose level, are nearest; empty when none has one.
std::string PriceOfAlike(const std::string& name) {
    using Utility::GetDataInt;
    const auto item = LuaDataManager::Item.Get(name);
    std::string price;
    std::pair nearest(INT_MAX, INT_MAX);
    for (const auto& [other, gold] : LuaDataManager::ItemPriceNew) {
        const auto priced = LuaDataManager::Item.Get(other);
        if (!item || !priced || priced->TYPE != item->TYPE) continue;
        // Pairs compare by their first number, and by the second only when those are equal: (5, 9)
        // beats (6, 0), but loses to (5, 2). On a full tie the item met first stays.
        const std::pair distance(std::abs(PriceByFigures(*priced) - PriceByFigures(*item)),
                                 std::abs(GetDataInt(priced->Level) - GetDataInt(item->Level)));
        if (distance < nearest) nearest = distance, price = std::to_string(gold);
    }
    return price;
}

// One after another, each in the form of its price.
void SetPrices(const Names& items) {
    if (items.empty()) return;
    const std::string& item = items.front();
    // Loaded again for each item, so that it contains the price just stored for the one before. It
    // is shared because the form puts the record into it and `store` then writes it.
    const auto prices = std::make_shared<TableMap>(EditedTable::Named("ItemPrice").Load().value_or(TableMap()));
    const auto store = [prices, others = Names(items.begin() + 1, items.end())] {
        EditedTable::Named("ItemPrice").Store(*prices);
        ModEditorHelper::SavePack([others] { SetPrices(others); });
    };
    ModConfigEditPropertyPanel::Show("ItemPrice", "Name", {{"Name", item}, {"Price", PriceOfAlike(item)}}, prices,
                                     store);
}

} // namespace

Names NewWithoutPrice(const TableMap& formerly, const TableMap& now, const Renames& renames) {
    const std::optional<TableMap> prices = EditedTable::Named("ItemPrice").Load();
    Names items;
    if (!prices) return items; // damaged
    for (const auto& [name, item] : now) {
        const bool isUnpriced = IsNew(name, formerly, renames) && !prices->Contains(name);
        if (isUnpriced && item.ValueOr("Attrib") != "ONLYONE") items.push_back(name);
    }
    return items;
}

void OfferPrices(const Names& items) {
    if (items.empty()) return;
    MessageBox::Show("「" + Join(items, "」「") + "」还没有定价，市肆里买不到。\n现在定价吗？",
                     [items] { SetPrices(items); }, {}, {"定价", "不卖"});
}
