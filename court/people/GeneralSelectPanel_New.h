#pragma once
#include "court/people/GeneralList.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

using GeneralSelectItem = GeneralRow;

// Picks one general from a table that can be sorted.
class GeneralSelectPanel_New : public View<GeneralSelectPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/GeneralSelectPanel";

    // Nothing for an empty list. `callback` runs when the view is gone, and not if it was closed without a choice.
    static void Show(Names listGenerals, Handler<std::string> callback);

    Ref<Object> m_panel, m_root, m_itemExample, m_buttonBG, m_buttonClose;
    std::vector<Ref<ColumnHead>> m_listTitle;

private:
    void Created() override;
    void ShowList();
    void Pick(int index);

    Names m_listGenerals;
    Handler<std::string> m_callback;
    RowList<GeneralSelectItem> m_list;
};
ELEMENTS(GeneralSelectPanel_New, m_panel, m_root, m_itemExample, m_buttonBG, m_buttonClose)
MAYBE(GeneralSelectPanel_New, m_listTitle)
DESCRIBE(GeneralSelectPanel_New, Show, DestroyView)
