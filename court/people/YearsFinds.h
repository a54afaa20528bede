#pragma once
#include "court/rules/Affairs.h"
#include "engine/view/Elements.h"

// Whom and what searching, or the forge, has brought: the men first, then the things, in rows from the middle.
class YearsFinds : public Component {
public:
    void Show(const Affairs::Finds& finds);

    Ref<Object> m_table, m_man, m_thing;

private:
    // Fills as many copies of the example as there are entries, below the rows that stand.
    template<class Entries, class Fill> void AddRows(Ref<Object> example, const Entries& entries, Fill fill);

    std::vector<Ref<Object>> m_cells;
    int m_columns = 0, m_rows = 0;
};
ELEMENTS(YearsFinds, m_table, m_man, m_thing)
