/*
 * Lists the events in the manager and lets the player search, open, copy, delete, undo, restore
 * and save them. ShowView runs when the page returns from the editor: it first notes what was
 * edited there, then filters the events into m_found, from which the rows are drawn. Edits and
 * deletions collect in m_changes, the newest last, and undo takes them back from that end. Whether
 * anything is unsaved is found by comparing the events' text now with m_savedText, the text at the
 * start or at the last save.
 */
#include "events/editor/HistoricalEventsListUIControl.h"

#include "config/Labels.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "events/editor/HistoricalEventsEditorUIControl.h"
#include "events/editor/HistoricalEventsUIControl.h"
#include "events/editor/rules/EventEditing.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/events/HistoricalEventsManager.h"

#include <algorithm>
#include <fmt/format.h>
#include <pugixml.hpp>
#include <sstream>

using namespace HistoricalEventsDefine;

COMPONENT(HistoricalEventsListUIControl)

namespace {

constexpr int RowStep = 105;

const std::vector<EventPtr>& Events() {
    return HistoricalEventsManager::Instance().m_listEvent;
}

// As a save would write them.
std::string EventsText() {
    pugi::xml_document document;
    HistoricalEventsManager::Instance().SaveEvents(document);
    std::ostringstream text;
    document.print(text, "", pugi::format_raw);
    return text.str();
}

std::string TitleOf(const Data& event) {
    return event.Name.empty() ? "(无标题)" : event.Name;
}

// "条件 2 · 结果 3 · 可重复"
std::string Summary(const Data& event) {
    // Whatever is not a condition counts as a result: 5 entries with 2 conditions give 2 and 3.
    const auto conditions =
        std::ranges::count_if(event.ListCondition, HistoricalEventsManager::IsCondition, &ConditionData::Type);
    return fmt::format("{} · 结果 {}{}",
                       conditions > 0 ? fmt::format("条件 {}", conditions) : "没有条件，接在单挑或定夺之后",
                       std::ssize(event.ListCondition) - conditions, event.IsRepeat ? " · 可重复" : "");
}

} // namespace

void HistoricalEventsListUIControl::Created() {
    Slides(m_title, Above);
    Slides(m_frame, Left);
    Slides(m_buttonRoot, Below);
    BindClick(m_buttonEditor, [this] { Begin({}); });
    BindClick(m_buttonSave, [this] { Save({}); });
    BindClick(m_buttonUndo, [this] { OnButtonUndo(); });
    BindClick(m_buttonRestore, [this] { OnButtonRestore(); });
    m_inputSearch->OnChanged = {this, [this] {
                                    ShowEventList();
                                    Utility::ScrollToTop(m_listRoot);
                                }};
    m_inputSearch->OnSubmit = {this, [this] { m_list.SelectOnly(); }};
    // Row numbers count in m_found, the filtered list, and not in the manager's.
    m_list.OnSelected = {this, [this](int index) { ChangeEditor(m_found[index]); }};
    m_list.Show(m_listRoot, m_eventItemExample, RowStep, 0,
                [this](ListRow& row, int index) { ShowEvent(row.Owner(), m_found[index]); });
    // The starting point for HasUnsaved, taken before this page has changed anything.
    m_savedText = EventsText();
}

void HistoricalEventsListUIControl::OnBack() {
    // Handed to Save as what follows, so that the window closes when the save reports its end and
    // not before.
    const Callback close(m_window.Get(), &HistoricalEventsUIControl::UnInitialize);
    const auto save = [this, close] { Save(close); };
    if (m_window->GetHost().dropsUnsaved && HasUnsaved())
        MessageBox::ShowChoice("修改尚未保存。", {this, save}, close, {"保存", "不保存"});
    else
        close();
}

