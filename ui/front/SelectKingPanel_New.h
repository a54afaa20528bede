#pragma once
#include "ui/front/NameRow.h"
#include "ui/front/RealmPanel.h"

class SelectKingItem : public NameRow {
public:
    void Show(const std::string& king);

    Ref<Text> m_textHardship;
};
ELEMENTS(SelectKingItem, m_textName, m_textHardship)

// The kings of the era that was just loaded; the chosen one becomes the player's.
class SelectKingPanel_New : public View<SelectKingPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/SelectKingPanel";

    Ref<Object> m_root, m_itemExample, m_buttonReturn, m_buttonFight;
    Ref<RealmPanel> m_realm;

private:
    void Created() override;
    void OnButtonFight();

    RowList<SelectKingItem> m_list;
    Names m_listKing;
};
ELEMENTS(SelectKingPanel_New, m_root, m_itemExample, m_buttonReturn, m_buttonFight, m_realm)
