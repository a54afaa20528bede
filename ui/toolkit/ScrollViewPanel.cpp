/*
 * Lets the player search a list and pick one name. Open stores the full list and the note
 * function, then ShowScrollView sets the width and shows the names. OnButtonSearch filters
 * m_listTotalNames into m_listNames, and ShowOneItem fills rows from the latter by index. Tables
 * add columns afterwards and sort the full list, so that each later search keeps the order. A
 * choice slides the panel out first and reports the name once it is gone.
 */
#include "ui/toolkit/ScrollViewPanel.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "engine/view/Box.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"

#include <utility>

COMPONENT(ScrollViewPanel)

namespace {

constexpr int FirstRowY = -40, RowStep = 75;
constexpr float FigureStep = 128;                // from one column to the next
constexpr float Margin = 24, BesidePicture = 84; // of the name in its row
constexpr Vec3 Before{-1280, 0}, After{1280, 0};

// Measures only the text with the most bytes, which spares laying out every one; an empty list
// gives 0.
float LongestOf(const std::vector<std::string>& texts, const TextStyle& style) {
    const auto longest = std::ranges::max_element(texts, {}, [](const std::string& text) { return text.size(); });
    return longest == texts.end() ? 0 : TextLayout::Measure(*longest, style).x;
}

// Of a general, or of an item; other names have none.
void ShowPicture(Ref<Object> picture, const std::string& name) {
    Utility::SetGeneralFace(picture, DataManager::Instance().Generals.Contains(name) ? name : "");
    // An active picture means that a general's face was found, so the item's image is tried only
    // without one.
    if (picture->Active() || name.empty()) return;
    if (const auto item = LuaDataManager::Item.Get(name)) Utility::SetImage(picture, item->Sprite);
}

// The two change places.
void LeadWithNote(Text& name, Text& note) {
    const std::string told = note.GetText();
    note.SetText(name.GetText());
    name.SetText(told);
    name.Style.size = note.Style.size;
    name.Style.shrinks = false;
    // Measured after the swap, so the note's width is now that of the name. If that is 100, the
    // leading text ends 148 from the right edge.
    name.Area().Place({.low = Margin, .high = Margin * 2 + note.PreferredWidth()}, Placing::Filling());
    note.Area().Place({.low = Margin, .high = Margin}, Placing::Filling());
}

// "白起 忠诚81" gives "白起"; a text without a space comes back whole, as substr accepts npos for the
// length.
std::string FirstWord(const std::string& text) {
    return text.substr(0, text.find(' '));
}

} // namespace

Ref<ScrollViewPanel> ScrollViewPanel::Open(std::string title, std::vector<std::string> names,
                                           Handler<std::string> onSelect, Callback onCancel, Note note) {
    // Each list is a fresh one: the heads of a former list would sort by columns that this one lacks.
    if (const Ref<ScrollViewPanel> former = Instance(); former && !former->IsLeaving()) DestroyView();
    const Ref<ScrollViewPanel> panel = View::Show();
    if (!panel) return {};
    // Must precede ShowScrollView, which calls the note function both to find the width and to
    // fill the rows.
    panel->m_note = std::move(note);
    // Passed as a copy, because the next line moves the same names into the list on show.
    panel->SetTotalNames(names);
    panel->ShowScrollView(std::move(title), std::move(names), std::move(onSelect), std::move(onCancel));
    panel->MoveEnter();
    return panel;
}

void ScrollViewPanel::Show(std::string title, std::vector<std::string> names, Handler<std::string> onSelect,
                           Callback onCancel, Note note) {
    const Ref<ScrollViewPanel> panel =
        Open(std::move(title), std::move(names), std::move(onSelect), std::move(onCancel), std::move(note));
    if (panel) panel->FitShortList();
}

void ScrollViewPanel::TypeToSearch() {
    const Ref<ScrollViewPanel> panel = Instance();
    // FitShortList hides the search bar of a short list, and then there is no field to focus.
    if (panel && Ref(panel->m_inputSearch->Owner().Parent())->Active()) panel->m_inputSearch->Focus();
}

void ScrollViewPanel::LeadWithNotes() {
    const Ref<ScrollViewPanel> panel = Instance();
    if (!panel) return;
    panel->m_notesLead = true;
    // Rows that Open has already filled must be filled again to take up the flag.
    Utility::RefreshRows(panel->m_scrollViewContentRoot);
}

