#pragma once
#include "ui/toolkit/View.h"

class Text;

// How many pieces to buy.
class ItemBuyNumViewPanel : public View<ItemBuyNumViewPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ItemBuyNumView";

    static void Show(const std::string& itemName);

    Ref<Object> m_buttonOK, m_buttonCancel, m_buttonAdd, m_buttonReduce;
    Ref<Text> m_textName, m_textCost, m_textNum;

private:
    void Created() override;
    void SetPieces(int pieces);
    void OnButtonOK();

    std::string m_itemName;
    int m_pieces = 0;
};
ELEMENTS(ItemBuyNumViewPanel, m_buttonOK, m_buttonCancel, m_buttonAdd, m_buttonReduce, m_textName, m_textCost,
         m_textNum)
