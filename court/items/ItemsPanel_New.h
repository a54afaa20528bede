#pragma once
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

class Tabs;
class Text;
struct DataItem;

class ItemsItem : public ListRow {
public:
    Ref<Object> m_icon;
    Ref<Text> m_textItemName, m_textLevel, m_textNum, m_textDescription;

    // With what that general, if any, has made of it.
    void Show(const DataItem& item, const std::string& generalName);
};
ELEMENTS(ItemsItem, m_icon, m_textItemName, m_textLevel, m_textNum, m_textDescription)

// The warehouse: the player's stock, and what a piece would do for the chosen general.
class ItemsPanel_New : public View<ItemsPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/ItemsPanel";

    // The name may be empty.
    static void Show(const std::string& generalName, Callback onClosed);

    Ref<Object> m_root, m_itemExample, m_empty;
    Ref<Object> m_buttonReturn, m_buttonChooseGeneral, m_buttonUse, m_buttonUseAuto, m_buttonUseAutoAll;
    Ref<Tabs> m_titleRoot;
    Ref<Object> m_generalFace, m_iconWeapon, m_iconHorse, m_iconThing;
    Ref<Text> m_textName, m_textLevel, m_textStrength, m_textIntellect, m_textHP, m_textMP, m_textLoyal, m_textTired;
    std::vector<Ref<Text>> m_textWorn; // the weapon's, the horse's, the thing's
    Ref<Object> m_person, m_nobody;    // one of them shows, by whether a general is chosen

private:
    void Created() override;
    void ShowList();
    void ShowGeneral();
    void ShowWorn(int slot, Ref<Object> icon, const std::string& item);
    Shared<const DataItem> SelectedItem() const;
    void ChooseGeneral();
    void OnButtonUse();
    void DoEquit(const std::string& item);
    void OnButtonUseAuto();
    void OnButtonUseAutoAll();
    void TakeGeneral(std::string name);
    void OnButtonReturn();

    std::string m_generalName;
    Callback m_onClosed;
    Names m_listItems, m_kinds; // the latter as the view names them
    RowList<ItemsItem> m_list;
};
ELEMENTS(ItemsPanel_New, m_root, m_itemExample, m_empty, m_buttonReturn, m_buttonChooseGeneral, m_buttonUse,
         m_buttonUseAuto, m_buttonUseAutoAll, m_titleRoot, m_generalFace, m_iconWeapon, m_iconHorse, m_iconThing,
         m_textName, m_textLevel, m_textStrength, m_textIntellect, m_textHP, m_textMP, m_textLoyal, m_textTired,
         m_textWorn)
MAYBE(ItemsPanel_New, m_person, m_nobody)
