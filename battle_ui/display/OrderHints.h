#pragma once
#include "battle/Advice.h"
#include "ui/toolkit/View.h"

class Text;

// Over the orders: what the player's men do until he gives one, for waiting is an order too; when the enemy has
// called up men, what to do about it; at the first special attack, where such come from; and in his first battles, what
// pays at this moment, until he has done it once or ignored it often.
class OrderHints : public ViewPart<OrderHints> {
public:
    Ref<Object> m_waiting, m_advice;
    Ref<Text> m_textWaiting, m_textAdvice;

private:
    void LateStep() override;
    bool FollowAdvice();

    Advice m_advised = Advice::None;
    int m_waitingShown = -1, m_enemyMen = 0;
    bool m_isAdvising = false, m_hasBegun = false, m_hasSeenSpecial = false;
    double m_freshMenUntil = 0, m_specialUntil = 0;
    double m_adviceUntil = 0, m_waitingUntil = 0; // on the unpaused clock
};
ELEMENTS(OrderHints, m_waiting, m_advice, m_textWaiting, m_textAdvice)
