/*
 * Fills a searchable pick list with values and hands the picked one to the handler of whoever
 * opened it. The PickEntry functions turn a raw value into the texts, flag and icon of a row, and
 * the function chosen also decides which table of row names in the editor applies. ShowFound
 * narrows the full list down to the shown one, and both Mark and Pick count rows in the latter.
 */
#include "editors/record/CheatMakerView.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "court/rules/Loadout.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/CheatMakerPage.h"
#include "engine/Strings.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"

#include <fmt/format.h>

COMPONENT(PickRow)
COMPONENT(CheatMakerView)

using Utility::GetDataInt;
using Utility::GetLanguageText;

namespace {

// RowStep goes both to the list that lays out the rows and to the scrolling in Mark; the two have
// to agree, or the list opens at the wrong place.
constexpr int RowStep = 72, RowsBelowMarked = 4;
constexpr Vec3 Before{-1350, 0}, After{1350, 0};

std::string Aligned(const std::string& name) {
    return Utility::AlignText(GetLanguageText(name));
}

// Of a list of this kind; none for numbers and the like.
RowNames* RowNamesOf(CheatMakerView::Describe describe) {
    // Kinds are told apart by comparing function pointers, so a lambda wrapped around OfKing would
    // find no table, and its rows would stay unnamed.
    const Ref<CheatMakerContorl> editor = CheatMakerContorl::Instance();
    if (!editor) return nullptr;
    if (describe == PickEntry::OfKing) return &editor->m_dicKingName;
    if (describe == PickEntry::OfCity) return &editor->m_dicCityName;
    if (describe == PickEntry::OfGeneral) return &editor->m_dicGeneralName;
    return describe == PickEntry::OfFlag ? &editor->m_dicFlagName : nullptr;
}

PickEntry OfArt(Loadout::Kind kind, const std::string& key) {
    const Loadout::Entry art = Loadout::LookUp(kind, key);
    return {.text = art.name, .icon = art.icon};
}

} // namespace

PickEntry PickEntry::OfKing(const std::string& name) {
    const KingInfo& force = King(name);
    return {Aligned(name), fmt::format("城市 {}  武将 {}", force.Citys.size(), force.Generals.size()), force.FlagNum};
}

PickEntry PickEntry::OfCity(const std::string& name) {
    const KingPtr owner = DataManager::Instance().GetKingInfo(City(name).King());
    // A city without an owner gets a note but keeps flag 0, so no flag is drawn.
    if (!owner) return {Aligned(name), "无主"};
    return {Aligned(name), GetLanguageText(owner->Name), owner->FlagNum};
}

PickEntry PickEntry::OfGeneral(const std::string& name) {
    const GeneralInfo& general = General(name);
    return {.text = Aligned(name),
            .note = fmt::format("武力 {}  智力 {}", general.Strength, general.Intellect),
            .icon = Utility::PresentFace(general)};
}

PickEntry PickEntry::OfFlag(const std::string& number) {
    const int flag = GetDataInt(number);
    // The first force that carries the number lends its name to the note; a flag that nobody
    // carries keeps an empty note.
    for (const auto& [name, force] : DataManager::Instance().Kings)
        if (force->FlagNum == flag) return {number, GetLanguageText(name), flag};
    return {number, "", flag};
}

PickEntry PickEntry::OfItem(const std::string& name) {
    const DataItem& item = LuaDataManager::Item.At(name);
    const std::pair<const char*, std::string> gains[] = {
        {"武力", item.STR}, {"智力", item.INT}, {"体力", item.MaxHP}, {"技力", item.MaxMP}, {"速度", item.Speed}};
    Names notes;
    // Gains of zero are left out, and {:+} writes the sign: a STR of 5 and a Speed of -2 give
    // "武力+5 速度-2".
    for (const auto& [word, gain] : gains)
        if (GetDataInt(gain)) notes.push_back(fmt::format("{}{:+}", word, GetDataInt(gain)));
    return {.text = Aligned(name), .note = Join(notes, " "), .icon = item.Sprite};
}

PickEntry PickEntry::OfFormation(const std::string& key) {
    return OfArt(Loadout::Kind::Battle, key);
}

PickEntry PickEntry::OfTroopKind(const std::string& key) {
    return OfArt(Loadout::Kind::Force, key);
}

void PickRow::Show(const PickEntry& entry) {
    // An entry with nothing but a text, such as a number, goes to a label of its own. The label
    // not in use is emptied, so that the text never appears twice.
    const bool isAlone = entry.note.empty() && entry.flag == 0 && entry.icon.empty();
    m_textAlone->SetText(isAlone ? entry.text : "");
    m_textName->SetText(isAlone ? "" : entry.text);
    m_textNote->SetText(entry.note);
    ShowFlag(m_flag, entry.flag);
    m_icon->SetActive(false);
    Utility::SetImage(m_icon, entry.icon);
}

