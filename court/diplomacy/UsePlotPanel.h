/*
 * A sliding menu whose buttons lead to the separate affairs of the court.
 */
#pragma once
#include "ui/toolkit/SlidingView.h"

class Text;

// Plots, alliances and gifts, and what the king does with his own generals.
class UsePlotPanel : public SlidingView<UsePlotPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/UsePlotPanel";

    Ref<Object> m_root, m_buttonBack, m_buttonPromotion, m_buttonFire, m_buttonKill;
    Ref<Object> m_buttonDivide, m_buttonSurrender, m_buttonAlliance, m_buttonGift;
    // Optional, so each is tested before use.
    Ref<Text> m_textDivideCost, m_textSurrenderCost, m_textOutlook;

private:
    void Created() override;
    // Takes the height of a row off the frame at every call, so it should run once for a panel.
    void HidePlots();
    void OnButtonGift();
};
ELEMENTS(UsePlotPanel, m_root, m_buttonBack, m_buttonPromotion, m_buttonFire, m_buttonKill, m_buttonDivide,
         m_buttonSurrender, m_buttonAlliance, m_buttonGift)
MAYBE(UsePlotPanel, m_textDivideCost, m_textSurrenderCost, m_textOutlook)
