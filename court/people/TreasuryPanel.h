#pragma once
#include "ui/toolkit/View.h"

class Text;

// The treasury's accounts, and the player's order how many men his places call up at its cost.
class TreasuryPanel : public View<TreasuryPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/TreasuryPanel";

    Ref<Object> m_buttonBG, m_buttonClose;
    Ref<Text> m_textMen;
    std::vector<Ref<Object>> m_orders, m_marks; // the mark is on the order that holds
    std::vector<Ref<Text>> m_costs;

private:
    void Created() override;
    void Refresh();
};
ELEMENTS(TreasuryPanel, m_buttonBG, m_buttonClose, m_textMen, m_orders, m_marks, m_costs)
