/*
 * Edits one event: its title, story, repeat switch, picture and list of entries, all written
 * straight into the shared m_eventInfo. SetEvent must run before the page is shown, since ShowView
 * and the handlers work on the event it stores. Entries are added and changed on the conditions
 * page, and ShowView takes up the result on return. OK leaves only if EventEditing::Keep accepts
 * the event, while going back leaves without that check; both ways end in Leave, which settles the
 * event under its former name and returns to the list.
 */
#include "events/editor/HistoricalEventsEditorUIControl.h"

#include "config/Labels.h"
#include "config/Pictures.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "engine/view/Toggle.h"
#include "events/editor/HistoricalEventsConditionsUIControl.h"
#include "events/editor/HistoricalEventsUIControl.h"
#include "events/editor/rules/EntryForms.h"
#include "events/editor/rules/EventEditing.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/PlayerPictures.h"
#include "world/events/HistoricalEventsManager.h"

#include <algorithm>
#include <fmt/format.h>

using namespace HistoricalEventsDefine;

COMPONENT(HistoricalEventsEditorUIControl)

namespace {

constexpr int RowStep = 116;

std::string Hint(const Data& event, bool isEditable) {
    if (isEditable) return "条件全部成立时，事件发生：先有结果，再依次说出对话。";
    return event.IsSystem ? "剧本自带的事件，在这里只能查看。" : "这个事件已经发生，只能查看。";
}

// A condition asks nothing of what is "无": that stands back, or it would read like "no cities".
std::string Summary(const ConditionData& entry) {
    // The text is cut after each ", " so that every part keeps its own separator and the parts
    // join up again unchanged.
    const std::string text = entry.ToString("<color=#8E2A1E>", "</color>");
    if (!HistoricalEventsManager::IsCondition(entry.Type)) return text;
    std::string summary;
    for (size_t at = 0; at < text.size();) {
        // In "a: 1, b: 2" the first search finds 4, so the part ends at 6. The second finds
        // nothing, and the minimum of npos and 8 gives 10, the end of the text; npos + 2 alone
        // would wrap round to 1.
        const size_t end = std::min(text.find(", ", at), text.size() - 2) + 2;
        const std::string part = text.substr(at, end - at);
        // The last part has no separator after it, hence the two endings.
        const bool isUnset = part.ends_with(": 无") || part.ends_with(": 无, ");
        summary += isUnset ? "<color=#B9A685>" + part + "</color>" : part;
        at = end;
    }
    return summary;
}

// The next picture, or with -1 the previous. One that is not in the list lies between the last and the first.
const std::string& Neighbour(const Names& pictures, const std::string& picture, int by) {
    const auto found = std::ranges::find(pictures, picture);
    if (found == pictures.end()) return by > 0 ? pictures.front() : pictures.back();
    // Adding the size keeps the step back from the first in range: of 5 pictures, (0 - 1 + 5) % 5
    // = 4, the last.
    return pictures[(found - pictures.begin() + by + pictures.size()) % pictures.size()];
}

// A worker begins to decode it, and to make the smaller copies that the chooser and the page show.
PicturePtr Fetched(const std::string& path) {
    const PicturePtr picture = path.empty() ? nullptr : Utility::GetSprite(path);
    if (picture) picture->Prefetch({{0.5f, 0.5f}, {0.2f, 0.2f}});
    return picture;
}

} // namespace

void HistoricalEventsEditorUIControl::Created() {
    Slides(m_title, Above);
    Slides(m_leftAnchor, Left);
    Slides(m_rightAnchor, Right);
    Slides(m_bottomAnchor, Below);
    // The handlers look up m_eventInfo when they run, so they are bound once and serve whichever
    // event SetEvent stores later.
    m_inputEventTitle->OnChanged = {this, [this](const std::string& text) { m_eventInfo->Name = text; }};
    m_inputEventDescript->OnChanged = {this, [this](const std::string& text) { m_eventInfo->Descript = text; }};
    m_toggleIsRepeat->OnChanged = {this, [this](bool on) { m_eventInfo->IsRepeat = on; }};
    BindClick(m_buttonCreateCondition, [this] { CreateEntry(true); });
    BindClick(m_buttonResult, [this] { CreateEntry(false); });
    BindClick(m_buttonSave, [this] { OnButtonOK(); });
    m_list.OnSelected = {this, &HistoricalEventsEditorUIControl::OnButtonListItemEdit};

    // Must be filled before the first SetEvent, which may take its first picture as the default.
    m_listBG = HistoricalEventsManager::EventPictures();
    BindClick(m_buttonBG, [this] { ShowSelectBG(); });
    BindClick(m_buttonPrev, [this] { StepPicture(-1); });
    BindClick(m_buttonNext, [this] { StepPicture(1); });
    BindClick(m_buttonBGOK, [this] { m_selectBGPanel->SetActive(false); });
    BindClick(m_buttonSelectLocalPic, [this] { OnButtonSelectLocalPic(); });
    BindClick(m_buttonAllPictures, [this] {
        m_window->GetHost().choosePicture(m_listBG, m_eventInfo->Picture,
                                          {this, &HistoricalEventsEditorUIControl::SetPicture});
    });
    BindClick(m_buttonImportPictures, [this] {
        m_window->GetHost().importPictures({this, &HistoricalEventsEditorUIControl::OnPicturesImported});
    });
}

