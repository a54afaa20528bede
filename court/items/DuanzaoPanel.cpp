/*
 * Runs the forge view. A tap on a stock row puts that item into m_stove, and the stove is then
 * either forged into something new or burnt in an attempt to enchant, for which m_enchanting holds
 * the chosen general, item and material. OnShowView rebuilds the stock list and redraws both
 * halves from this state, so it must follow a change to the stove, while a changed choice needs no
 * more than ShowEnchanting. Forging ends in ReportForging, which may lay out the results, and
 * enchanting ends in Report.
 */
#include "court/items/DuanzaoPanel.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "court/Display.h"
#include "court/items/HeChengExceptionPanel.h"
#include "court/items/ItemInfoViewControl.h"
#include "court/people/YearsFinds.h"
#include "court/rules/Player.h"
#include "engine/view/Text.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/Living.h"
#include "ui/toolkit/MessageBox.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

COMPONENT(DuanzaoPanel)

namespace {

constexpr int RowStep = 72;

// The sign brings its own space: a count of 3 with " X" turns "A" into "A X3", while a count of 1
// or less leaves the bare "A".
std::string WithCount(const std::string& name, const char* sign, int count) {
    return count > 1 ? name + sign + std::to_string(count) : name;
}

// With the chance for the chosen item, or the least for any.
std::string DescribeMaterial(const Enchanting& choice) {
    // A material that the table does not know gets an empty note.
    const auto row = LuaDataManager::EnchantMaterials.Get(choice.material);
    if (!row) return "";
    // Until an item is chosen there is no exact chance, so the row's Min is given as a lower
    // bound. With an item the chance is capped for display: 130 reads as 100%.
    const std::string chance =
        choice.item.empty() ? fmt::format("{}%起", row->Min) : fmt::format("{}%", std::min(choice.Probability(), 100));
    // An Add of 3 reads as "+1至3", a range, while an Add of 1 leaves plain "+1".
    return fmt::format("加持数+1{}　成功率{}", row->Add > 1 ? "至" + std::to_string(row->Add) : "", chance);
}

void ShowChoice(Ref<Object> button, const std::string& name) {
    Utility::SetText(button, name.empty() ? "选择" : name);
}

} // namespace

void DuanzaoPanel::Created() {
    SlideIn(m_leftAnchor, {1400, 0});
    SlideIn(m_rightAnchor, {1400, 0});
    SlideIn(m_downAnchor, {0, -330});
    CloseOn(m_buttonBack);
    BindClick(m_buttonOK, &DuanzaoPanel::OnButtonOK);
    BindClick(m_buttonReset, &DuanzaoPanel::OnButtonReset);
    BindClick(m_buttonSelectAll, &DuanzaoPanel::OnButtonSelectAll);
    BindClick(m_buttonException, [] { HeChengExceptionPanel::Show(); });
    BindClick(m_buttonGeneral, &DuanzaoPanel::OnButtonGeneral);
    BindClick(m_buttonItem, &DuanzaoPanel::OnButtonItem);
    BindClick(m_buttonMaterial, &DuanzaoPanel::OnButtonMaterial);
    BindClick(m_buttonEnchant, &DuanzaoPanel::OnButtonEnchant);

    m_textOdds->SetText(Stove::Odds());
    // The name is copied out first because OnShowView replaces m_kingListObjects. If the stove
    // refuses the item, the view stays as it was and m_lastPut keeps the earlier one.
    m_list.OnSelected = {this, [this](int index) {
                             const std::string item = m_kingListObjects.at(index);
                             if (!m_stove.Put(item)) return;
                             m_lastPut = item;
                             OnShowView();
                         }};
    // The list starts with no rows. OnShowView below reads the names and then sets the real count.
    m_list.Show(m_objectsListRoot, m_objectsExample, RowStep, 0,
                [this](ListRow& row, int index) { FillRow(row.Owner(), m_kingListObjects.at(index)); });
    OnShowView();
}

void DuanzaoPanel::OnShowView() {
    // The names must be replaced before the count is set, since rows look them up by index and
    // at() throws beyond the end.
    m_kingListObjects = m_stove.Offered();
    m_list.SetCount(m_kingListObjects.size());
    m_empty->SetActive(m_kingListObjects.empty());
    ShowStove();
    ShowEnchanting();
}

void DuanzaoPanel::FillRow(Object& row, const std::string& item) {
    ShowItemIcon(row.Child("Icon"), item);
    Utility::SetText(row, WithCount(item, " X", m_stove.Spare(item)));
}

void DuanzaoPanel::ShowStove() {
    const Names& items = m_stove.Items();
    // Slots past the last item are given the empty name, which clears them: with two items in the
    // stove, slots 0 and 1 are filled and slot 2 is blank. m_textInStove needs at least as many
    // entries as m_itemInStove.
    for (size_t slot = 0; slot < m_itemInStove.size(); ++slot) {
        const std::string item = slot < items.size() ? items[slot] : "";
        ItemInfoViewControl::ShowBehind(m_itemInStove[slot], item);
        m_textInStove.at(slot)->SetText(item);
    }
    Utility::SetButtonEnable(m_buttonReset, !items.empty());
    ShowItemIcon(m_itemSelect, m_lastPut);
    m_itemDescript->SetText(m_lastPut.empty() ? "从库存中点选三件入炉。"
                                              : LuaDataManager::Item.At(m_lastPut).Description);
}

