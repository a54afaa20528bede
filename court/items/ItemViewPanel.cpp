/*
 * Shows the market with one tab for each kind of item. A change of tab makes ShowList gather the
 * matching items into m_listData, from which FillRow draws the rows. Step watches the wallet and
 * refreshes the list when the gold changes, because the colour of a price depends on it.
 */
#include "court/items/ItemViewPanel.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "court/Display.h"
#include "court/Tabs.h"
#include "court/items/ItemBuyNumViewPanel.h"
#include "court/items/ItemInfoViewControl.h"
#include "court/rules/Equipment.h"
#include "court/rules/Shops.h"
#include "world/UserInfoControl.h"
#include "world/chronicle/Annals.h"

#include <fmt/format.h>

COMPONENT(ItemViewPanel)

namespace {

constexpr int RowStep = 152, GrantedGold = 100;

void GrantGold() {
    UserInfoControl::Instance().AddMoney(GrantedGold);
    Annals::Instance().Note("受市肆之金");
    KingSays(fmt::format("获得{}金币!", GrantedGold));
}

} // namespace

void ItemViewPanel::Created() {
    CloseOn(m_buttonClose);
    BindClick(m_buttonAddMoney, GrantGold);
    SlideIn(m_anchorUp, {0, 300});
    SlideIn(m_anchorDown, {0, -600});
    // The gold must be known, and the handler below set, before the first tab is selected, as the
    // first rows already compare their prices with it.
    m_gold = UserInfoControl::Instance().Money();
    m_tabs->OnChanged = {this, &ItemViewPanel::ShowList};
    m_tabs->Select(0);
}

void ItemViewPanel::Step() {
    const int gold = UserInfoControl::Instance().Money();
    // exchange stores the new amount and returns the old, so a change refreshes the rows once and
    // not on each step.
    if (std::exchange(m_gold, gold) != gold) m_list.Refresh();
}

void ItemViewPanel::ShowList(int tab) {
    m_listData.clear();
    for (const auto& [name, item] : LuaDataManager::Item)
        if (item->TYPE == Equipment::KindAt(tab)) m_listData.push_back(item);
    m_list.Show(m_itemRoot, m_itemExample, RowStep, m_listData.size(),
                [this](ListRow& row, int index) { FillRow(row.Owner(), *m_listData.at(index)); });
}

void ItemViewPanel::FillRow(Object& row, const DataItem& item) {
    ItemInfoViewControl::ShowBehind(row.Child("BGItem/ItemImage"), item.Name);
    Utility::SetText(row.Child("LabelName"), item.Name);
    Utility::SetText(row.Child("LabelDescript"), DescribeWare(item));

    const Ref<Object> buy = row.Child("Buy/ButtonBuy");
    // The buy box and the "NotForSale" mark exclude each other.
    Ref(buy->Parent())->SetActive(ItemShop::Sells(item.Name));
    Ref(row.Child("NotForSale"))->SetActive(!ItemShop::Sells(item.Name));
    const std::int64_t price = ItemShop::Total(item.Name, 1);
    // With 100 gold a price of 120 is coloured, and one of exactly 100 is not.
    const bool isTooDear = price > m_gold;
    Utility::SetText(buy, fmt::format("购买\n花费{}{}{}金币", isTooDear ? "<color=#E8806A>" : "", price,
                                      isTooDear ? "</color>" : ""));
    BindClick(buy, [name = item.Name] { ItemBuyNumViewPanel::Show(name); });
}
