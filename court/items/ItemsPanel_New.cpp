/*
 * Shows the stock of one kind beside a general, previews what the selected piece would do for that
 * general, and equips pieces by hand or automatically. Show stores the general and the closing
 * callback, then selects the first tab to draw the view. ShowList reads the stock, fills the rows
 * and ends in ShowGeneral, which a mere change of selection calls alone. m_generalName steers all
 * of this and may be empty, in which case the general's side is blank and equipping one person
 * first asks for a choice.
 */
#include "court/items/ItemsPanel_New.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/SoundController.h"
#include "court/Display.h"
#include "court/Tabs.h"
#include "court/items/ItemInfoViewControl.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "court/rules/Equipment.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Player.h"
#include "engine/view/Text.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/DataManager.h"

#include <fmt/format.h>

COMPONENT(ItemsItem)
COMPONENT(ItemsPanel_New)

namespace {

constexpr int RowStep = 148;

// An unknown or empty name needs level 0, so an empty slot sets no limit.
int LevelNeededFor(const std::string& itemName) {
    const auto item = LuaDataManager::Item.Get(itemName);
    return item ? Utility::GetDataInt(item->Level) : 0;
}

} // namespace

void ItemsItem::Show(const DataItem& item, const std::string& generalName) {
    ItemInfoViewControl::ShowBehind(m_icon, item.Name);
    Utility::SetLanguageText(m_textItemName, item.Name);
    m_textLevel->SetText(item.Level);
    m_textNum->SetText("x" + std::to_string(PlayerForce().GetObjectsNum(item.Name)));
    // Use and enchantment belong to a general and an item together, so without a general there is
    // nothing to look up.
    const std::string own =
        generalName.empty() ? "" : DataManager::Instance().GetItemUseTimeAndEnchant(generalName, item.Name);
    m_textDescription->SetText(InTwoLines(EffectsOf(item)) + InTwoLines(own));
}

void ItemsPanel_New::Show(const std::string& generalName, Callback onClosed) {
    const Ref<ItemsPanel_New> panel = View::Show();
    if (!panel) return;
    panel->m_generalName = generalName;
    panel->m_onClosed = std::move(onClosed);
    // Comes last, because drawing the list needs the general's name.
    panel->m_titleRoot->Select(0);
}

void ItemsPanel_New::Created() {
    // Reads the labels before ShowWorn overwrites them; these words later stand in for empty
    // slots.
    for (Ref<Text> label : m_textWorn) m_kinds.push_back(label->GetText());
    m_titleRoot->OnChanged = {this, &ItemsPanel_New::ShowList};
    m_list.OnSelected = {this, &ItemsPanel_New::ShowGeneral};
    BindClose(m_buttonReturn, &ItemsPanel_New::OnButtonReturn);
    BindClick(m_buttonChooseGeneral, &ItemsPanel_New::ChooseGeneral);
    BindClick(m_buttonUse, &ItemsPanel_New::OnButtonUse);
    BindClick(m_buttonUseAuto, &ItemsPanel_New::OnButtonUseAuto);
    BindClick(m_buttonUseAutoAll, &ItemsPanel_New::OnButtonUseAutoAll);
}

void ItemsPanel_New::ShowList() {
    // Replaced before the rows are shown, since they look their names up here by index.
    m_listItems = Equipment::StockOf(Equipment::KindAt(m_titleRoot->Current()));
    m_empty->SetActive(m_listItems.empty());
    m_list.Show(m_root, m_itemExample, RowStep, m_listItems.size(), [this](ItemsItem& row, int index) {
        row.Show(LuaDataManager::Item.At(m_listItems.at(index)), m_generalName);
    });
    // The preview depends on the selection and the worn items on the general, and either may have
    // changed.
    ShowGeneral();
}

void ItemsPanel_New::ShowGeneral() {
    // With no general chosen an empty record stands in, so the code below can read its slots
    // without a check of its own.
    const GeneralInfo nobody, &general = m_generalName.empty() ? nobody : General(m_generalName);
    if (m_person) m_person->SetActive(!m_generalName.empty());
    if (m_nobody) m_nobody->SetActive(m_generalName.empty());
    Utility::SetGeneralFace(m_generalFace, m_generalName);
    m_textName->SetText(NameOrDashes(m_generalName));

    // With no row selected the item passed is null, and the preview is for the general without a
    // new piece.
    const auto preview =
        m_generalName.empty() ? Equipment::Preview() : Equipment::Preview::Of(general, SelectedItem().get());
    m_textLevel->SetText(preview.level);
    m_textStrength->SetText(preview.strength);
    m_textIntellect->SetText(preview.intellect);
    m_textHP->SetText(preview.hp);
    m_textMP->SetText(preview.mp);
    m_textLoyal->SetText(preview.loyal);
    m_textTired->SetText(preview.tired);

    // The slot numbers index both m_textWorn and m_kinds, so they must keep the order of the
    // labels in the view.
    ShowWorn(0, m_iconWeapon, general.Weapon);
    ShowWorn(1, m_iconHorse, general.Horse);
    ShowWorn(2, m_iconThing, general.Thing);
}

