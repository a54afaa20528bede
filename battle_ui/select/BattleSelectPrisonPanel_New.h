#pragma once
#include "battle_ui/rules/Verdicts.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"

class Text;
class Toggle;

class BattleSelectPrisonerItem : public ListRow {
public:
    Ref<Object> m_generalFace;
    Ref<Text> m_textGeneralName, m_textLevel, m_textStrength, m_textIntellect;
    Ref<Toggle> m_togglePrison, m_toggleRelease, m_toggleKill;

    void Show(const Verdict& verdict, Handler<Fate> onChosen);
};
ELEMENTS(BattleSelectPrisonerItem, m_generalFace, m_textGeneralName, m_textLevel, m_textStrength, m_textIntellect,
         m_togglePrison, m_toggleRelease, m_toggleKill)

// The player keeps, releases or kills each general taken in the war that he has won. That ends the war.
class BattleSelectPrisonPanel_New : public View<BattleSelectPrisonPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/BattleSelectPrisonPanel";

    Ref<Object> m_panel, m_listPrisonRoot, m_itemExamplePrision, m_buttonPrisonOK;

private:
    void Created() override;
    void SayLastWords() const;
    void OnButtonPrisonComplete();

    std::vector<Verdict> m_verdicts;
    RowList<BattleSelectPrisonerItem> m_list;
};
ELEMENTS(BattleSelectPrisonPanel_New, m_panel, m_listPrisonRoot, m_itemExamplePrision, m_buttonPrisonOK)
