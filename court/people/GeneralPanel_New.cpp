/*
 * Shows a list of generals beside a sheet about the selected one. Show drops unknown names before
 * it opens the view, and InitView then fills the rows and selects the first. Selecting a row,
 * equipping and changing skills all share UpdateInfo as their handler, which draws the sheet again
 * from the general's present state.
 */
#include "court/people/GeneralPanel_New.h"

#include "court/items/ItemsPanel_New.h"
#include "court/people/GeneralSheet.h"
#include "court/people/SkillPanel_New.h"
#include "engine/figure/Wardrobe.h"
#include "world/DataManager.h"

COMPONENT(GeneralItem)
COMPONENT(GeneralPanel_New)

namespace {

constexpr int RowStep = 210;

} // namespace

void GeneralPanel_New::Show(Names listGenerals, bool isOwner) {
    // This comes before the test for an empty list, so a list of unknown names alone opens
    // nothing.
    std::erase_if(listGenerals, [](const std::string& name) { return !DataManager::Instance().GetGeneralInfo(name); });
    if (listGenerals.empty()) return;
    if (const auto panel = View::Show()) panel->InitView(std::move(listGenerals), isOwner);
}

void GeneralPanel_New::Prefetch() {
    View::Prefetch();
    Wardrobe::Prefetch("general");
}

void GeneralPanel_New::Created() {
    BindClose(m_buttonReturn, [] { DestroyView(); });
    BindClick(m_buttonUse, [this] { ItemsPanel_New::Show(Selected(), {this, &GeneralPanel_New::UpdateInfo}); });
    BindClick(m_buttonChange, [this] { SkillPanel_New::Show(Selected(), {this, &GeneralPanel_New::UpdateInfo}); });
    if (m_buttonRoster) BindClick(m_buttonRoster, &GeneralPanel_New::OnButtonRoster);
    m_list.OnSelected = {this, &GeneralPanel_New::UpdateInfo};
}

void GeneralPanel_New::InitView(Names listGenerals, bool isOwner) {
    m_buttonUse->SetActive(isOwner);
    m_buttonChange->SetActive(isOwner);
    m_listGenerals = std::move(listGenerals);
    // The rows are filled by index from the member, so the list must have been moved there first.
    m_list.Show(m_root, m_itemExample, RowStep, m_listGenerals.size(),
                [this](GeneralItem& row, int index) { row.Show(General(m_listGenerals.at(index))); });
    m_list.Select(0);
    constexpr int FacesInSight = 5;
    // Five generals leave the roster button hidden; a sixth brings it up.
    if (m_buttonRoster) m_buttonRoster->SetActive(std::ssize(m_listGenerals) > FacesInSight);
}

// Finds one among many.
void GeneralPanel_New::OnButtonRoster() {
    const auto show = [this](const std::string& name) {
        // The table hands back a name but the list selects by index. Of two equal names the first
        // is selected.
        m_list.Select(std::ranges::find(m_listGenerals, name) - m_listGenerals.begin());
    };
    ScrollViewPanel::ShowTable("名册", m_listGenerals, {this, show}, {}, FiguresOfGenerals());
}

void GeneralPanel_New::UpdateInfo() {
    m_sheet->Show(General(Selected()));
}
