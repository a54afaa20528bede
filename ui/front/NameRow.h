#pragma once
#include "engine/view/Text.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"

// A row of the lists of records, eras and kings.
class NameRow : public ListRow {
public:
    static constexpr int Step = 110;

    Ref<Text> m_textName;
};
ELEMENTS(NameRow, m_textName)
