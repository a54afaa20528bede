#pragma once
#include "engine/view/ScrollBar.h"
#include "ui/toolkit/View.h"

class Text;

// A bar with two step buttons that picks a whole number from 0 to a maximum.
class UIScrollbar : public ViewPart<UIScrollbar> {
public:
    Ref<Object> m_buttonAdd, m_buttonSubtract;
    Ref<ScrollBar> m_scrollbar;
    Ref<Text> m_textValue;
    int m_currentValue = 0, m_maxValue = 1, m_step = 1;
    float m_stepSize = 2, m_size = 100; // what each step takes off the thumb, and the track, in the same unit

    void Init(int currentValue, int maxValue, int step = 1);
    void SetValue(int currentValue);
    // Hears every change, whoever made it.
    void SetOnValueChange(Handler<int> listener) { m_onValueChange.Set(std::move(listener)); }
    // share: of the bar, 0 to 1.
    void OnValueChange(float share);

private:
    void ShowValue();

    CallbackPair<int> m_onValueChange;
};
ELEMENTS(UIScrollbar, m_buttonAdd, m_buttonSubtract, m_scrollbar)
MAYBE(UIScrollbar, m_textValue)
DESCRIBE(UIScrollbar, m_buttonAdd, m_buttonSubtract, m_scrollbar, m_currentValue, m_maxValue, m_step, m_stepSize,
         m_size, Init, SetValue, SetOnValueChange, OnValueChange)
