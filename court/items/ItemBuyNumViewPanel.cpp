#include "court/items/ItemBuyNumViewPanel.h"

#include "config/Labels.h"
#include "court/rules/Shops.h"
#include "engine/view/Text.h"
#include "ui/toolkit/MessageBox.h"

COMPONENT(ItemBuyNumViewPanel)

void ItemBuyNumViewPanel::Show(const std::string& itemName) {
    const Ref<ItemBuyNumViewPanel> panel = View::Show();
    if (!panel) return;
    panel->m_itemName = itemName;
    Utility::SetLanguageText(panel->m_textName, itemName);
    panel->SetPieces(1);
}

void ItemBuyNumViewPanel::Created() {
    BindClose(m_buttonCancel, [] { DestroyView(); });
    BindClick(m_buttonAdd, [this] { SetPieces(m_pieces + 1); });
    BindClick(m_buttonReduce, [this] { SetPieces(m_pieces - 1); });
    BindClick(m_buttonOK, &ItemBuyNumViewPanel::OnButtonOK);
}

void ItemBuyNumViewPanel::SetPieces(int pieces) {
    m_pieces = std::max(pieces, 1);
    m_textNum->SetText(std::to_string(m_pieces));
    m_textCost->SetText(std::to_string(ItemShop::Total(m_itemName, m_pieces)));
}

void ItemBuyNumViewPanel::OnButtonOK() {
    if (m_itemName.empty()) return DestroyView(); // a script has opened it without an item
    if (!ItemShop::Buy(m_itemName, m_pieces)) return MessageBox::Show("您所拥有的金币数量不足!");
    DestroyView();
    MessageBox::Show("购买成功!");
}
