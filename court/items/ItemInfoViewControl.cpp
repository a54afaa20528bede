/*
 * Shows one item in full, with its effects, its worth as a gift and a buy button where the shop
 * sells it. Other views tie it to an icon through ShowBehind, whose click leads to Show, and Show
 * has SetItemName fill the opened view.
 */
#include "court/items/ItemInfoViewControl.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "court/Display.h"
#include "court/items/ItemBuyNumViewPanel.h"
#include "court/rules/Diplomacy.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Shops.h"
#include "engine/view/Text.h"

#include <fmt/format.h>

COMPONENT(ItemInfoViewControl)

void ItemInfoViewControl::Show(const std::string& itemName) {
    if (itemName.empty()) return;
    if (const auto view = View::Show()) view->SetItemName(itemName);
}

void ItemInfoViewControl::ShowBehind(Ref<Object> button, const std::string& itemName) {
    ShowItemIcon(button, itemName);
    // The handler keeps its own copy of the name, since the caller's string may be gone by the
    // time of the click.
    InputManager::Instance().AddOnClickEvent(button, [itemName] { Show(itemName); });
}

void ItemInfoViewControl::Created() {
    BindClose(m_buttonCancel, [] { DestroyView(); });
}

void ItemInfoViewControl::SetItemName(const std::string& itemName) {
    // Null for a name that the loaded data lacks: the view then shows a notice, no properties and
    // no buy button.
    const auto item = LuaDataManager::Item.Get(itemName);
    ShowItemIcon(m_itemIcon, itemName);
    Utility::SetLanguageText(m_textItemName, itemName);
    m_descript->SetText(item ? item->Description : "当前模组中没有这件物品。");
    m_property->SetText(
        item ? fmt::format("{}\n赠与他国：友好度+{}起", EffectsOf(*item), GiftOffer::LeastGain(itemName)) : "");
    m_buttonBuy->SetActive(item && ItemShop::Sells(itemName));
    BindClick(m_buttonBuy, [itemName] { ItemBuyNumViewPanel::Show(itemName); });
}