void DuanzaoPanel::ShowEnchanting() {
    ShowChoice(m_buttonGeneral, m_enchanting.general);
    ShowChoice(m_buttonItem, m_enchanting.item);
    ShowChoice(m_buttonMaterial, m_enchanting.material);
    // The chance and the prospect are asked for once the check has passed; until then both texts
    // stay blank.
    const bool isReady(m_enchanting.Check(m_stove));
    m_textSuccessful->SetText(isReady ? fmt::format("成功概率 {}%", m_enchanting.Probability()) : "");
    m_textProspect->SetText(isReady ? m_enchanting.Prospect() : "");
}

void DuanzaoPanel::Strike() {
    constexpr int Blows = 3;
    if (m_smith) m_smith->DoNow(Blows);
}

// Clears m_lastPut before the redraw, so the picture of a burnt item goes away with it.
void DuanzaoPanel::Report(std::string line) {
    m_lastPut.clear();
    KingSays(std::move(line));
    OnShowView();
}

// What has come of it stands behind the king's line.
void DuanzaoPanel::ReportForging(std::string line) {
    // The line was made by Forge or ForgeAll, which has therefore run already, so Forged can be
    // read here for its results.
    Strike();
    // Without a results view, or with nothing made, the king's line has to do alone.
    if (!m_forged || m_stove.Forged().empty()) return Report(std::move(line));
    Affairs::Finds finds;
    // Equal names add up: A, A and B become two of A and one of B.
    for (const std::string& item : m_stove.Forged()) ++finds.items[item];
    m_forged->Show(finds);
    m_lastPut.clear();
    // The callback hides the results again, so they are left showing while the line is said.
    Say(PlayerKing(), std::move(line), {this, [this] { m_forged->Owner().SetActive(false); }});
    OnShowView();
}

// HeChengExceptionPanel calls this too, once it has stored a new list of exceptions, so that an
// open forge offers its rows afresh.
void DuanzaoPanel::OnButtonReset() {
    m_stove.Clear();
    OnShowView();
}

void DuanzaoPanel::OnButtonOK() {
    if (const Outcome full = m_stove.CheckFull(); !full) return MessageBox::Show(full.text);
    ReportForging(m_stove.Forge());
}

void DuanzaoPanel::OnButtonSelectAll() {
    // Nothing is forged until the player agrees; the work sits in the first callback.
    MessageBox::Show("确定要将仓库里所有的物品<除掉例外的物品>全部合成吗?",
                     {this, [this] { ReportForging(m_stove.ForgeAll()); }}, {});
}

void DuanzaoPanel::Choose(std::string title, Names lines, std::function<void(const std::string&)> take,
                          ScrollViewPanel::Note note) {
    // take is copied into the handler because the pick comes after this call has returned.
    // ShowEnchanting runs after take, so the buttons and the odds show the new choice.
    const auto onSelect = [this, take](std::string line) {
        take(line);
        ShowEnchanting();
    };
    ScrollViewPanel::Show(std::move(title), std::move(lines), {this, onSelect}, {}, std::move(note));
}

void DuanzaoPanel::OnButtonGeneral() {
    Choose(
        "请选择武将", PlayerForce().Generals,
        [this](const std::string& name) {
            // exchange stores the new name and returns the old one. Another general drops the
            // chosen item, since items are offered per general; picking the same one again keeps
            // it. The material stays in both cases.
            if (std::exchange(m_enchanting.general, name) != name) m_enchanting.item.clear();
        },
        &FiguresOf);
}

void DuanzaoPanel::OnButtonItem() {
    // The items on offer depend on the general, so one must be chosen first.
    if (const Outcome chosen = m_enchanting.CheckGeneral(); !chosen) return MessageBox::Show(chosen.text);
    const Names items = m_enchanting.Items();
    if (items.empty()) return MessageBox::Show("所有装备加持数已超过上限20!");
    Choose(
        "请选择装备", items, [this](const std::string& item) { m_enchanting.item = item; },
        [general = m_enchanting.general](const std::string& item) {
            return fmt::format("加持数 {}", GamePublic::Instance().GetEnchantNum(general, item));
        });
}

void DuanzaoPanel::OnButtonMaterial() {
    // Maps each displayed line back to its material, as the list hands over the line and not the
    // name: "A x3" leads to "A".
    OrderedMap<std::string, std::string> byLine;
    for (const auto& [name, count] : World::Current().DicEnchantMaterials)
        byLine.Set(WithCount(name, " x", count), name);
    if (byLine.empty()) return MessageBox::Show("当前没有材料! 可以通过在大地图上战斗胜利掉宝获取材料");
    // Both handlers keep their own copy of byLine, which is local. The note also writes each
    // line's material into a private copy of m_enchanting, hence mutable, so looking through the
    // list does not change the real choice.
    Choose(
        "请选择材料", byLine.Keys(),
        [this, byLine](const std::string& line) { m_enchanting.material = byLine.ValueOr(line); },
        [byLine, choice = m_enchanting](const std::string& line) mutable {
            choice.material = byLine.ValueOr(line);
            return DescribeMaterial(choice);
        });
}

void DuanzaoPanel::OnButtonEnchant() {
    if (const Outcome ready = m_enchanting.Check(m_stove); !ready) return MessageBox::Show(ready.text);
    Strike();
    // Attempt runs before Report is entered, so the redraw there shows the stove as the attempt
    // has left it.
    Report(m_enchanting.Attempt(m_stove));
}
