#pragma once
#include "core/Outcome.h"
#include "court/people/GeneralList.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

class Image;

class PrisonerItem : public GeneralRow {
public:
    Ref<Text> m_faceUsed; // what has become of him this year

    void Show(const GeneralInfo& prisoner);
};
ELEMENTS(PrisonerItem, m_faceUsed)

// The player's prisoners. Each can be persuaded or executed once a year, and stays listed until the screen closes.
class PrisonerPanel_New : public View<PrisonerPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/PrisonerPanel";

    static void Show(Names listGenerals);

    Ref<Object> m_panel, m_root, m_itemExample, m_empty, m_captive, m_buttonBG, m_buttonClose;
    Ref<Object> m_buttonSurrender, m_buttonSurrenderAll, m_buttonInformation, m_buttonKill;
    Ref<Image> m_head;     // the selected one's, in the painted cell; a MOD's own view may lack this and the next
    Ref<Text> m_textTerms; // what his chances hang on, to be persuaded and to escape

private:
    void Created() override;
    void InitView(Names listGenerals);
    const std::string& Selected() const { return m_listGenerals.at(m_list.Selected().value()); }
    void Refresh();
    void Report(const Outcome& persuasion, const std::string& captive, const std::string& words);
    void OnButtonSurrender();
    void OnButtonSurrenderAll();
    void OnButtonInformation();
    void OnKillOk();

    Names m_listGenerals;
    RowList<PrisonerItem> m_list;
};
ELEMENTS(PrisonerPanel_New, m_panel, m_root, m_itemExample, m_empty, m_captive, m_buttonBG, m_buttonClose,
         m_buttonSurrender, m_buttonSurrenderAll, m_buttonInformation, m_buttonKill)
MAYBE(PrisonerPanel_New, m_head, m_textTerms)
