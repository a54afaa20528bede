#pragma once
#include "ui/front/NameRow.h"
#include "ui/front/RealmPanel.h"
#include "ui/toolkit/SelectKingListView.h"

class RealmFlag;

class MapItem : public NameRow {
public:
    Ref<RealmFlag> m_flag;
    Ref<Text> m_textRelation; // to the player

    void Show(const std::string& king);
};
ELEMENTS(MapItem, m_textName, m_flag)
MAYBE(MapItem, m_buttonBG, m_select, m_textRelation)

// All forces, each with its places on a small map. Opened in the capital and on the map.
class MapPanel_New : public View<MapPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/MapPanel";

    Ref<Object> m_root, m_itemExample, m_buttonReturn;
    Ref<RealmPanel> m_realm;
    Ref<Text> m_textAim; // a MOD's own view may lack these
    Ref<Object> m_buttonNews;

    // What the player has lately been told.
    static void ShowNews();

private:
    void Created() override;
    std::string Aim() const;

    RowList<MapItem> m_list;
    Names m_listKings;
};
ELEMENTS(MapPanel_New, m_root, m_itemExample, m_buttonReturn, m_realm)
MAYBE(MapPanel_New, m_textAim, m_buttonNews)

// Picks a ruler for an alliance or a gift. The scripts say whose places the map beside the list shows.
class ForceMapUIPanel : public View<ForceMapUIPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ForceMap";
    static Ref<ForceMapUIPanel> Show();
    void SetUIType(SelectKingListView::Purpose type, SelectKingListView::Note note = {}) {
        m_kingListControl->m_type = type;
        m_kingListControl->m_note = std::move(note);
    }

    void ShowPlacesOf(const std::string& king);

    Ref<SelectKingListView> m_kingListControl;
    Ref<SmallMap> m_mapRoot; // a MOD's own view may draw another map
    Ref<Object> m_buttonClose;

private:
    void Created() override;
};
ELEMENTS(ForceMapUIPanel, m_kingListControl, m_buttonClose)
MAYBE(ForceMapUIPanel, m_mapRoot)
DESCRIBE(ForceMapUIPanel, ShowPlacesOf)
