/*
 * Fills two screens from the current world: a list of kings whose selected row decides what the
 * realm panel shows, and a picker whose map is lit from outside through ShowPlacesOf. For the
 * first, Created must keep its order: the map gets its places before a king's are highlighted, the
 * names are read before the rows that index them, and the handler is set before the first Select
 * calls it.
 */
#include "ui/front/MapPanel_New.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "ui/Doors.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/DataManager.h"
#include "world/Friendship.h"
#include "world/World.h"
#include "world/chronicle/Tidings.h"

#include <fmt/format.h>

COMPONENT(MapPanel_New)
COMPONENT(MapItem)
COMPONENT(ForceMapUIPanel)

namespace {

std::string RelationTo(const std::string& name) {
    const std::string& player = World::Current().CurrentKing;
    const KingPtr king = DataManager::Instance().Kings.ValueOr(name),
                  own = DataManager::Instance().Kings.ValueOr(player);
    // An unknown king on either side gives an empty text, so the names need no check by the
    // caller.
    if (!king || !own) return "";
    if (king == own) return "我国";
    const int closeness = king->GetCloseness(player);
    const std::string friendship = fmt::format("{} {}", FriendshipWord(closeness), closeness);
    const auto ally = std::ranges::find(own->Alliance, name);
    if (ally == own->Alliance.end()) return friendship;
    // Alliance and AllianceTime run side by side: an ally at place 2 has his years at place 2 of
    // the other list.
    const size_t place = ally - own->Alliance.begin();
    return friendship + fmt::format("\n<color=#3F7D6B>盟约{}年</color>", own->AllianceTime.at(place));
}

// How to read this map, and the one on which armies march.
std::string Legend() {
    int count = 0;
    std::string gates;
    for (const auto& [name, city] : DataManager::Instance().Citys) {
        // Only visible places without a king go on. Those with a row in Fuben are named with the
        // thing they demand, the rest are just counted: of five such places, two with a row, count
        // ends at 3 and gates holds two sentences.
        if (!city->King().empty() || city->IsHide) continue;
        const auto gate = LuaDataManager::Fuben.Get(name);
        count += !gate;
        if (gate) gates += name + "须主将携" + gate->Thing + "方可入。";
    }
    return "图上土地染其国旗之色，白点是他国城关" + (count ? fmt::format("，其中{}处无主", count) : "") +
           "。行军图上，" + (count ? "点无主之城可遣将接管，" : "") + "红线两边正在交兵。" + gates;
}

} // namespace

void MapItem::Show(const std::string& king) {
    m_flag->Show(king);
    Utility::SetLanguageText(m_textName, king);
    if (m_textRelation) m_textRelation->SetText(RelationTo(king));
}

void MapPanel_New::Created() {
    BindClose(m_buttonReturn, [] {
        FadeView();
        Doors::Instance().PauseMap(false);
    });
    if (m_buttonNews) BindClick(m_buttonNews, &MapPanel_New::ShowNews);
    m_realm->m_mapRoot->SetPlaces(SmallMap::Places(), World::Current().CurrentTimes);
    m_realm->ShowNobody();
    m_listKings = DataManager::Instance().GetKingList();
    m_list.OnSelected = {this, [this](int row) { m_realm->ShowKing(m_listKings.at(row)); }};
    m_list.Show(m_root, m_itemExample, NameRow::Step, m_listKings.size(),
                [this](MapItem& row, int index) { row.Show(m_listKings.at(index)); });
    m_list.Select(0);
    if (m_textAim) m_textAim->SetText(Aim() + Legend());
}

void MapPanel_New::ShowNews() {
    const std::string news = Tidings::Instance().Tell();
    MessageBox::ShowPage("近闻", news.empty() ? "近来无事。" : news);
}

// How far the player is from the end. A challenge has an end of its own.
std::string MapPanel_New::Aim() const {
    const World& world = World::Current();
    const KingPtr own = world.DataManager.Kings.ValueOr(world.CurrentKing);
    if (!own || world.FuBenID != 0) return "";
    // The player's own force is taken off the number of rivals if it is listed: eight kings with
    // him among them leave seven.
    return fmt::format("天下城关{}，我国有{}，列国尚存{}。灭尽列国，天下归一。\n", world.DataManager.Citys.size(),
                       own->Citys.size(), m_listKings.size() - Holds(m_listKings, own->Name));
}

Ref<ForceMapUIPanel> ForceMapUIPanel::Show() {
    // Runs ahead of View::Show, so the script's own setup is done before this call makes the view.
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
