#include "ui/front/MapPanel_New.h"

#include "config/Labels.h"
#include "core/script/LuaFunctionHelper.h"
#include "ui/Doors.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/World.h"

COMPONENT(MapPanel_New)
COMPONENT(MapItem)
COMPONENT(ForceMapUIPanel)

void MapItem::Show(const std::string& king) {
    m_flag->Show(king);
    Utility::SetLanguageText(m_textName, king);
}

void MapPanel_New::Created() {
    BindClose(m_buttonReturn, [] {
        FadeView();
        Doors::Instance().PauseMap(false);
    });
    m_realm->m_mapRoot->SetPlaces(SmallMap::Places(), World::Current().CurrentTimes);
    m_realm->ShowNobody();
    m_listKings = DataManager::Instance().GetKingList();
    m_list.OnSelected = {this, [this](int row) { m_realm->ShowKing(m_listKings[row]); }};
    m_list.Show(m_root, m_itemExample, NameRow::Step, m_listKings.size(),
                [this](MapItem& row, int index) { row.Show(m_listKings[index]); });
    m_list.Select(0);
}

Ref<ForceMapUIPanel> ForceMapUIPanel::Show() {
    LuaFunctionHelper::CallFunction("ForceMapControl.Initialize");
    return View::Show();
}

void ForceMapUIPanel::Created() {
    BindClose(m_buttonClose, &FadeView);
    if (m_mapRoot) m_mapRoot->SetPlaces(SmallMap::Places(), World::Current().CurrentTimes);
}

void ForceMapUIPanel::ShowPlacesOf(const std::string& king) {
    const KingPtr force = DataManager::Instance().GetKingInfo(king);
    if (force && m_mapRoot) m_mapRoot->Highlight(force->Citys);
}
