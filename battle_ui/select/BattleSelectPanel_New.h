#pragma once
#include "ui/toolkit/View.h"

class Image;
class Toggle;
class WarSidePanel;
struct BattleReport;

// Tells how the last battle went, and lets the player send his next general; or ends the war.
class BattleSelectPanel_New : public View<BattleSelectPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/BattleSelectPanel";

    // Whether the player leaves the war that he is in; if so, back to the map.
    static void AskToRetreat();

    Ref<WarSidePanel> m_left, m_right;
    Ref<Image> m_leftFlag, m_rightFlag; // beside the drum
    Ref<Object> m_buttonFight, m_buttonConfig, m_buttonPosition, m_buttonRetreat;
    Ref<Object> m_positionRoot, m_buttonPositionBG;
    Ref<Toggle> m_toggleFront, m_toggleBack;
    Ref<Object> m_outlook;   // for the pair that is shown
    Ref<Object> m_leftToMen; // says so, as the option outlasts the battle for which he chose it

private:
    void Created() override;
    void LateStep() override;
    void DyeFlags();
    void Tell(const BattleReport& report);
    void OfferNext(const BattleReport& report);
    void BindButtons();
    void EnableButtons();
    void ShowOutlook();
    void OnButtonFight();
    void OnButtonPosition();
    void SetPosition(int position);

    bool m_isPairNamed = false;
};
ELEMENTS(BattleSelectPanel_New, m_left, m_right, m_buttonFight, m_buttonConfig, m_buttonPosition, m_buttonRetreat,
         m_positionRoot, m_buttonPositionBG, m_toggleFront, m_toggleBack, m_outlook)
MAYBE(BattleSelectPanel_New, m_leftFlag, m_rightFlag, m_leftToMen)
