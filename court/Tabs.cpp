#include "court/Tabs.h"

COMPONENT(Tabs)

void Tabs::Created() {
    for (int index = 0; index < std::ssize(m_buttons); ++index)
        BindClick(m_buttons[index], [this, index] {
            if (index != m_current) Select(index);
        });
}

void Tabs::Select(int index) {
    m_current = index;
    for (int tab = 0; tab < std::ssize(m_marks); ++tab) m_marks[tab]->SetActive(tab == index);
    OnChanged(index);
}
