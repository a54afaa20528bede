#include "editors/mod/tables/PriceOffer.h"

#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/ModConfigEditPropertyPanel.h"
#include "ui/toolkit/MessageBox.h"

#include <climits>

namespace {

TableMap Stored(const std::string& table) {
    return EditedTable::Named(table).Load().value_or(TableMap());
}

// That of the item of its kind whose level is nearest; empty when none has one.
std::string PriceOfAlike(const TableRecord& item) {
    const TableMap prices = Stored("ItemPrice");
    std::string price;
    int nearest = INT_MAX;
    for (const auto& [name, other] : Stored("Item")) {
        const TableRecord* priced = prices.Find(name);
        if (!priced || other.ValueOr("TYPE") != item.ValueOr("TYPE")) continue;
        const int distance = std::abs(NumberIn(other, "Level") - NumberIn(item, "Level"));
        if (distance >= nearest) continue;
        nearest = distance;
        price = priced->ValueOr("Price");
    }
    return price;
}

// One after another, each in the form of its price.
void SetPrices(const Names& items) {
    if (items.empty()) return;
    const std::string& item = items.front();
    const auto prices = std::make_shared<TableMap>(Stored("ItemPrice"));
    const auto store = [prices, others = Names(items.begin() + 1, items.end())] {
        EditedTable::Named("ItemPrice").Store(*prices);
        ModEditorHelper::SavePack([others] { SetPrices(others); });
    };
    ModConfigEditPropertyPanel::Show(
        "ItemPrice", "Name", {{"Name", item}, {"Price", PriceOfAlike(Stored("Item").ValueOr(item))}}, prices, store);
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
