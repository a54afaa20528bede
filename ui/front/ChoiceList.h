#pragma once
#include "engine/view/Elements.h"
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"

// One row of a list from which the player picks one.
class ChoiceRow : public Component {
public:
    Ref<Object> m_select, m_buttonBG;
    Ref<Text> m_textName;
};
ELEMENTS(ChoiceRow, m_select, m_buttonBG, m_textName)

// A short list of such rows, of which one is selected.
class ChoiceList {
public:
    // Copies of `example` under `root`, which is the Content of a Scroll.
    void Show(Ref<Object> root, Ref<Object> example, int count, Handler<int> onSelected);
    ChoiceRow& Row(int index) const { return *m_rows.at(index); }

    // Marks the row, scrolls it into view, and reports it. Nothing for a row that is not there.
    void Select(int index);
    std::optional<int> Selected() const { return m_selected; }

private:
    Ref<Object> m_root;
    std::vector<Ref<ChoiceRow>> m_rows;
    std::optional<int> m_selected;
    Handler<int> m_onSelected;
};
