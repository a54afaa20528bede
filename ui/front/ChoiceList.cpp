/*
 * Makes the rows of a pick-one list and keeps its single selection. A click on a row goes to
 * Select, as does a call from outside, so the mark, the scrolling and the handler given to Show
 * cannot get out of step.
 */
#include "ui/front/ChoiceList.h"

#include "ui/toolkit/Lists.h"

namespace {

constexpr float RowHeight = 110;

} // namespace

// The list is a member of its view's class, and so outlives the rows that call it.
void ChoiceList::Show(Ref<Object> root, Ref<Object> example, int count, Handler<int> onSelected) {
    m_root = root;
    m_onSelected = std::move(onSelected);
    Utility::ShowRows(root, example, -RowHeight / 2, RowHeight, count, [this](Ref<Object> object, int index) {
        Ref<ChoiceRow> row = m_rows.emplace_back(object->Get<ChoiceRow>());
        object->Name = "Row" + std::to_string(index + 1);
        row->m_select->SetActive(false);
        InputManager::Instance().AddOnClickEvent(row->m_buttonBG, {row, [this, index] { Select(index); }});
    });
}

void ChoiceList::Select(int index) {
    if (index < 0 || index >= std::ssize(m_rows)) return;
    // The old mark goes out before the new one is lit, so picking the selected row again leaves it
    // marked and reports it once more.
    if (m_selected) Row(*m_selected).m_select->SetActive(false);
    m_selected = index;
    Row(index).m_select->SetActive(true);
    Utility::SetScrollToItem(m_root, index, RowHeight);
    m_onSelected(index);
}
