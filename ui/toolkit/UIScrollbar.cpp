/*
 * Keeps a whole number, the bar and the text in step, whether the change comes from a button, a
 * call or the bar.
 */
#include "ui/toolkit/UIScrollbar.h"

#include "engine/view/Text.h"

#include <algorithm>
#include <cmath>

COMPONENT(UIScrollbar)

namespace {

constexpr float LeastThumb = 0.1f; // of the track

} // namespace

void UIScrollbar::Init(int currentValue, int maxValue, int step) {
    m_maxValue = std::max(maxValue, 0);
    m_step = std::max(step, 1);
    // The first division is between integers: 25 / 10 counts 2 steps, which leaves 1 - 2 * 2 / 100
    // = 0.96.
    const float thumb = 1 - m_maxValue / m_step * m_stepSize / m_size;
    m_scrollbar->ThumbSize = thumb > LeastThumb ? std::min(thumb, 1.0f) : LeastThumb; // also when it is no number
    m_scrollbar->OnChanged = {this, &UIScrollbar::OnValueChange};
    // Adds at most what is left, so a huge step cannot overflow.
    BindClick(m_buttonAdd, [this] { SetValue(m_currentValue + std::min(m_step, m_maxValue - m_currentValue)); });
    BindClick(m_buttonSubtract, [this] { SetValue(m_currentValue - m_step); });
    SetValue(currentValue);
}

void UIScrollbar::SetValue(int currentValue) {
    m_currentValue = std::clamp(currentValue, 0, std::max(m_maxValue, 0));
    m_scrollbar->SetValue(m_maxValue > 0 ? float(m_currentValue) / m_maxValue : 0);
    ShowValue();
}

void UIScrollbar::ShowValue() {
    if (m_textValue) m_textValue->SetText(std::to_string(m_currentValue));
}

void UIScrollbar::OnValueChange(float share) {
    // Rounds to the nearest number: 0.26 of 10 gives 3.
    m_currentValue = std::lrint(std::clamp(share, 0.0f, 1.0f) * double(m_maxValue));
    ShowValue();
    m_onValueChange(m_currentValue);
}
