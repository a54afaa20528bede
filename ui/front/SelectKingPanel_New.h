#pragma once
#include "ui/front/NameRow.h"
#include "ui/front/RealmPanel.h"
#include "ui/front/RulesPanel.h"

class RealmFlag;

// A king as a banner in his realm's colour. The chosen one hangs lower.
class SelectKingItem : public NameRow {
public:
    static constexpr int Step = 160;

    Ref<RealmFlag> m_flag;
    Ref<Object> m_face;
    Ref<Text> m_textCaption, m_textHardship;

    void Show(const std::string& king, bool isChosen);

private:
    void Created() override;

    float m_length = 0; // of the cloth
};
ELEMENTS(SelectKingItem, m_textName, m_textCaption, m_textHardship, m_flag, m_face)

// The kings of the era that was just loaded; the chosen one becomes the player's.
class SelectKingPanel_New : public View<SelectKingPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/SelectKingPanel";

    Ref<Object> m_root, m_itemExample, m_buttonReturn, m_buttonFight;
    Ref<RealmPanel> m_realm;
    Ref<DifficultyChoice> m_difficulty;

private:
    void Created() override;
    void OnButtonFight();

    RowList<SelectKingItem> m_list;
    Names m_listKing;
};
ELEMENTS(SelectKingPanel_New, m_root, m_itemExample, m_buttonReturn, m_buttonFight, m_realm, m_difficulty)
