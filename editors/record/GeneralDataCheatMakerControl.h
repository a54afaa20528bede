/*
 * Declares the view that has a button for each value that can be edited of a general. Its elements
 * are public and listed in the macros at the end, while the handlers behind the buttons stay
 * private.
 */
#pragma once
#include "editors/record/CheatMakerView.h"

struct GeneralValue;

// Every value of the general whom the record editor is editing. Scripts open it, fill its cells and close it.
class GeneralDataCheatMakerControl : public View<GeneralDataCheatMakerControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/GeneralDataCheatMaker";

    // For scripts, which close the view with it; the return button goes through OnBack.
    static void UnInitialize() { DestroyView(); }
    void SetGeneralView();
    void OnBack();

    Ref<Object> m_buttonReturn, m_buttonHeadIcon, m_textName, m_buttonKing, m_buttonRandom, m_buttonTurnBack,
        m_buttonSaveTemplate;
    Ref<Object> m_buttonLevel, m_buttonLoyal, m_buttonStrength, m_buttonIntellect, m_buttonMorale, m_buttonMP,
        m_buttonHP, m_buttonSoldierNum;
    Ref<Object> m_buttonWeapon, m_buttonHorse, m_buttonThing, m_buttonBattleArray, m_buttonForce, m_buttonSkill,
        m_buttonWise;

private:
    void Created() override;
    void Started() override;
    // Keeps a reference to `value` in the button's handler, so pass one that lives at least as
    // long as the view.
    void BindValue(Ref<Object> button, const GeneralValue& value, CheatMakerView::Describe describe);
    void OnButtonSkill();
    void OnButtonWise();
    void OnButtonRandom();
    void OnButtonSaveTemplate();
    void LabelTemplateButton();
};
// One list serves both ELEMENTS and DESCRIBE, so a new element is added just once.
// m_buttonTurnBack stands outside it, as it is named in ELEMENTS alone.
#define GENERAL_DATA_ELEMENTS \
    m_buttonReturn, m_buttonHeadIcon, m_textName, m_buttonKing, m_buttonRandom, m_buttonSaveTemplate, m_buttonLevel, \
        m_buttonLoyal, m_buttonStrength, m_buttonIntellect, m_buttonMorale, m_buttonMP, m_buttonHP, \
        m_buttonSoldierNum, m_buttonWeapon, m_buttonHorse, m_buttonThing, m_buttonBattleArray, m_buttonForce, \
        m_buttonSkill, m_buttonWise
ELEMENTS(GeneralDataCheatMakerControl, GENERAL_DATA_ELEMENTS, m_buttonTurnBack)
DESCRIBE(GeneralDataCheatMakerControl, UnInitialize, SetGeneralView, OnBack, GENERAL_DATA_ELEMENTS)