void HistoricalEventsListUIControl::ShowView() {
    // Comes first, because the undo button below is shown and labelled from m_changes.
    NoteEdit();
    m_textTitle->SetText(m_window->GetHost().title);
    m_buttonRoot->SetActive(bool(m_window->GetHost().save));
    m_buttonRestore->SetActive(bool(m_window->GetHost().formerEvents));
    ShowEventList();
    m_unsaved->SetActive(HasUnsaved());
    m_buttonUndo->SetActive(!m_changes.empty());
    if (!m_changes.empty())
        Utility::SetText(m_buttonUndo,
                         (m_changes.back().place ? "找回「" : "改回「") + TitleOf(*m_changes.back().event) + "」");
    // Brings the player back to the event he had open, unless the search hides it or it is not
    // listed.
    if (const auto last = std::ranges::find(m_found, m_lastOpened); last != m_found.end())
        Utility::SetScrollToItem(m_listRoot, last - m_found.begin(), RowStep);
}

void HistoricalEventsListUIControl::ShowEventList() {
    const std::string_view wanted = Trim(m_inputSearch->GetText());
    m_found = Events();
    // Works on a copy of the list of pointers, so the manager keeps its events. An empty search is
    // found at position 0 of any text and thus leaves them all in.
    std::erase_if(m_found, [&](const EventPtr& event) {
        return event->Name.find(wanted) == wanted.npos && event->Descript.find(wanted) == wanted.npos;
    });
    // m_found must be complete by now, as the rows read their events from it.
    m_list.SetCount(m_found.size());
    m_textCount->SetText(
        fmt::format("共 {} 个事件。每年内政开始、势力灭亡和战局结束时，从上到下检查。", Events().size()));
    m_textEmpty->SetText(Events().empty() ? "还没有事件。点“新建事件”，写下第一件。" : "没有这样的事件");
    m_textEmpty->Owner().SetActive(m_found.empty());
}

// Writes out all events each time. In return, an edit that was undone by hand no longer counts as
// unsaved.
bool HistoricalEventsListUIControl::HasUnsaved() const {
    return EventsText() != m_savedText;
}

void HistoricalEventsListUIControl::ShowEvent(Object& row, const EventPtr& event) {
    Utility::SetText(row.Child("LabelName"),
                     TitleOf(*event) + (EventEditing::IsFinished(*event) ? " <color=red>(已完成)</color>" : ""));
    Utility::SetText(row.Child("LabelDescript"), event->Descript);
    Utility::SetText(row.Child("LabelSummary"), Summary(*event));

    // The handlers hold the event itself and not its row number, so they still mean the same event
    // if the order changes.
    const auto offer = [&](const std::string& button, bool isOffered, auto call) {
        const Ref<Object> object = row.Child("ButtonBG/" + button);
        object->SetActive(isOffered);
        BindClick(object, call);
    };
    const bool isEditable = IsEditable(*event);
    offer("ButtonEdit", isEditable, [this, event] { ChangeEditor(event); });
    offer("ButtonView", !isEditable, [this, event] { ChangeEditor(event); });
    // The copy is made at the click, from the event as it is then.
    offer("ButtonCopy", isEditable, [this, event] { Begin(*event); });
    offer("ButtonDelete", isEditable, [this, event] { OnButtonListItemDelete(event); });
}

bool HistoricalEventsListUIControl::IsEditable(const Data& event) const {
    const HistoricalEventsUIControl::Host& host = m_window->GetHost();
    // Without a way to save, nothing can be edited. A host that edits system events may change
    // finished ones too; for others both kinds are closed.
    return host.save && (host.editsSystemEvents || !(event.IsSystem || EventEditing::IsFinished(event)));
}

// A new event, which still wants a title of its own.
void HistoricalEventsListUIControl::Begin(Data event) {
    event.Name.clear();
    // A copy of a system event would otherwise count as one itself, and could be closed to
    // editing.
    event.IsSystem = event.IsHappen = false;
    m_inputSearch->SetTextSilently("");
    ChangeEditor(std::make_shared<Data>(std::move(event)));
}

