/*
 * Lets the player choose what one general takes into battle, with a tab for each kind. Show hands
 * over the general and the closing callback, and Init wires the tabs and picks the first one. A
 * change of tab leads to ShowList, which rebuilds the entries; a tap then goes through OnSelected,
 * which updates the marks and the description. m_listItems and m_entries run in parallel, so one
 * index serves both. Magic alone also needs a slot to be chosen before it can be put to use.
 */
#include "court/people/SkillPanel_New.h"

#include "config/Language.h"
#include "core/GameStatesManager.h"
#include "court/Display.h"
#include "court/Tabs.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"

COMPONENT(SkillItem)
COMPONENT(SkillPanel_New)

using Loadout::Kind;

namespace {

constexpr int TroopsLockedText = 226;
constexpr int PerRow = 5;
constexpr float EntryStep = 170;

bool IsBeforeBattle() {
    return GameStatesManager::Instance().CurrentName() == "BattleSelectState";
}

} // namespace

void SkillItem::Show(const Loadout::Entry& entry) {
    ShowIcon(m_icon, entry.icon);
    // An entry without a name stands for an empty slot, so its icon is hidden.
    m_icon->SetActive(!entry.name.empty());
    m_textName->SetText(entry.name);
}

void SkillPanel_New::Show(const std::string& generalName, Callback onClosed) {
    const GeneralPtr general = DataManager::Instance().GetGeneralInfo(generalName);
    // An unknown general opens no view at all, and onClosed is then not called.
    const Ref<SkillPanel_New> panel = general ? View::Show() : nullptr;
    if (!panel) return;
    panel->m_onClosed = std::move(onClosed);
    panel->Init(general);
}

// A script may open the view without a general: then nothing in it but the way out can be worked.
void SkillPanel_New::Init(const GeneralPtr& general) {
    m_generalInfo = general;
    // Bound before the Select below, so that picking the first tab can already reach ShowList.
    m_titleRoot->OnChanged = {this, &SkillPanel_New::ShowList};
    for (int slot = 0; slot < std::ssize(m_useMagic); ++slot)
        BindClick(m_useMagic[slot]->m_buttonBG, [this, slot] { OnSelectMagicUse(slot); });
    m_titleRoot->Select(int(Kind::Force));
}

void SkillPanel_New::Created() {
    m_lockForce->SetActive(IsBeforeBattle());
    BindClick(m_buttonBG, &SkillPanel_New::OnButtonReturn);
    BindClose(m_buttonClose, &SkillPanel_New::OnButtonReturn);
    BindClick(m_buttonUse, &SkillPanel_New::OnButtonOK);
}

Kind SkillPanel_New::CurrentKind() const {
    return Kind(m_titleRoot->Current());
}

Ref<Object> SkillPanel_New::ListRoot() const {
    return CurrentKind() == Kind::Magic ? m_magicListRoot : m_root;
}

void SkillPanel_New::ShowList() {
    Ref(m_root->Parent())->SetActive(CurrentKind() != Kind::Magic);
    m_magicRoot->SetActive(CurrentKind() == Kind::Magic);
    // The exchange empties m_entries first, so the member holds no references to destroyed entries
    // while the new ones are built.
    for (const Ref<SkillItem>& entry : std::exchange(m_entries, {})) entry->Owner().Destroy();

    m_listItems = Loadout::Learnt(*m_generalInfo, CurrentKind());
    const int count = m_listItems.size();
    for (int index = 0; index < count; ++index) AddEntry(index);
    // Rounds up to whole rows: 11 entries give (11 + 4) / 5 = 3 rows, a height of 510.
    ListRoot()->GetOrAdd<Box>().SetHeight((count + PerRow - 1) / PerRow * EntryStep);
    // Also right for an empty list, which ShowMarks and ShowInfo both allow for. It drops the
    // index of the former tab, which might lie past the end here.
    OnSelected(0);
}

void SkillPanel_New::AddEntry(int index) {
    Object& object = Utility::AddChild(ListRoot(), m_itemExample);
    object.Name = "Entry" + std::to_string(index + 1);
    // PerRow / 2 is 2, which centres five columns on zero. Entry 7 falls in column 2 of row 1, at
    // x = 0 and y = -255.
    object.SetPosition({(index % PerRow - PerRow / 2) * EntryStep, -(index / PerRow + 0.5f) * EntryStep});
    object.SetActive(true);

    const Ref<SkillItem> entry = m_entries.emplace_back(object.Get<SkillItem>());
    entry->Show(Loadout::LookUp(CurrentKind(), m_listItems.at(index)));
    // The index stays valid because entries and names are only ever replaced together, in
    // ShowList.
    BindClick(entry->m_buttonBG, [this, index] { OnSelected(index); });
}