void CheatMakerView::ShowScrollView(const std::string& title, Names values, Describe describe,
                                    const std::string& current, Handler<const std::string&> onSelect) {
    DestroyView();
    // With no values the view stays null, yet the three fields of the editor are still written,
    // which clears what an earlier list left in them.
    CheatMakerView* view = values.empty() ? nullptr : Show().Get();
    if (const Ref<CheatMakerContorl> editor = CheatMakerContorl::Instance()) {
        editor->IsSubMenuShowing = view;
        editor->m_view = view;
        editor->m_scrollViewPanel = view ? &view->Owner() : nullptr;
    }
    if (!view) return;
    view->m_scrollViewTitle->SetText(title);
    view->m_describe = describe;
    view->m_allValues = std::move(values);
    // ShowFound needs the describe function and the values set above, and Mark needs the rows that
    // ShowFound makes. OnSelected is connected after both, so that marking the current row can't
    // reach Pick and close the list at once.
    view->ShowFound();
    view->Mark(current);
    view->m_list.OnSelected = [=](int row) { view->Pick(row, onSelect); };
    view->m_inputSearch->Focus();
}

void CheatMakerView::HideScrollView() {
    // The editor counts the list as closed from here on, while the view itself still slides out.
    if (const Ref<CheatMakerContorl> editor = CheatMakerContorl::Instance()) editor->IsSubMenuShowing = false;
    const Ref<CheatMakerView> view = Instance();
    if (!view) return;
    view->m_inputSearch->Blur();
    view->SlideOut();
}

void CheatMakerView::Created() {
    SlideIn(m_scrollViewRoot, Before, After);
    BindClose(m_buttonClose, &CheatMakerView::HideScrollView);
    m_inputSearch->OnChanged = {this, &CheatMakerView::ShowFound};
    m_inputSearch->OnSubmit = {this, [this] { m_list.SelectOnly(); }};
}

void CheatMakerView::ShowFound() {
    const std::string_view wanted = Trim(m_inputSearch->GetText());
    // Each search starts again from all values, so deleting a letter brings rows back.
    m_values = m_allValues;
    // A value stays if the search text occurs in the raw value or in the text of its row, so a key
    // can be typed as well as a translated name. An empty search is found in everything and keeps
    // the whole list.
    std::erase_if(m_values, [&](const std::string& value) {
        return value.find(wanted) == value.npos && m_describe(value).text.find(wanted) == value.npos;
    });
    m_empty->SetActive(m_values.empty());
    RowNames* names = RowNamesOf(m_describe);
    // The names of the former rows go before the new rows enter theirs, since Pick trusts this
    // table to tell what a row stands for.
    if (names) names->Clear();
    m_list.Show(m_scrollViewContentRoot, m_itemExample, RowStep, m_values.size(), [=, this](PickRow& row, int index) {
        row.Show(m_describe(m_values.at(index)));
        if (names) CheatMakerContorl::Instance()->NameRow(*names, row.Owner(), m_values.at(index));
    });
}

void CheatMakerView::Pick(int row, const Handler<const std::string&>& onSelect) {
    // A list opened just for looking drops the selection and stays open.
    if (!onSelect) return m_list.Unselect();
    const RowNames* names = RowNamesOf(m_describe);
    // Kinds with a table take the value from the name of the row object, the others from the
    // index. It is copied out before the list is hidden.
    const std::string value = names ? NameOfRow(*names, m_scrollViewContentRoot, row) : m_values.at(row);
    HideScrollView();
    onSelect(value);
}

void CheatMakerView::Mark(const std::string& current) {
    const auto number = ParseNumber<int>(current);
    // Stops at the exact value or at the first number above it: with 10, 20, 30 and a current 25
    // it stops at 30. Numbers must therefore come in ascending order. If `current` is no number,
    // just an exact match counts.
    const auto isReached = [&](const std::string& value) {
        return value == current || (number && ParseNumber<int>(value) > number);
    };
    const int row = std::ranges::find_if(m_values, isReached) - m_values.begin();
    if (row >= m_list.Count()) return;
    // Aims some rows further down, so that the marked row has others below it, but not beyond the
    // last: of 10 rows with row 8 marked, min(12, 9) gives 9.
    Utility::SetScrollToItem(m_scrollViewContentRoot, std::min(row + RowsBelowMarked, m_list.Count() - 1), RowStep);
    // A next higher number is scrolled to but not selected, as it isn't the value in force.
    if (m_values.at(row) == current) m_list.Select(row);
}
