#pragma once
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

class Text;

class GeneralSelectItem : public ListRow {
public:
    Ref<Object> m_face;
    Ref<Text> m_textName, m_textLevel, m_textStrength, m_textIntellect, m_textHP, m_textMP, m_textLoyal, m_textTired;

    void Show(const GeneralInfo& general);
};
ELEMENTS(GeneralSelectItem, m_face, m_textName, m_textLevel, m_textStrength, m_textIntellect, m_textHP, m_textMP,
         m_textLoyal, m_textTired)

// Picks one general from a table that can be sorted.
class GeneralSelectPanel_New : public View<GeneralSelectPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/GeneralSelectPanel";

    // Nothing for an empty list. `callback` runs when the view is gone, and not if it was closed without a choice.
    static void Show(Names listGenerals, Handler<std::string> callback);

    Ref<Object> m_panel, m_root, m_itemExample, m_buttonBG, m_buttonClose;
    std::vector<Ref<Object>> m_listTitle;

private:
    void Created() override;
    void ShowList();
    void Pick(int index);

    Names m_listGenerals;
    Handler<std::string> m_callback;
    RowList<GeneralSelectItem> m_list;
};
ELEMENTS(GeneralSelectPanel_New, m_panel, m_root, m_itemExample, m_buttonBG, m_buttonClose, m_listTitle)
DESCRIBE(GeneralSelectPanel_New, Show, DestroyView)
