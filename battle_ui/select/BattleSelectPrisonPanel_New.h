#pragma once
#include "battle_ui/rules/Verdicts.h"
#include "court/people/GeneralList.h"
#include "ui/toolkit/View.h"

class Image;
class RealmFlag;
class Toggle;

class BattleSelectPrisonerItem : public GeneralRow {
public:
    Ref<Toggle> m_togglePrison, m_toggleRelease, m_toggleKill;

    void Show(const Verdict& verdict, Handler<Verdict::Fate> onChosen);
};
ELEMENTS(BattleSelectPrisonerItem, m_togglePrison, m_toggleRelease, m_toggleKill)

// The player keeps, releases or kills each general taken in the war that he has won.
class BattleSelectPrisonPanel_New : public View<BattleSelectPrisonPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/BattleSelectPrisonPanel";

    // Takes the place of the war's report, and ends the war; where nobody was taken, at once.
    static void Ask();

    Ref<Object> m_panel, m_listPrisonRoot, m_itemExamplePrision, m_buttonPrisonOK;
    Ref<RealmFlag> m_standard;         // the victor's
    Ref<Image> m_ours;                 // what the men wear who stand under it ...
    std::vector<Ref<Image>> m_theirs;  // ... and those who kneel
    std::vector<Ref<Image>> m_heads;   // of those
    std::vector<Ref<Object>> m_others; // who kneel beside the first

private:
    void Created() override;
    void Dye();
    void OnButtonPrisonComplete();

    std::vector<Verdict> m_verdicts;
    RowList<BattleSelectPrisonerItem> m_list;
};
ELEMENTS(BattleSelectPrisonPanel_New, m_panel, m_listPrisonRoot, m_itemExamplePrision, m_buttonPrisonOK)
MAYBE(BattleSelectPrisonPanel_New, m_standard, m_ours, m_theirs, m_heads, m_others)