void ItemsPanel_New::ShowWorn(int slot, Ref<Object> icon, const std::string& item) {
    ItemInfoViewControl::ShowBehind(icon, item);
    m_textWorn.at(slot)->SetText(item.empty() ? m_kinds.at(slot) : item);
}

Shared<const DataItem> ItemsPanel_New::SelectedItem() const {
    // The selection is optional and is dereferenced only when set; otherwise the result is null,
    // which callers must check.
    return m_list.Selected() ? LuaDataManager::Item.Get(m_listItems.at(*m_list.Selected())) : nullptr;
}

void ItemsPanel_New::ChooseGeneral() {
    // A copy, so sorting leaves the force's own order alone. The sort is stable: loyalties of 90,
    // 60 and 90 put the 60 first and keep the other two as they stood.
    Names generals = PlayerForce().Generals;
    const auto item = SelectedItem();
    if (item && Utility::GetDataInt(item->Loyal) > 0) // whoever needs the gift most comes first
        std::ranges::stable_sort(generals, {}, [](const std::string& name) { return General(name).Loyal(); });
    GeneralSelectPanel_New::Show(std::move(generals), {this, &ItemsPanel_New::TakeGeneral});
}

void ItemsPanel_New::TakeGeneral(std::string name) {
    m_generalName = std::move(name);
    // The whole list is redrawn, not just the general's side, because the rows also describe what
    // this general has made of each item.
    ShowList();
}

void ItemsPanel_New::OnButtonUse() {
    const auto item = SelectedItem();
    if (!item) return MessageBox::Show("请选择一件物品!");
    // This only opens the choice; the button must be pressed again once a general is picked.
    if (m_generalName.empty()) return ChooseGeneral();

    const GeneralInfo& general = General(m_generalName);
    // A general of level 12 is refused an item that needs 15.
    if (const int needed = LevelNeededFor(item->Name); general.Level < needed)
        return MessageBox::Show(fmt::format("等级限制{}级!", needed));

    const std::string worn = Equipment::Worn(general, item->TYPE);
    // Asks first when the general no longer meets the level of the piece being replaced. At level
    // 10, a worn piece that needs 20 could not be put back on; at level 20 the change goes ahead
    // at once.
    if (general.Level >= LevelNeededFor(worn)) return DoEquit(item->Name);
    MessageBox::Show(fmt::format("目前装备的【{}】 等级限制是【{}】级,一旦卸下将不能再装备 确定要更换吗?", worn,
                                 LevelNeededFor(worn)),
                     {this, [this, item] { DoEquit(item->Name); }}, {});
}

void ItemsPanel_New::DoEquit(const std::string& item) {
    // If the item is not taken, nothing is redrawn and no sound is played.
    if (!General(m_generalName).UseItem(item)) return;
    ShowList();
    SoundController::Instance().PlaySound("HIT02");
}

void ItemsPanel_New::OnButtonUseAuto() {
    if (m_generalName.empty()) return ChooseGeneral();
    // Holds the names of the pieces put on; when there are none, there is nothing to redraw or
    // announce.
    const Names used = Equipment::EquipBest(General(m_generalName));
    if (used.empty()) return;
    ShowList();
    KingSays("一键装备成功! 使用了物品 " + Join(used, ","));
}

// Whoever is picked from the table is the one to look at.
void ItemsPanel_New::OnButtonUseAutoAll() {
    // The keys are the generals and the values are the pieces each was given. The note below keeps
    // its own copy, as it is asked after this method has returned.
    const auto equipped = Equipment::EquipAll();
    if (equipped.empty()) return;
    ShowList();
    ScrollViewPanel::Show("全部武将一键装备成功!", equipped.Keys(), {this, &ItemsPanel_New::TakeGeneral}, {},
                          [equipped](const std::string& name) { return Join(equipped.ValueOr(name), "、"); });
}

void ItemsPanel_New::OnButtonReturn() {
    // The callback is a member of the view, so it must run before the view is destroyed.
    m_onClosed();
    DestroyView();
}
