#pragma once
#include "engine/Shared.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/SlidingView.h"

class Tabs;
struct DataItem;

// The market: every item by kind. What has a price can be bought.
class ItemViewPanel : public SlidingView<ItemViewPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ItemViewPanel";

    Ref<Object> m_anchorUp, m_anchorDown, m_buttonClose, m_buttonAddMoney, m_itemRoot, m_itemExample;
    Ref<Tabs> m_tabs;

private:
    void Created() override;
    void Step() override;
    void ShowList(int tab);
    void FillRow(Object& row, const DataItem& item);

    std::vector<Shared<const DataItem>> m_listData;
    RowList<ListRow> m_list;
    int m_gold = 0; // by which the prices in view are marked
};
ELEMENTS(ItemViewPanel, m_anchorUp, m_anchorDown, m_buttonClose, m_buttonAddMoney, m_itemRoot, m_itemExample, m_tabs)
