#pragma once
#include "ui/toolkit/View.h"

class Text;

// Over the orders: what the player's men do until he gives one, for waiting is an order too; when the enemy has
// called up men, what to do about it; at the first special attack, where such come from; and in the first battle that
// he leads himself, what the orders are.
class OrderHints : public ViewPart<OrderHints> {
public:
    Ref<Object> m_waiting, m_firstHint;
    Ref<Text> m_textWaiting;

private:
    void LateStep() override;

    int m_waitingShown = -1, m_enemyMen = 0;
    bool m_hasBegun = false, m_hasSeenSpecial = false;
    double m_hintUntil = 0, m_freshMenUntil = 0, m_specialUntil = 0;
};
ELEMENTS(OrderHints, m_waiting, m_firstHint, m_textWaiting)