void ScrollViewPanel::ShowTable(std::string title, std::vector<std::string> names, Handler<std::string> onSelect,
                                Callback onCancel, std::vector<Column> columns, Note note) {
    const Ref<ScrollViewPanel> panel =
        Open(std::move(title), std::move(names), std::move(onSelect), std::move(onCancel), std::move(note));
    if (panel) panel->ShowColumns(std::move(columns));
}

// The heads take the place of the search button: the list follows what is typed anyway.
void ScrollViewPanel::ShowColumns(std::vector<Column> columns) {
    constexpr float Width = 760, WidthWithNotes = 960, HeadsWidth = 408;
    m_columns = std::move(columns);
    // Columns beyond the available heads are dropped; if none remain, the panel stays a plain
    // list.
    m_columns.resize(std::min(m_columns.size(), m_heads.size())); // a MOD's own view may have none
    if (m_columns.empty()) return;
    Ref(m_scrollViewRoot->Get<Box>())->SetWidth(m_note ? WidthWithNotes : Width);
    m_buttonSearch->SetActive(false);
    m_inputSearch->Area().Place({.low = 0, .high = HeadsWidth}, Placing::Filling());
    for (size_t i = 0; i < m_columns.size(); ++i) {
        m_heads[i]->SetActive(true);
        BindClick(m_heads[i], [this, i] { SortBy(i); });
    }
    // Also shows the names anew, this time with their figures, as the rows from Open were filled
    // before there were columns.
    SortBy(0);
}

void ScrollViewPanel::SortBy(size_t column) {
    for (size_t i = 0; i < m_columns.size(); ++i)
        Utility::SetText(m_heads[i], m_columns[i].head + (i == column ? "▼" : ""));
    // Highest figure first. Equal ones keep their former order, so sorting by one head and then
    // another leaves the first as the tie-breaker.
    std::ranges::stable_sort(m_listTotalNames, std::greater(), m_columns.at(column).figure);
    // Filters again, so that the typed search stays in force under the new order.
    OnButtonSearch();
}

void ScrollViewPanel::Created() {
    BindClose(m_buttonClose, &ScrollViewPanel::OnButtonClose);
    BindClick(m_buttonSearch, &ScrollViewPanel::OnButtonSearch);
    m_inputSearch->OnChanged = {this, [this](const std::string&) { OnButtonSearch(); }};
    m_inputSearch->OnSubmit = {this, [this] {
                                   OnButtonSearch();
                                   // Submitting picks a name only if the search has narrowed the
                                   // list to exactly one.
                                   if (m_listNames.size() == 1) Choose(m_listNames.at(0));
                               }};
}

void ScrollViewPanel::ShowScrollView(std::string title, std::vector<std::string> names, Handler<std::string> onSelect,
                                     Callback onCancel) {
    m_onSelect = std::move(onSelect);
    m_onCancel = std::move(onCancel);
    m_scrollViewTitle->SetText(title);
    m_inputSearch->SetTextSilently("");
    m_buttonClose->SetActive(true);
    // WidthFor and ShowOneItem both read this flag, so it is settled before either runs. One name
    // with a space is enough to set it for the whole list.
    m_hasSentences =
        std::ranges::any_of(names, [](const std::string& name) { return name.find(' ') != std::string::npos; });
    Ref(m_scrollViewRoot->Get<Box>())->SetWidth(WidthFor(names));
    ShowNames(std::move(names));
}

// Wider for long names, such as the keys of a pack, and for long notes.
float ScrollViewPanel::WidthFor(const std::vector<std::string>& names) const {
    constexpr float Usual = 600, Most = 1200, Margins = 144;
    float width = LongestOf(names, Ref(Text::Of(*m_buttonExample))->Style) + Margins;
    if (m_hasSentences) width += BesidePicture;
    if (m_note) {
        std::vector<std::string> notes;
        for (const std::string& name : names) notes.push_back(m_note(name));
        width += LongestOf(notes, Ref(Text::Of(*Ref(m_buttonExample->Child("Note"))))->Style) + BesidePicture;
    }
    return std::clamp(width, Usual, Most);
}

// What one takes in at a glance needs no search.
void ScrollViewPanel::FitShortList() {
    constexpr size_t AtAGlance = 5;
    constexpr float Left = 40, Right = 64, Above = 60, Below = 116;
    const Ref<Object> searchBar = m_inputSearch->Owner().Parent();
    searchBar->SetActive(m_listNames.size() > AtAGlance);
    if (searchBar->Active()) return;
    // An empty list still gets the height of one row. Five names take 375, which makes the panel
    // 60 + 375 + 116 = 551 high.
    const float rows = std::max<int>(m_listNames.size(), 1) * RowStep;
    Ref(m_scrollViewRoot->Get<Box>())->SetHeight(Above + rows + Below);
    m_scrollViewContentRoot->GetOrAdd<Box>().SetHeight(rows);
    const Ref<Object> window = m_scrollViewContentRoot->Parent();
    Ref(window->Get<Box>())->Place({.low = Left, .high = Right}, {.low = Below, .high = Above});
}

