#pragma once
#include "court/people/GeneralList.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

class GeneralSheet;

using GeneralItem = GeneralRow;

// A column of faces, and all about the general who is selected.
class GeneralPanel_New : public View<GeneralPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/GeneralPanel";

    // Nothing for an empty list. Their owner may equip them and set their skills.
    static void Show(Names listGenerals, bool isOwner);
    static void Prefetch();
    void UpdateInfo();

    Ref<Object> m_root, m_itemExample, m_buttonReturn, m_buttonUse, m_buttonChange;
    Ref<Object> m_buttonRoster; // a MOD's own view may lack it
    Ref<GeneralSheet> m_sheet;

private:
    void Created() override;
    void InitView(Names listGenerals, bool isOwner);
    void OnButtonRoster();
    const std::string& Selected() const { return m_listGenerals.at(m_list.Selected().value()); }

    Names m_listGenerals;
    RowList<GeneralItem> m_list;
};
ELEMENTS(GeneralPanel_New, m_root, m_itemExample, m_buttonReturn, m_buttonUse, m_buttonChange, m_sheet)
MAYBE(GeneralPanel_New, m_buttonRoster)
DESCRIBE(GeneralPanel_New, Show, DestroyView, UpdateInfo)