void SkillPanel_New::ShowMarks() {
    const Names inUse = Loadout::InUse(*m_generalInfo, CurrentKind());
    for (int index = 0; index < std::ssize(m_entries); ++index) {
        m_entries[index]->m_select->SetActive(Holds(inUse, m_listItems.at(index)));
        m_entries[index]->m_focus->SetActive(index == m_currentSelect);
    }
    // Putting to use what is in use already would change nothing. The test for emptiness guards
    // the at() behind it.
    const bool isNew = !m_listItems.empty() && !Holds(inUse, m_listItems.at(m_currentSelect));
    Utility::SetButtonEnable(m_buttonUse, isNew);
    if (CurrentKind() != Kind::Magic) return;
    const bool hasMore = m_listItems.size() > inUse.size();
    // Before a slot is chosen the button works even on a magic in use, so that a tap brings up the
    // request in OnButtonOK. Once a slot is chosen, isNew alone decides.
    if (hasMore && !m_currentUseMagic) Utility::SetButtonEnable(m_buttonUse, true); // it asks for a slot
    if (!hasMore) m_magicHint->SetText("所学皆已出战，\n无可替换");
    for (int slot = 0; slot < std::ssize(m_useMagic); ++slot) {
        // Slots beyond those in use get an empty entry: with two magics in use, the third slot is
        // blank.
        m_useMagic[slot]->Show(slot < std::ssize(inUse) ? Loadout::LookUp(Kind::Magic, inUse[slot]) : Loadout::Entry());
        // While no slot is chosen, the empty optional equals no number and no slot has the focus.
        m_useMagic[slot]->m_focus->SetActive(m_currentUseMagic == slot);
    }
}

void SkillPanel_New::ShowInfo(const Names& keys, int index) {
    const bool isThere = index < std::ssize(keys);
    // The range is tested first, since index may point at an empty slot or into an empty list.
    const Loadout::Entry entry = isThere ? Loadout::LookUp(CurrentKind(), keys[index]) : Loadout::Entry();
    ShowIcon(m_icon, entry.icon);
    m_icon->SetActive(isThere);
    m_name->SetText(entry.name);
    const bool isLocked = CurrentKind() == Kind::Force && IsBeforeBattle();
    m_info->SetText(entry.description + (isLocked ? "\n" + Utility::GetLanguageText(TroopsLockedText) : ""));
}

void SkillPanel_New::OnSelected(int index) {
    // Set first, because ShowMarks reads it for the focus and for the button.
    m_currentSelect = index;
    ShowMarks();
    ShowInfo(m_listItems, index);
    Utility::SetScrollToItem(ListRoot(), index / PerRow, EntryStep);
}

void SkillPanel_New::OnSelectMagicUse(int slot) {
    m_currentUseMagic = slot;
    ShowMarks();
    ShowInfo(Loadout::InUse(*m_generalInfo, Kind::Magic), slot);
}

void SkillPanel_New::OnButtonOK() {
    // The at() below would throw on an empty list.
    if (m_listItems.empty()) return;
    const Kind kind = CurrentKind();
    if (kind == Kind::Force && IsBeforeBattle()) return MessageBox::Show(Utility::GetLanguageText(TroopsLockedText));
    if (kind == Kind::Magic && !m_currentUseMagic) return MessageBox::Show("请选择要替换的技能!");
    // Only Magic is certain to have a chosen slot by now; the other kinds may pass 0.
    Loadout::Use(*m_generalInfo, kind, m_listItems.at(m_currentSelect), m_currentUseMagic.value_or(0));
    // Selecting the same entry again redraws the marks, and the button goes off since the entry is
    // now in use.
    OnSelected(m_currentSelect);
}

void SkillPanel_New::OnButtonReturn() {
    // Copied out first, because m_onClosed belongs to the view that DestroyView takes down.
    const Callback onClosed = m_onClosed;
    DestroyView();
    onClosed();
}
