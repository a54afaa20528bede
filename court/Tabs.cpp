/*
 * Wires a row of tab buttons so that a click selects its tab, while two gamepad keys step round
 * the row by tapping the neighbouring button.
 */
#include "court/Tabs.h"

#include "engine/view/Views.h"

COMPONENT(Tabs)

void Tabs::Created() {
    for (int index = 0; index < std::ssize(m_buttons); ++index)
        BindClick(m_buttons[index], [this, index] {
            if (index != m_current) Select(index);
        });
    BindKey(GamepadKeys::C, [this] { Turn(-1); });
    BindKey(GamepadKeys::Z, [this] { Turn(1); });
}

void Tabs::Turn(int way) {
    // Adding count keeps the sum from going negative: from tab 0 of 3, a step of -1 gives (0 - 1 +
    // 3) % 3 = 2.
    const int count = int(m_buttons.size());
    if (count > 0) Views::Tap(m_buttons[(m_current + way + count) % count]);
}

void Tabs::Select(int index) {
    m_current = index;
    for (int tab = 0; tab < std::ssize(m_marks); ++tab) m_marks[tab]->SetActive(tab == index);
    OnChanged(index);
}
