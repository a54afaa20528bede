#pragma once
#include "court/rules/Affairs.h"
#include "engine/view/Elements.h"

// What developing has brought, place by place, in as many columns as it takes.
class YearsWorks : public Component {
public:
    void Show(const Affairs::Gains& gains);

    Ref<Object> m_table, m_head, m_row;

private:
    Object& AddCell(Ref<Object> example, int column, int row);

    int m_columns = 0;
};
ELEMENTS(YearsWorks, m_table, m_head, m_row)
