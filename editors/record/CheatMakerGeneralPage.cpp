#include "editors/record/CheatMakerGeneralPage.h"

#include "config/Labels.h"
#include "court/Display.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/rules/GeneralEdits.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"

#include <fmt/format.h>

COMPONENT(FoundGeneralRow)
COMPONENT(CheatMakerGeneralPage)

namespace {

constexpr int RowStep = 64;

} // namespace

void FoundGeneralRow::Show(const GeneralInfo& general) {
    Utility::SetLanguageText(m_textName, general.Name);
    m_textKing->SetText(Utility::GetStanding(general.Name) + (general.Prisoner().empty() ? "" : " (被俘)"));
    m_textCity->SetText(general.IsServing() && general.City().empty() ? "行军中" : NameOrDashes(general.City()));
    m_textLevel->SetText(std::to_string(general.Level));
    m_textStrength->SetText(std::to_string(general.Strength));
    m_textIntellect->SetText(std::to_string(general.Intellect));
}

void CheatMakerGeneralPage::Created() {
    m_generalViewInputField->OnChanged = {this, &CheatMakerGeneralPage::Open};
    m_generalViewInputField->OnSubmit = {this, &CheatMakerGeneralPage::OnSearch};
    BindClick(m_generalViewButtonSeach, &CheatMakerGeneralPage::OnSearch);
    BindClick(m_generalViewButtonAll, [this] {
        m_generalViewInputField->SetTextSilently("");
        Open();
    });
    m_list.OnSelected = {this, [this](int row) { m_control->EditGeneral(m_found[row]); }};
}

void CheatMakerGeneralPage::Open() {
    Search();
    m_list.Show(m_root, m_itemExample, RowStep, m_found.size(),
                [this](FoundGeneralRow& row, int index) { row.Show(General(m_found.at(index))); });
}

void CheatMakerGeneralPage::Refresh() {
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