void HistoricalEventsEditorUIControl::SetEvent(EventPtr event, bool isEditable) {
    m_eventInfo = event;
    // The title field overwrites Name as the player types, so the old name is noted here for
    // Leave.
    m_formerName = event->Name;
    m_isEditable = isEditable;
    // An event without a picture gets the first of the list, and SetPicture writes it into the
    // event at once, even if the event is only viewed. m_eventInfo must therefore be set by now.
    SetPicture(event->Picture.empty() && !m_listBG.empty() ? m_listBG[0] : event->Picture);
    m_list.Show(m_listRoot, m_itemExample, RowStep, event->ListCondition.size(),
                [this](ListRow& row, int index) { ShowEntry(row.Owner(), index); });
}

void HistoricalEventsEditorUIControl::ShowView() {
    // Compared before ShowConditionList brings the rows up to date. An entry that was added on the
    // conditions page makes the event's list longer than the rows, and the view then scrolls down
    // to it.
    const bool hasGrown = std::ssize(m_eventInfo->ListCondition) > m_list.Count();
    ShowConditionList();
    if (hasGrown) Utility::ScrollToBottom(m_listRoot);

    m_textTitle->SetText(m_isEditable ? "编辑事件" : "查看事件");
    m_textHint->SetText(Hint(*m_eventInfo, m_isEditable));
    // Set silently, so that showing the values does not run the handlers that write them into the
    // event.
    m_toggleIsRepeat->SetOnSilently(m_eventInfo->IsRepeat);
    m_inputEventTitle->SetTextSilently(m_eventInfo->Name);
    m_inputEventDescript->SetTextSilently(m_eventInfo->Descript);
    m_toggleIsRepeat->Interactable = m_inputEventTitle->Interactable = m_inputEventDescript->Interactable =
        m_isEditable;
    m_changePicture->SetActive(m_isEditable);
    m_bottomAnchor->SetActive(m_isEditable);
}

void HistoricalEventsEditorUIControl::ShowConditionList() {
    m_list.SetCount(m_eventInfo->ListCondition.size());
    m_noEntries->SetActive(m_isEditable && m_eventInfo->ListCondition.empty());
}

void HistoricalEventsEditorUIControl::ShowEntry(Object& row, int index) {
    const ConditionData& entry = m_eventInfo->ListCondition[index];
    // An entry whose type has no form still gets a row, with no title and a stand-by icon, and can
    // be moved or deleted but not edited.
    const EntryForm* form = FormOf(entry.Type);
    Utility::SetText(row.Child("Kind"), form ? form->title : "");
    row.Child("Icon")->Get<Image>()->SetPictureNamed(std::string("icon/") + (form ? form->icon : "uncertainty"));
    Utility::SetText(row.Child("Text"), Summary(entry));
    row.Child("ButtonBG")->SetActive(m_isEditable);
    // The first row has nothing above it; the swap with index - 1 relies on this button being
    // hidden there.
    row.Child("ButtonBG/ButtonUp")->SetActive(index > 0);
    row.Child("ButtonBG/ButtonEdit")->SetActive(form && form->HasPanel());
    BindClick(row.Child("ButtonBG/ButtonUp"), [this, index] {
        std::swap(m_eventInfo->ListCondition[index], m_eventInfo->ListCondition[index - 1]);
        ShowConditionList();
    });
    BindClick(row.Child("ButtonBG/ButtonEdit"), [this, index] { OnButtonListItemEdit(index); });
    BindClick(row.Child("ButtonBG/ButtonDelete"), [this, index] { OnButtonListItemDelete(index); });
}

void HistoricalEventsEditorUIControl::OnButtonListItemEdit(int index) {
    // Selecting a row leads here as well as its button does, so the conditions that hide the
    // button are not enough and are tested again.
    if (!m_isEditable || CellsOf(m_eventInfo->ListCondition[index]).empty()) return;
    m_window->m_uiCondition->EditEntry(m_eventInfo, index);
    m_window->OnChangeToCondition();
}