void HistoricalEventsListUIControl::ChangeEditor(EventPtr event) {
    m_lastOpened = event;
    m_window->m_uiEditor->SetEvent(event, IsEditable(*event));
    // Taken after SetEvent, which may fill in a missing picture: that default then does not count
    // as the player's edit. An event not yet in the list gets no snapshot, so undo has nothing to
    // turn back for it.
    if (EventEditing::IsListed(event)) m_beforeEdit = *event;
    m_window->OnChangeToEditor();
}

// However the player has left that page, its changes stay: so they can be taken back here.
void HistoricalEventsListUIControl::NoteEdit() {
    // Emptied as it is read, so showing the page again does not record the same edit twice. The
    // snapshot belongs to m_lastOpened, which ChangeEditor set together with it.
    const auto former = std::exchange(m_beforeEdit, std::nullopt);
    if (former && !EventEditing::IsSame(*former, *m_lastOpened)) m_changes.push_back({m_lastOpened, {}, *former});
}

void HistoricalEventsListUIControl::OnButtonListItemDelete(EventPtr event) {
    const Names users = EventEditing::UsersOf(event);
    const auto onOK = [this, event] {
        // Delete returns the place where the event stood, which undo needs to put it back.
        m_changes.push_back({event, EventEditing::Delete(event), {}});
        ShowView();
    };
    MessageBox::Warn("确定要删除吗?\n「" + TitleOf(*event) + "」" +
                         (users.empty() ? "" : "\n这些事件还用到它：" + Join(users, "、")),
                     {this, onOK}, {"删除", ""});
}

void HistoricalEventsListUIControl::OnButtonUndo() {
    // Moved out and removed before ShowChanged, so that the button already names the change before
    // this one. The list is not empty, or ShowView would have hidden the button. Undoing records
    // no change of its own.
    const Change last = std::move(m_changes.back());
    m_changes.pop_back();
    if (last.place)
        EventEditing::PutBack(last.event, *last.place);
    else
        EventEditing::ChangeBack(last.event, last.former);
    ShowChanged(last.event);
}

void HistoricalEventsListUIControl::OnButtonRestore() {
    // The handlers below keep their own copy of these events, as the player chooses after this
    // call has ended.
    const std::vector<EventPtr> own = m_window->GetHost().formerEvents();
    const auto [missing, changed] = EventEditing::Compare(own);
    if (missing.empty() && changed.empty()) return MessageBox::Show("没有可恢复的：游戏原有的事件都在，也没有改动。");
    // The deleted titles come first, then the altered ones; the note beside each tells which it
    // is.
    Names titles = missing;
    titles.insert(titles.end(), changed.begin(), changed.end());
    const auto bringBack = [this, own](const std::string& title) {
        const EventPtr event = EventEditing::BringBack(own, title);
        // Older changes to this event no longer fit what it has become, so undo must not apply
        // them.
        std::erase_if(m_changes, [&](const Change& change) { // or a deleted one could come back beside it
            return change.event == event || (change.place && change.event->Name == title);
        });
        ShowChanged(event);
    };
    ScrollViewPanel::Show(
        "找回删掉的，或改回游戏原有的", titles, {this, bringBack}, {},
        [missing](const std::string& title) { return std::string(Holds(missing, title) ? "已删除" : "已改动"); });
    ScrollViewPanel::TypeToSearch();
}

void HistoricalEventsListUIControl::ShowChanged(EventPtr event) {
    // With a search left in place the event might be filtered out, and ShowView could not scroll
    // to it.
    m_inputSearch->SetTextSilently("");
    m_lastOpened = event;
    ShowView();
}

// The window may have closed by the time that the save ends.
void HistoricalEventsListUIControl::Save(Callback onSaved) {
    // The text is taken before the save begins, so changes made while it runs still show as
    // unsaved afterwards.
    m_window->GetHost().save([page = Ref(this), saved = EventsText(), onSaved] {
        MessageBox::Show("保存成功!");
        onSaved();
        // Tested after onSaved, which may itself close the window.
        if (!page) return;
        page->m_savedText = saved;
        page->m_unsaved->SetActive(page->HasUnsaved());
    });
}
