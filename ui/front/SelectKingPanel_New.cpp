#include "ui/front/SelectKingPanel_New.h"

#include "config/Labels.h"
#include "core/GameStatesManager.h"
#include "ui/front/ScreenChange.h"
#include "ui/front/SelectTimes_New.h"
#include "world/GamePublic.h"
#include "world/Hardship.h"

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

void SelectKingItem::Show(const std::string& king) {
    static constexpr const char* Words[] = {"较易", "适中", "较难", "极难"};
    const Hardship hardship = HardshipOf(King(king));
    Utility::SetLanguageText(m_textName, king);
    m_textHardship->SetText(Words[int(hardship)]);
    m_textHardship->Tint = hardship == Hardship::Crushing ? Palette::Cinnabar : Palette::Ink2;
}

void SelectKingPanel_New::Created() {
    BindClose(m_buttonReturn, [] { ReplaceViewBehindCurtain<SelectKingPanel_New, SelectTimes_New>(); });
    BindClick(m_buttonFight, &SelectKingPanel_New::OnButtonFight);

    m_realm->m_mapRoot->SetPlaces(SmallMap::Places(), World::Current().CurrentTimes);
    m_listKing = DataManager::Instance().GetKingList();
    m_list.OnSelected = {this, [this](int row) { m_realm->ShowKing(m_listKing[row]); }};
    m_list.Show(m_root, m_itemExample, NameRow::Step, m_listKing.size(),
                [this](SelectKingItem& row, int index) { row.Show(m_listKing[index]); });
    m_list.Select(0);
}

void SelectKingPanel_New::OnButtonFight() {
    if (!m_list.Selected()) return;
    GameStatesManager::Instance().Prepare("InternalAffairsState");
    ChangeBehindCurtain([king = m_listKing[*m_list.Selected()]] { Enthrone(king); });
}
