#pragma once
#include "engine/Job.h"
#include "engine/view/Text.h"
#include "ui/toolkit/DialoguePanel.h"

class Slider;

// Before a war of the player's: both sides, and whether he fights it or has it computed.
class SkipBattlePanel_New : public View<SkipBattlePanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/SkipBattlePanel";
    static void Show(const std::string& line); // his king's, on the war

    // Each list holds the left side's, then the right's.
    std::vector<Ref<Text>> m_king, m_major, m_wise, m_textGeneralNum, m_textSoldierNum;
    std::vector<Ref<Object>> m_face, m_buttonGeneralInfo;
    Ref<Text> m_textOdds, m_textOddsFought; // if he has it computed, and if he leaves the battles to the generals
    Ref<Slider> m_balance, m_balanceFought;
    Ref<Text> m_place, m_defense, m_textWalls, m_textAfterwards;
    Ref<Object> m_walls; // of a siege
    Ref<Object> m_sheet; // all but the king, who speaks while the camera is on its way
    Ref<SpeechPlate> m_speech;
    Ref<Object> m_buttonFight, m_buttonSave, m_buttonSkip, m_buttonRetreat;

private:
    void Created() override;
    void ShowSide(size_t index);
    void ShowWhatDecides();
    void Say(const std::string& line);
    Job OpenSheet();
};
ELEMENTS(SkipBattlePanel_New, m_king, m_major, m_wise, m_textGeneralNum, m_textSoldierNum, m_face, m_buttonGeneralInfo,
         m_textOdds, m_balance, m_place, m_defense, m_textWalls, m_walls, m_buttonFight, m_buttonSave, m_buttonSkip)
MAYBE(SkipBattlePanel_New, m_sheet, m_speech, m_textAfterwards, m_textOddsFought, m_balanceFought, m_buttonRetreat)
