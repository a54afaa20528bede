/*
 * Runs a list whose row objects are filled by index as they come into view. Begin stores what the
 * list is made of and Build lays it out; SetCount builds again, while Refresh only fills the
 * visible rows. A tap goes through OnTap to Select, which refreshes the marks before it reports.
 * Begin must come before a selection, since the content is set there.
 */
#include "ui/toolkit/RowList.h"

#include "engine/view/Scroll.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/InputManager.h"

COMPONENT(ListRow)

void RowListBase::Begin(Ref<Object> content, Ref<Object> example, int rowStep, int count, ShowOneListCallback fill) {
    m_content = content;
    m_example = example;
    m_rowStep = rowStep;
    m_count = count;
    m_fill = std::move(fill);
    m_selected.reset();
    Build();
}

void RowListBase::Build() {
    Utility::ShowScrowView(m_content, m_example, -m_rowStep / 2, m_rowStep, m_count, {this, &RowListBase::FillRow});
    Utility::SetContentLength(m_content, float(m_rowStep) * m_count);
    FitPanelToRows();
}

void RowListBase::FitPanel(Ref<Object> panel, int leastRows) {
    m_panel = panel;
    m_leastRows = leastRows;
    m_panelHeight = panel->GetOrAdd<Box>().Height();
}

void RowListBase::FitPanelToRows() {
    const Scroll* scroll = m_content->GetAbove<Scroll>();
    if (!m_panel || !scroll) return;
    Box& panel = m_panel->GetOrAdd<Box>();
    // What the panel has besides the window on the rows. With 200 around, a most of 900 and a step
    // of 120, three rows give 560 and ten stay at 900.
    const float around = panel.Height() - scroll->WindowLength();
    panel.SetHeight(std::min(m_panelHeight, around + m_rowStep * std::max(m_count, m_leastRows)));
}

void RowListBase::SetCount(int count) {
    if (!m_content) return;
    Scroll* scroll = m_content->GetAbove<Scroll>();
    // Read before Build lays the list out anew; a shorter list may not reach so far, hence the
    // limit when it is put back.
    const float offset = scroll ? scroll->Offset() : 0;
    m_count = count;
    // An empty selection compares less than any number and stays empty. With row 4 selected, a
    // count of 3 moves it to 2.
    if (m_selected >= count) m_selected = count > 0 ? std::optional(count - 1) : std::nullopt;
    Build();
    if (scroll) scroll->SetOffset(std::min(offset, scroll->MostOffset()));
}

void RowListBase::Refresh() {
    if (m_content) Utility::RefreshRows(m_content);
}

void RowListBase::FillRow(Ref<Object> object, int index) {
    object->Name = "Row" + std::to_string(index + 1);
    if (const ListRow* row = object->Get<ListRow>()) {
        if (row->m_select) row->m_select->SetActive(m_selected == index);
        if (row->m_select || row->m_buttonBG || OnSelected) // else a row is only to be read
            InputManager::Instance().AddOnClickEvent(row->m_buttonBG ? row->m_buttonBG : object,
                                                     {this, [this, index] { OnTap(index); }});
    }
    // Runs last, so the caller's fill has the final say over the row, its mark included.
    m_fill(object, index);
}

void RowListBase::OnTap(int index) {
    // Must be asked before Select, which makes the index the selected one; otherwise the first tap
    // would already go on.
    if (LeadsOn && m_selected == index) FocusRing::Instance().GoOn();
    Select(index);
}

void RowListBase::Select(int index) {
    if (index < 0 || index >= m_count) return;
    m_selected = index;
    Utility::SetScrollToItem(m_content, index, m_rowStep);
    // The marks are right before the handler runs, which may itself change the list.
    Refresh();
    OnSelected(index);
}

void RowListBase::Unselect() {
    m_selected.reset();
    Refresh();
}
