#pragma once
#include "ui/toolkit/View.h"

// A row of tabs, of which one is current.
class Tabs : public ViewPart<Tabs> {
public:
    std::vector<Ref<Object>> m_buttons, m_marks;
    Handler<int> OnChanged;

    int Current() const { return m_current; }
    // Reports, also when it is current already.
    void Select(int index);

private:
    void Created() override;
    void Turn(int way);

    int m_current = 0;
};
ELEMENTS(Tabs, m_buttons, m_marks)
