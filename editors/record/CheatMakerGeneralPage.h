#pragma once
#include "court/people/GeneralList.h"
#include "engine/view/Field.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

class CheatMakerContorl;

// The generals whose names hold what has been typed so far. A tap on one opens his panel.
class CheatMakerGeneralPage : public ViewPart<CheatMakerGeneralPage> {
public:
    void Open();
    // After an edit: the list keeps its place.
    void Refresh();
    void OnSearch();

    Ref<Field> m_generalViewInputField;
    Ref<Object> m_generalViewButtonSeach, m_generalViewButtonAll, m_root, m_itemExample, m_nobody;
    Ref<Text> m_textCount;
    Ref<CheatMakerContorl> m_control;

private:
    void Created() override;
    void Search();

    Names m_found;
    RowList<GeneralRow> m_list;
};
ELEMENTS(CheatMakerGeneralPage, m_generalViewInputField, m_generalViewButtonSeach, m_generalViewButtonAll, m_root,
         m_itemExample, m_nobody, m_textCount, m_control)
