#pragma once
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

class CheatMakerContorl;

class FoundGeneralRow : public ListRow {
public:
    Ref<Text> m_textName, m_textKing, m_textCity, m_textLevel, m_textStrength, m_textIntellect;

    void Show(const GeneralInfo& general);
};
ELEMENTS(FoundGeneralRow, m_textName, m_textKing, m_textCity, m_textLevel, m_textStrength, m_textIntellect)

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
    RowList<FoundGeneralRow> m_list;
};
ELEMENTS(CheatMakerGeneralPage, m_generalViewInputField, m_generalViewButtonSeach, m_generalViewButtonAll, m_root,
         m_itemExample, m_nobody, m_textCount, m_control)
