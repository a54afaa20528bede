#pragma once
#include "ui/toolkit/DoubleTap.h"
#include "ui/toolkit/View.h"

class Image;
class Text;
class Toggle;
class WarSidePanel;
class WarWitness;
struct BattleReport;

// Tells how the last battle went, and lets the player send his next general; or ends the war.
class BattleSelectPanel_New : public View<BattleSelectPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/BattleSelectPanel";

    Ref<WarSidePanel> m_left, m_right;
    Ref<Image> m_leftFlag, m_rightFlag; // beside the drum
    Ref<Object> m_buttonFight, m_buttonConfig, m_buttonPosition, m_buttonRetreat;
    Ref<Object> m_buttonPass, m_buttonSkip; // for this battle, and for the rest of the war
    Ref<Object> m_positionRoot, m_buttonPositionBG;
    Ref<Toggle> m_toggleFront, m_toggleBack;
    Ref<Object> m_passed; // how the battle went that was passed over last
    Ref<Text> m_textPassed;
    Ref<Object> m_outlook; // for the pair that is shown
    Ref<Text> m_textTroops, m_textWalls;

private:
    void Created() override;
    void LateStep() override;
    void DyeFlags();
    void Tell(const BattleReport& report);
    void Propose();
    void BindButtons();
    void EnableButtons();
    void ShowOutlook();
    void OnButtonFight();
    void PassBattle();
    void SkipRest();
    void EndUnseen(const WarWitness& witness);
    void OnButtonPosition();
    void SetPosition(int position);

    bool m_isPairNamed = false;
    DoubleTap m_passTap; // its second half would send the next pair
};
ELEMENTS(BattleSelectPanel_New, m_left, m_right, m_buttonFight, m_buttonConfig, m_buttonPosition, m_buttonRetreat,
         m_buttonPass, m_buttonSkip, m_positionRoot, m_buttonPositionBG, m_toggleFront, m_toggleBack, m_passed,
         m_textPassed, m_outlook, m_textTroops, m_textWalls)
MAYBE(BattleSelectPanel_New, m_leftFlag, m_rightFlag)
