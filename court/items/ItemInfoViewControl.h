#pragma once
#include "ui/toolkit/View.h"

class Text;

// One item in full, and the way to buy it if it is for sale.
class ItemInfoViewControl : public View<ItemInfoViewControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ItemInfoView";

    // Nothing for the empty name.
    static void Show(const std::string& itemName);
    // Puts its picture on a button that opens this view. The empty name hides the button.
    static void ShowBehind(Ref<Object> button, const std::string& itemName);

    Ref<Object> m_itemIcon, m_buttonBuy, m_buttonCancel;
    Ref<Text> m_textItemName, m_descript, m_property;

private:
    void Created() override;
    void SetItemName(const std::string& itemName);
};
ELEMENTS(ItemInfoViewControl, m_itemIcon, m_buttonBuy, m_buttonCancel, m_textItemName, m_descript, m_property)
