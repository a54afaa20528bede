#pragma once
#include "ui/toolkit/SlidingView.h"
#include "world/Pointers.h"

// The coin shop: a row of cards. Only scripts open it.
class ShopUIControl : public SlidingView<ShopUIControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/Shop";

    Ref<Object> m_title, m_frame, m_info, m_content, m_itemRoot, m_itemExample, m_buttonClose, m_buttonRecharge;

private:
    void Created() override;
    // The cards come a few at a time.
    void Step() override;
    void AddCard(int index);

    Names m_listItemName;
    int m_cards = 0;
};
ELEMENTS(ShopUIControl, m_title, m_frame, m_info, m_content, m_itemRoot, m_itemExample, m_buttonClose, m_buttonRecharge)
