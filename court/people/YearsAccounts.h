#pragma once
#include "engine/view/Elements.h"
#include "engine/view/Text.h"

// On the treasury's count: while that is pointed at, a panel tells last year's income and spending.
class YearsAccounts : public Component {
public:
    Ref<Object> m_panel;
    Ref<Text> m_kinds, m_coins;

private:
    void Created() override;
    void Show(bool isPointedAt);
};
ELEMENTS(YearsAccounts, m_panel, m_kinds, m_coins)
