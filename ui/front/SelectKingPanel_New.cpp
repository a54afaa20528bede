#include "ui/front/SelectKingPanel_New.h"

#include "config/Labels.h"
#include "core/GameStatesManager.h"
#include "ui/front/ScreenChange.h"
#include "ui/front/SelectTimes_New.h"
#include "world/GamePublic.h"

COMPONENT(SelectKingPanel_New)
COMPONENT(SelectKingItem)

namespace {

void Enthrone(const std::string& king) {
    World::Current().CurrentKing = king;
    World::Current().IsFirstEnter = true;
    SelectKingPanel_New::DestroyView();
    GameStatesManager::Instance().ChangeState("InternalAffairsState");
}

} // namespace

void SelectKingPanel_New::Created() {
    BindClose(m_buttonReturn, [] { ReplaceViewBehindCurtain<SelectKingPanel_New, SelectTimes_New>(); });
    BindClick(m_buttonFight, &SelectKingPanel_New::OnButtonFight);

    m_realm->m_mapRoot->SetPlaces(SmallMap::Places(), World::Current().CurrentTimes);
    m_listKing = DataManager::Instance().GetKingList();
    m_list.OnSelected = {this, [this](int row) { m_realm->ShowKing(m_listKing[row]); }};
    m_list.Show(m_root, m_itemExample, NameRow::Step, m_listKing.size(),
                [this](NameRow& row, int index) { Utility::SetLanguageText(row.m_textName, m_listKing[index]); });
    m_list.Select(0);
}

void SelectKingPanel_New::OnButtonFight() {
    if (!m_list.Selected()) return;
    GameStatesManager::Instance().Prepare("InternalAffairsState");
    ChangeBehindCurtain([king = m_listKing[*m_list.Selected()]] { Enthrone(king); });
}
