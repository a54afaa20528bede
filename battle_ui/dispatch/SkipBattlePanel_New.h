#pragma once
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"

class Slider;

// Before a war of the player's: both sides, and whether he fights it, has it computed or gives it up.
class SkipBattlePanel_New : public View<SkipBattlePanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/SkipBattlePanel";

    // Each list holds the left side's, then the right's.
    std::vector<Ref<Text>> m_king, m_major, m_wise, m_textGeneralNum, m_textSoldierNum;
    std::vector<Ref<Object>> m_face, m_buttonGeneralInfo;
    Ref<Text> m_textOdds;
    Ref<Slider> m_balance;
    Ref<Text> m_textSkipped, m_textFought; // what either way costs
    Ref<Text> m_place, m_defense, m_textWalls;
    Ref<Object> m_walls; // of a siege
    Ref<Object> m_buttonFight, m_buttonSave, m_buttonSkip, m_buttonRetreat;

private:
    void Created() override;
    void ShowSide(size_t index);
    void ShowWhatDecides();
};
ELEMENTS(SkipBattlePanel_New, m_king, m_major, m_wise, m_textGeneralNum, m_textSoldierNum, m_face, m_buttonGeneralInfo,
         m_textOdds, m_balance, m_textSkipped, m_textFought, m_place, m_defense, m_textWalls, m_walls, m_buttonFight,
         m_buttonSave, m_buttonSkip)
MAYBE(SkipBattlePanel_New, m_buttonRetreat)