void HistoricalEventsEditorUIControl::OnButtonListItemDelete(int index) {
    // Runs only once the player has agreed; the index still counts in the list as it was when he
    // was asked.
    const auto onOK = [this, index] {
        m_eventInfo->ListCondition.erase(m_eventInfo->ListCondition.begin() + index);
        ShowConditionList();
    };
    const EntryForm* form = FormOf(m_eventInfo->ListCondition[index].Type);
    MessageBox::Warn(std::string("确定要删除吗?") + (form ? "\n「" + std::string(form->title) + "」" : ""),
                     {this, onOK}, {"删除", ""});
}

void HistoricalEventsEditorUIControl::CreateEntry(bool isCondition) {
    m_window->m_uiCondition->CreateEntry(m_eventInfo, isCondition);
    m_window->OnChangeToCondition();
}

// A refused event stays open with its changes, and the player sees the reason.
void HistoricalEventsEditorUIControl::OnButtonOK() {
    if (const Outcome kept = EventEditing::Keep(m_eventInfo); !kept) return MessageBox::Show(kept.text);
    Leave();
}

void HistoricalEventsEditorUIControl::OnBack() {
    // The picture panel lies over the page, so going back closes it first and leaves the event
    // alone.
    if (m_selectBGPanel->Active()) return m_selectBGPanel->SetActive(false);
    if (!HoldsDraft()) return Leave();
    MessageBox::Warn("这个新事件还没有点「确定」，不在列表里。\n放弃它吗？",
                     {this, &HistoricalEventsEditorUIControl::Leave}, {"放弃", "继续编辑"});
}

bool HistoricalEventsEditorUIControl::HoldsDraft() const {
    return EventEditing::IsDraft(m_eventInfo);
}

void HistoricalEventsEditorUIControl::Leave() {
    EventEditing::Settle(m_eventInfo, m_formerName);
    m_window->OnChangeToList();
}

// Takes the path by value: callers may pass m_eventInfo->Picture itself, which the last line
// overwrites.
void HistoricalEventsEditorUIControl::SetPicture(std::string path) {
    const PicturePtr picture = Fetched(path);
    m_imageBG->SetPicture(picture);
    m_imageSelectBG->SetPicture(picture);
    const auto listed = std::ranges::find(m_listBG, path);
    // Positions are shown from 1, so index 2 of 12 reads "3 / 12". A picture from outside the
    // list, such as the player's own, shows its path instead.
    m_textPictureNumber->SetText(
        listed == m_listBG.end() ? path : fmt::format("{} / {}", listed - m_listBG.begin() + 1, m_listBG.size()));
    m_eventInfo->Picture = std::move(path);
}

void HistoricalEventsEditorUIControl::StepPicture(int by) {
    if (m_listBG.empty()) return;
    SetPicture(Neighbour(m_listBG, m_eventInfo->Picture, by));
    // Called again though the panel is open, to fetch the new neighbours ahead of the next step.
    ShowSelectBG();
}

void HistoricalEventsEditorUIControl::ShowSelectBG() {
    if (!m_isEditable) return;
    m_selectBGPanel->SetActive(true);
    // The host may lack either function; its button is then hidden, for the click handlers call
    // them without a check.
    m_buttonImportPictures->SetActive(bool(m_window->GetHost().importPictures));
    m_buttonAllPictures->SetActive(m_window->GetHost().choosePicture && !m_listBG.empty());
    if (m_listBG.empty()) return;
    for (int by : {1, -1}) Fetched(Neighbour(m_listBG, m_eventInfo->Picture, by));
}

void HistoricalEventsEditorUIControl::OnButtonSelectLocalPic() {
    m_selectBGPanel->SetActive(false);
    ImportPlayerPicture("请选择剧情图片", "Scene", {this, &HistoricalEventsEditorUIControl::SetPicture});
}

// Shows the first that is new, or the present one as it is now.
void HistoricalEventsEditorUIControl::OnPicturesImported() {
    const Names former = std::exchange(m_listBG, HistoricalEventsManager::EventPictures());
    // If a and c were listed before and now a, b and c are, b is shown. Without a new one, setting
    // the same path again also renews its number in the list.
    const auto fresh = std::ranges::find_if(m_listBG, [&](const auto& picture) { return !Holds(former, picture); });
    SetPicture(fresh == m_listBG.end() ? m_eventInfo->Picture : *fresh);
}
