#pragma once
#include "engine/view/Elements.h"
#include "ui/toolkit/Lists.h"

#include <optional>

// The base of a row's class. The row itself takes the tap where it has no `m_buttonBG`; `m_select` shows while it is
// the selected one. A derived class with a MAYBE list of its own names these two again.
class ListRow : public Component {
public:
    Ref<Object> m_buttonBG, m_select;
};
MAYBE(ListRow, m_buttonBG, m_select)

// What RowList does whatever its rows are.
class RowListBase : public Mortal {
public:
    Handler<int> OnSelected; // after a tap on a row, and after Select
    bool LeadsOn = false;    // a key on the selected row goes on to the view's cinnabar button

    // For a list that has changed: keeps its place, and the selected index as far as there is such a row.
    void SetCount(int count);
    // Before Show. The panel around the list will be no higher than its rows need, or `leastRows`; its template gives
    // the most.
    void FitPanel(Ref<Object> panel, int leastRows);
    int Count() const { return m_count; }
    // Fills the rows in view again.
    void Refresh();

    // Marks the row, scrolls it into view, and reports it. Nothing for a row that is not there.
    void Select(int index);
    void Unselect();
    // For Enter in the field that searches this list: the only row that it has left.
    void SelectOnly() {
        if (m_count == 1) Select(0);
    }
    std::optional<int> Selected() const { return m_selected; }

protected:
    void Begin(Ref<Object> content, Ref<Object> example, int rowStep, int count, ShowOneListCallback fill);

private:
    void Build();
    void FitPanelToRows();
    void FillRow(Ref<Object> object, int index);
    void OnTap(int index);

    Ref<Object> m_content, m_example;
    int m_rowStep = 1, m_count = 0;
    Ref<Object> m_panel; // mostly none
    int m_leastRows = 0;
    float m_panelHeight = 0; // at most
    std::optional<int> m_selected;
    ShowOneListCallback m_fill;
};

// A list of any length from which the player picks: only the rows in view exist. A member of its view's class.
//   m_list.OnSelected = {this, &Panel::ShowDetails};
//   m_list.Show(m_root, m_itemExample, 120, m_names.size(), [this](GeneralItem& row, int i) { row.Show(m_names[i]); });
//   m_list.Select(0);
// Play scripts find the rows as "Row1", "Row2" and so on.
template<std::derived_from<ListRow> Row> class RowList : public RowListBase {
public:
    // Starts afresh: at the top, with nothing selected. `content` is that of a Scroll. `fill(row, index)` sets every
    // part of the row, which still shows what its former index put there; it runs again when the selection changes.
    template<class Fill> void Show(Ref<Object> content, Ref<Object> example, int rowStep, int count, Fill fill) {
        Begin(content, example, rowStep, count, [fill](Ref<Object> object, int index) {
            if (Row* row = object->Get<Row>()) fill(*row, index);
        });
    }
};
