#pragma once
#include "events/editor/HistoricalEventsPage.h"
#include "events/editor/ValueEditors.h"

// The event editor's third page: the kinds of conditions or of results, and the panel of one entry, which is built from
// its kind's description. An entry of the event is changed in place; a new one joins it by OK.
class HistoricalEventsConditionsUIControl : public HistoricalEventsPage {
public:
    // For the next time that the page enters.
    void CreateEntry(EventPtr event, bool isCondition);
    void EditEntry(EventPtr event, int index);
    // Closes a value editor, else drops a new entry, else leaves the page.
    void OnBack() override;
    bool HoldsDraft() const override;

    Ref<Object> m_content, m_kinds, m_kindsRoot, m_kindExample;
    Ref<Object> m_panel, m_cellsRoot, m_cellExample, m_buttonOK, m_requiredNote;
    Ref<Text> m_textKindsTitle, m_textPanelTitle, m_textHelp;
    Ref<HECommonNameEditor> m_nameEditor;
    Ref<HECommonNumEditor> m_numEditor;
    Ref<HECommonBoolEditor> m_boolEditor;
    Ref<HECommonTextEditor> m_textEditor;

private:
    void Created() override;
    void ShowView() override;
    void ShowKinds();
    void OnButtonKind(HistoricalEventsDefine::ConditionType type);
    void ShowPanel();
    void OpenValueEditor(const HistoricalEventsDefine::FormCell& cell);
    void OnButtonOK();
    void Keep();
    bool HoldsNewEntry() const;

    EventPtr m_eventInfo;
    bool m_isCondition = false, m_isNew = false;
    std::shared_ptr<HistoricalEventsDefine::ConditionData> m_conditionData; // none while the kinds are shown
    Ref<ValueEditor> m_valueEditor;                                         // the open one
};
ELEMENTS(HistoricalEventsConditionsUIControl, m_window, m_content, m_kinds, m_kindsRoot, m_kindExample, m_panel,
         m_cellsRoot, m_cellExample, m_buttonOK, m_requiredNote, m_textKindsTitle, m_textPanelTitle, m_textHelp,
         m_nameEditor, m_numEditor, m_boolEditor, m_textEditor)