void ScrollViewPanel::MoveEnter() {
    SlideIn(m_scrollViewRoot, Before, After);
}

// The back key stays with the panel: it must not reach the screen beneath.
void ScrollViewPanel::UnInitButtonEvent() {
    // OnButtonClose checks whether this button is active, so switching it off also disarms the
    // back key. ShowScrollView switches it on again.
    m_buttonClose->SetActive(false);
}

void ScrollViewPanel::ShowNames(std::vector<std::string> names) {
    // Stored before the rows are built, because ShowOneItem looks its name up here by index.
    m_listNames = std::move(names);
    m_empty->SetActive(m_listNames.empty());
    Utility::ShowScrowView(m_scrollViewContentRoot, m_buttonExample, FirstRowY, RowStep, m_listNames.size(),
                           {this, &ScrollViewPanel::ShowOneItem});
}

// Rows are used again for other indices, so every part is set each time, even to an empty text.
// The order matters: the picture decides where the name begins, and the name's width decides where
// the note begins.
void ScrollViewPanel::ShowOneItem(Ref<Object> row, int index) {
    const Ref<Text> name = Text::Of(*row);
    name->SetText(m_listNames.at(index));
    name->Style.across = m_note || m_hasSentences || !m_columns.empty() ? Align::Start : Align::Middle;
    const Ref<Object> picture = row->Child("Face");
    // With notes the whole text is the key to the picture; in sentences only the first word is;
    // otherwise no picture is sought.
    ShowPicture(picture, m_note ? m_listNames.at(index) : m_hasSentences ? FirstWord(m_listNames.at(index)) : "");
    name->Area().Place({.low = picture->Active() ? BesidePicture : Margin, .high = Margin}, Placing::Filling());
    for (size_t i = 0; i < m_columns.size(); ++i)
        Utility::SetText(row->Child("Figure" + std::to_string(i)),
                         Utility::Grouped(m_columns[i].figure(m_listNames.at(index))));
    const Ref<Text> note = Text::Of(*Ref(row->Child("Note")));
    note->SetText(m_note ? m_note(m_listNames.at(index)) : "");
    // Beside a picture, a name 100 wide puts the note at 84 + 100 + 24 = 208. Two columns keep 24
    // + 256 = 280 free at the right.
    const float besideName = (picture->Active() ? BesidePicture : Margin) + name->PreferredWidth() + Margin;
    note->Area().Place({.low = besideName, .high = Margin + FigureStep * m_columns.size()}, Placing::Filling());
    // Comes last, when both texts have just been set, so that filling a row a second time does not
    // swap them back.
    if (m_notesLead) LeadWithNote(*name, *note);
    BindClick(row, [this, index] { Choose(m_listNames.at(index)); });
}

void ScrollViewPanel::Choose(const std::string& name) {
    // The handler and the name are captured as copies, since the panel they came from is gone when
    // this runs. An empty name closes the panel without a report.
    MoveOut([onSelect = m_onSelect, name] {
        if (!name.empty()) onSelect(name);
    });
}

void ScrollViewPanel::OnButtonSearch() {
    const std::string wanted = ToUpper(Trim(m_inputSearch->GetText()));
    std::vector<std::string> found;
    // Upper case on both sides makes the search ignore case. An empty search is found in every
    // name and so restores the full list.
    for (const std::string& name : m_listTotalNames)
        if (ToUpper(name).find(wanted) != std::string::npos) found.push_back(name);
    // Notes are searched only when no name matches, so they never mix with matches by name.
    if (found.empty() && m_note)
        for (const std::string& name : m_listTotalNames)
            if (ToUpper(m_note(name)).find(wanted) != std::string::npos) found.push_back(name);
    ShowNames(std::move(found));
}

// In this order, so that a list which the call opens is a fresh one.
void ScrollViewPanel::OnButtonClose() {
    if (!m_buttonClose->Active()) return;
    MoveOut({});
    m_onCancel();
}

// If the panel is already leaving, SlideOut returns at once and drops `then`, so a second tap
// cannot report another choice.
void ScrollViewPanel::MoveOut(Callback then) {
    m_inputSearch->Blur();
    SlideOut(std::move(then));
}
