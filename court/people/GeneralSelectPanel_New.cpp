#include "court/people/GeneralSelectPanel_New.h"

#include "config/Labels.h"
#include "court/Display.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"

COMPONENT(GeneralSelectItem)
COMPONENT(GeneralSelectPanel_New)

namespace {

constexpr int RowStep = 96;
constexpr const char* SortKeys[] = {"name", "level", "strength", "intellect", "hp", "mp", "loyal", "tired"};

// Kept while the same screen goes on asking, say for a team.
struct LatestOrder : Singleton<LatestOrder> {
    Ref<Mortal> asker;
    const char* key = nullptr;
};

} // namespace

void GeneralSelectItem::Show(const GeneralInfo& general) {
    Utility::SetGeneralFace(m_face, general.Name);
    Utility::SetLanguageText(m_textName, general.Name);
    m_textLevel->SetText(std::to_string(general.Level));
    m_textStrength->SetText(std::to_string(general.Strength));
    m_textIntellect->SetText(std::to_string(general.Intellect));
    m_textHP->SetText(Fraction(general.CurHP(), general.BaseHP));
    m_textMP->SetText(Fraction(general.CurMP(), general.BaseMP));
    m_textLoyal->SetText(std::to_string(general.Loyal()));
    m_textTired->SetText(std::to_string(general.Tired()));
}

void GeneralSelectPanel_New::Show(Names listGenerals, Handler<std::string> callback) {
    std::erase_if(listGenerals, [](const std::string& name) { return !DataManager::Instance().GetGeneralInfo(name); });
    const Ref<GeneralSelectPanel_New> panel = listGenerals.empty() ? nullptr : View::Show();
    if (!panel) return;
    panel->m_listGenerals = std::move(listGenerals);
    panel->m_callback = std::move(callback);
    const LatestOrder& latest = LatestOrder::Instance();
    if (latest.asker && latest.asker == panel->m_callback.Owner())
        Utility::SortGenerals(panel->m_listGenerals, latest.key);
    panel->ShowList();
}

void GeneralSelectPanel_New::Created() {
    BindClick(m_buttonBG, [] { DestroyView(); });
    BindClose(m_buttonClose, [] { DestroyView(); });
    for (size_t column = 0; column < std::size(SortKeys); ++column)
        BindClick(m_listTitle.at(column), [this, column] {
            LatestOrder& latest = LatestOrder::Instance();
            latest.asker = m_callback.Owner();
            latest.key = SortKeys[column];
            Utility::SortGenerals(m_listGenerals, latest.key);
            ShowList();
        });
    m_list.OnSelected = {this, &GeneralSelectPanel_New::Pick};
    m_list.FitPanel(m_panel, 2);
}

void GeneralSelectPanel_New::ShowList() {
    m_list.Show(m_root, m_itemExample, RowStep, m_listGenerals.size(),
                [this](GeneralSelectItem& row, int index) { row.Show(General(m_listGenerals[index])); });
}

void GeneralSelectPanel_New::Pick(int index) {
    const Handler<std::string> callback = m_callback;
    const std::string name = m_listGenerals[index];
    DestroyView();
    callback(name);
}
