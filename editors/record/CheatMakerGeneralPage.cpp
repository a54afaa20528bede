/*
 * Lists the generals that match the search field and hands a tapped one to the editor's panel.
 * Search fills m_found and the count. Open then builds the rows from it, while Refresh only
 * corrects their number.
 */
#include "editors/record/CheatMakerGeneralPage.h"

#include "editors/record/CheatMakerContorl.h"
#include "editors/record/CheatMakerPage.h"
#include "editors/record/rules/GeneralEdits.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"

#include <fmt/format.h>

COMPONENT(CheatMakerGeneralPage)

namespace {

constexpr int RowStep = 64;

} // namespace

void CheatMakerGeneralPage::Created() {
    // Typing goes straight to Open, so the message about an empty result comes only with a
    // deliberate search.
    m_generalViewInputField->OnChanged = {this, &CheatMakerGeneralPage::Open};
    m_generalViewInputField->OnSubmit = {this, [this] {
                                             OnSearch();
                                             m_list.SelectOnly();
                                         }};
    BindClick(m_generalViewButtonSeach, &CheatMakerGeneralPage::OnSearch);
    BindClick(m_generalViewButtonAll, [this] {
        // Set silently, or OnChanged would run Open once more before the call below.
        m_generalViewInputField->SetTextSilently("");
        Open();
    });
    m_list.OnSelected = {
        this, [this](int row) { m_control->EditGeneral(NameOfRow(m_control->m_dicGeneralName, m_root, row)); }};
}

void CheatMakerGeneralPage::Open() {
    Search();
    // The names are keyed by row objects, so the old ones go before the rows are filled and named
    // again.
    m_control->m_dicGeneralName.Clear();
    m_list.Show(m_root, m_itemExample, RowStep, m_found.size(), [this](GeneralRow& row, int index) {
        row.Show(General(m_found.at(index)));
        m_control->NameRow(m_control->m_dicGeneralName, row.Owner(), m_found.at(index));
    });
}

void CheatMakerGeneralPage::Refresh() {
    // The row filler reads m_found by index, so the new result must be there before the count
    // changes.
    Search();
    m_list.SetCount(m_found.size());
}

void CheatMakerGeneralPage::OnSearch() {
    Open();
    if (m_found.empty()) MessageBox::Show("没有搜索到该武将");
}

void CheatMakerGeneralPage::Search() {
    m_found = GeneralEdits::Search(Trim(m_generalViewInputField->GetText()));
    m_textCount->SetText(fmt::format("共 {} 人", m_found.size()));
    m_nobody->SetActive(m_found.empty());
}
