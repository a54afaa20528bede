/*
 * Declares the panel for a single general, opened by his name through Show.
 */
#pragma once
#include "engine/view/Field.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

class GeneralSheet;

// One general in the record editor: his face and his story, another's figures, or his end.
class GeneralPanel_Cheatmaker_New : public View<GeneralPanel_Cheatmaker_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/GeneralPanel_Cheatmaker";

    static void Show(const std::string& generalName);
    // Redraws the sheet and the turn-back button. The view with all his values calls it too, so
    // that both agree after an edit there.
    void SetGeneralView();

    Ref<GeneralSheet> m_sheet;
    Ref<Object> m_buttonReturn, m_buttonComplete, m_buttonRandom, m_buttonRandomAD, m_buttonTurnBack, m_buttonDelete;
    Ref<Field> m_intputDescription;

private:
    void Created() override;
    void TakeAfterOneOf(const Names& sources);
    void OnButtonDelete();
    void Leave();

    // The key for every lookup; Show sets it before the first drawing.
    std::string m_generalName;
};
ELEMENTS(GeneralPanel_Cheatmaker_New, m_sheet, m_buttonReturn, m_buttonComplete, m_buttonRandom, m_buttonRandomAD,
         m_buttonTurnBack, m_buttonDelete, m_intputDescription)
