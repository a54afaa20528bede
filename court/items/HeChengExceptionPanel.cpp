/*
 * Edits the list of items that the forge must spare, as two columns between which a tap moves a
 * name. It works on copies, so cancelling changes nothing; OK stores the right column, saves it
 * and resets the forge if one is open.
 */
#include "court/items/HeChengExceptionPanel.h"

#include "config/Labels.h"
#include "court/items/DuanzaoPanel.h"
#include "ui/toolkit/MessageBox.h"
#include "world/ExceptionItems.h"
#include "world/GamePublic.h"

COMPONENT(HeChengExceptionPanel)

namespace {

constexpr int RowStep = 35;

} // namespace

void HeChengExceptionPanel::Created() {
    m_left.names = Stove().Offered();
    m_right.names = GamePublic::Instance().ListHeChengException;
    ShowColumn(m_left, m_rootLeft, m_exampleLeft, m_right);
    ShowColumn(m_right, m_rootRight, m_exampleRight, m_left);
    BindClose(m_buttonCancel, [] { DestroyView(); });
    BindClick(m_buttonOK, &HeChengExceptionPanel::OnButtonOK);
}

void HeChengExceptionPanel::ShowColumn(Column& column, Ref<Object> root, Ref<Object> example, Column& other) {
    // The columns are captured by reference, which holds because they are members of the view. The
    // name is pushed to the other side before it is erased here, and both counts are set after
    // both lists have changed.
    const auto moveAcross = [&column, &other](int index) {
        other.names.push_back(column.names.at(index));
        column.names.erase(column.names.begin() + index);
        for (Column* changed : {&column, &other}) changed->list.SetCount(changed->names.size());
    };
    column.list.OnSelected = {this, moveAcross};
    column.list.Show(root, example, RowStep, column.names.size(),
                     [&column](ListRow& row, int index) { Utility::SetText(row.Owner(), column.names.at(index)); });
}

void HeChengExceptionPanel::OnButtonOK() {
    GamePublic::Instance().ListHeChengException = m_right.names;
    // A failed save is reported, but the new list stays in memory and the view still closes.
    if (const Outcome saved = SaveExceptionItems(); !saved) MessageBox::Show(saved.text);
    if (const auto forge = DuanzaoPanel::Instance()) forge->OnButtonReset();
    DestroyView();
}
