/*
 * Lets the player choose one general from a sortable table and hands the name to a callback. Show
 * filters the names, opens the view and stores both list and callback before the rows are drawn. A
 * tap on a head reorders the stored list and draws it again, so a row's index keeps matching its
 * name.
 */
#include "court/people/GeneralSelectPanel_New.h"

#include "world/DataManager.h"
#include "world/GeneralNames.h"

COMPONENT(GeneralSelectItem)
COMPONENT(GeneralSelectPanel_New)

namespace {

constexpr int RowStep = 96;

} // namespace

void GeneralSelectPanel_New::Show(Names listGenerals, Handler<std::string> callback) {
    std::erase_if(listGenerals, [](const std::string& name) { return !DataManager::Instance().GetGeneralInfo(name); });
    // The view is opened only for a list with someone in it; an empty list and a view that did not
    // open both end at the test below.
    const Ref<GeneralSelectPanel_New> panel = listGenerals.empty() ? nullptr : View::Show();
    if (!panel) return;
    panel->m_listGenerals = std::move(listGenerals);
    panel->m_callback = std::move(callback);
    panel->ShowList();
}

void GeneralSelectPanel_New::Created() {
    BindClick(m_buttonBG, [] { DestroyView(); });
    BindClose(m_buttonClose, [] { DestroyView(); });
    for (Ref<ColumnHead> head : m_listTitle)
        BindClick(head->Owner(), [this, key = head->m_key] {
            Utility::SortGenerals(m_listGenerals, key);
            ShowList();
        });
    m_list.OnSelected = {this, &GeneralSelectPanel_New::Pick};
    m_list.FitPanel(m_panel, 2);
}

void GeneralSelectPanel_New::ShowList() {
    m_list.Show(m_root, m_itemExample, RowStep, m_listGenerals.size(),
                [this](GeneralSelectItem& row, int index) { row.Show(General(m_listGenerals.at(index))); });
}

void GeneralSelectPanel_New::Pick(int index) {
    // Callback and name are copied to locals because the members must not be read once the view is
    // destroyed.
    const Handler<std::string> callback = m_callback;
    const std::string name = m_listGenerals.at(index);
    DestroyView();
    callback(name);
}
