#pragma once
#include "engine/view/Elements.h"
#include "engine/view/Text.h"

// Last year's income and spending of the treasury, a line for each kind. The panel grows with them.
class YearsAccounts : public Component {
public:
    Ref<Text> m_kinds, m_coins;

private:
    void Created() override;
};
ELEMENTS(YearsAccounts, m_kinds, m_coins)
