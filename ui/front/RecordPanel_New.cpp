/*
 * Lists the save slots and acts on the selected one as m_showType says: begin or go on, save, load
 * or edit. Init fixes the type and binds the buttons before ListSlots fills m_slots and selects a
 * row. The handlers pass row numbers, which index m_slots; the slot's own number goes to
 * RecordController. A slot that changes later comes in through ShowSlot, which redraws the rows
 * and, if it is the selected one, the realm beside them. That realm's map is read by a job in
 * m_work, which the next selection stops.
 */
#include "ui/front/RecordPanel_New.h"

#include "config/Labels.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/FileTools.h"
#include "core/GameStatesManager.h"
#include "engine/view/Box.h"
#include "records/RecordFile.h"
#include "records/Reigns.h"
#include "ui/Doors.h"
#include "ui/front/ScreenChange.h"
#include "ui/front/SelectTimes_New.h"
#include "ui/front/StartMenu_New.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/GeneralNames.h"
#include "world/World.h"

#include <fmt/chrono.h>

COMPONENT(RecordPanel_New)
COMPONENT(RecordItem)

namespace {

using State = RecordSlot::State;

enum LanguageText {
    TitleLoad = 8,
    NewCampaign = 9,
    DeleteQuestion = 153,
    EmptySlot = 173,
    OverwriteQuestion = 174,
    TitleSave = 175,
    VerbSave = 248,
    VerbStart = 251,
};

// Month 0 gives the year alone. Month 13 of a year from 0 on gives the year's text and ".12"; for
// a year below 0, DateText puts the two together.
std::string DateOf(const RecordHeadInfo& head) {
    const std::string year = Utility::YearText(head.HistoryTime);
    const int month = std::min(head.HistoryTimeMonth, 12); // as the year ends, the clock counts one more
    if (month == 0) return year;
    return head.HistoryTime < 0 ? Utility::DateText(head.HistoryTime, month) : year + "." + std::to_string(month);
}

ForceSummary SummaryOf(const RecordHeadInfo& head) {
    ForceSummary force = head.Summary();
    force.face = Utility::SavedFace(force.face, head.HistoryTime);
    return force;
}

// Also for a worker. None of a damaged record, of which its row tells.
SavedRealms RealmsIn(const std::string& path) try {
    // value() turns a failed read into an exception, so a file that cannot be read ends in the
    // same empty result as a damaged one.
    return RecordFile(Utility::ReadUpTo(RecordFile::MostBytes, path).value()).Realms();
} catch (const std::exception&) {
    return {};
}

std::vector<SmallMap::Place> PlacesOf(const SavedRealms& realms) {
    std::vector<RealmColors::Force> forces;
    for (const auto& [name, flag, index] : realms.forces) forces.push_back({name, flag, index});
    // The colours are worked out for all forces together, before any place looks up its king's. A
    // place whose king is not among them stays clear.
    const auto colors = RealmColors::OfLands(std::move(forces));
    std::vector<SmallMap::Place> places;
    for (const auto& [name, king, rate, position, isHidden] : realms.places)
        places.push_back({name, position.XY(), rate > 1, colors.ValueOr(king, Palette::Clear), isHidden});
    return places;
}

void BeginNewGame() {
    ReplaceViewBehindCurtain<RecordPanel_New, SelectTimes_New>();
}

const char* StateIn(int month) {
    return month ? "WorldMapState" : "InternalAffairsState";
}

// When the record is refused, the player reads why and stays where he is.
void Resume(const RecordSlot& saved) {
    // The record is not loaded yet, so the month comes from its head; the change of state below
    // goes by the month of the loaded world.
    GameStatesManager::Instance().Prepare(StateIn(saved.head.HistoryTimeMonth));
    // Takes only the slot's number: saved refers to an entry of the panel's m_slots, and the panel
    // is destroyed in here.
    ChangeBehindCurtain([slot = saved.number] {
        const Outcome loaded = RecordController::Instance().LoadRecord(slot);
        if (!loaded) return MessageBox::Show(loaded.text);
        RecordPanel_New::DestroyView();
        GameStatesManager::Instance().ChangeState(StateIn(World::Current().CurrentMonth));
        // A load that succeeds can bring a text as well, shown once the new state is set.
        if (!loaded.text.empty()) MessageBox::Show(loaded.text);
    });
}

// Slots below AUTO_SAVE_INDEX get no mark, and that one is the automatic save. Those above it are
// told apart by the local day of writing, given only for a readable record; tm_mon counts from 0,
// so March comes as 2 and is shown as 3.
std::string MarkOf(const RecordSlot& slot) {
    if (slot.number < RecordController::AUTO_SAVE_INDEX) return "";
    if (slot.number == RecordController::AUTO_SAVE_INDEX) return "(自动)";
    if (slot.state != State::Saved) return "(旧局)";
    const auto written = std::chrono::file_clock::to_sys(slot.written);
    const std::tm day = fmt::localtime(std::chrono::system_clock::to_time_t(written));
    return fmt::format("(旧局 {}月{}日)", day.tm_mon + 1, day.tm_mday);
}

// None when all slots are empty.
const RecordSlot* FindNewest(const std::vector<RecordSlot>& slots) {
    // slots must hold at least one entry, as the result is read without a test for the end.
    const auto newest = std::ranges::max_element(slots, {}, &RecordSlot::written);
    return newest->state == State::Saved ? &*newest : nullptr;
}

} // namespace

void RecordItem::Show(const RecordSlot& slot, int emptyText) {
    const std::string mark = MarkOf(slot);
    // An empty slot has no date below its name, so the name moves to the origin; the other states
    // put it back where Created found it, as a row can be filled again with another state.
    m_textName->Owner().SetPosition(slot.state == State::Empty ? Vec3() : m_posBK);
    m_textName->Tint = slot.state == State::Saved ? Palette::Ink0 : Palette::Ink2;
    m_buttonDelete->SetActive(false);
    switch (slot.state) {
    case State::Empty: m_textName->SetText(Utility::GetLanguageText(emptyText)); return m_textTime->SetText("");
    case State::Saved:
        Utility::SetLanguageText(m_textName, Utility::GetGeneralNameFromShortName(slot.head.SelectKing));
        return m_textTime->SetText(DateOf(slot.head) + mark);
    case State::Damaged:
        m_textName->SetText(slot.isLocked ? "存档无法读取" : "存档已损坏");
        return m_textTime->SetText((slot.isLocked ? "请检查文件的权限" : "无法载入，可以删除") + mark);
    }
}

void RecordPanel_New::ShowToEdit(Callback onReturn) {
    Show(ShowType::Edit);
    // The panel exists only after Show, and may be missing if no view could be made.
    // OnButtonReturn calls this in Edit.
    if (const auto panel = Instance()) panel->m_onReturn = std::move(onReturn);
}

void RecordPanel_New::Init(ShowType showType) {
    // Slots are there once the panel is set up, so showing it again changes neither its type nor
    // its buttons.
    if (!m_slots.empty()) return;
    m_showType = showType;
    const bool saving = showType == ShowType::Save, editing = showType == ShowType::Edit;
    m_textTitle->SetText(editing ? "修改存档" : Utility::GetLanguageText(saving ? TitleSave : TitleLoad));
    m_textFight->SetText(editing ? "修改" : Utility::GetLanguageText(saving ? VerbSave : VerbStart));
    m_buttonNewGame->SetActive(showType == ShowType::GameStart);
    m_buttonEditor->SetActive(showType == ShowType::GameStart);

    if (m_textReigns) m_textReigns->SetText(Reigns::Last());

    BindClose(m_buttonReturn, &RecordPanel_New::OnButtonReturn);
    BindClick(m_buttonNewGame, BeginNewGame);
    BindClick(m_buttonFight, editing ? &RecordPanel_New::OnButtonEditor : &RecordPanel_New::OnButtonFight);
    BindClick(m_buttonEditor, &RecordPanel_New::OnButtonEditor);

    ListSlots();
    try {
        Files::RequireOwnWay(RecordController::PathOf(1));
    } catch (const std::exception& link) {
        MessageBox::Show(link.what()); // or his saves would seem to be lost
    }
}

void RecordPanel_New::ListSlots() {
    m_slots = RecordController::Instance().ListSlots(m_showType != ShowType::Save, {this, &RecordPanel_New::OnDamaged});
    if (m_showType == ShowType::GameStart) m_slots.push_back({}); // a way to a new game when all slots are taken
    m_list.OnSelected = {this, &RecordPanel_New::OnSelected};
    m_list.Show(m_root, m_itemExample, NameRow::Step, m_slots.size(),
                [this](RecordItem& item, int row) { FillRow(item, row); });
    const RecordSlot* newest = m_showType != ShowType::Save ? FindNewest(m_slots) : nullptr;
    // Turns a slot number into a row: with slots 1, 2, 3 and the newest in 3, row 2 is selected.
    // When saving, or with no newest record, it looks for slot 1. The handler and rows must be in
    // place by now, since selecting leads to OnSelected.
    m_list.Select(std::ranges::find(m_slots, newest ? newest->number : 1, &RecordSlot::number) - m_slots.begin());
}

void RecordPanel_New::FillRow(RecordItem& item, int row) {
    item.Show(m_slots.at(row), m_showType == ShowType::GameStart ? NewCampaign : EmptySlot);
    // Set after Show, which switches the button off: only the selected row offers to delete, and
    // only if there is something in it.
    item.m_buttonDelete->SetActive(m_list.Selected() == row && m_slots.at(row).state != State::Empty);
    BindClick(item.m_buttonDelete, [this, row] { AskToDelete(row); });
}

void RecordPanel_New::ShowSlot(int row, RecordSlot slot) {
    m_slots.at(row) = std::move(slot);
    m_list.Refresh();
    // Refresh brings just the rows up to date; the buttons and the realm follow from OnSelected.
    if (m_list.Selected() == row) OnSelected(row);
}

void RecordPanel_New::OnDamaged(const RecordSlot& slot) {
    ShowSlot(std::ranges::find(m_slots, slot.number, &RecordSlot::number) - m_slots.begin(), slot);
}

void RecordPanel_New::OnSelected(int selected) {
    const RecordSlot& slot = m_slots.at(selected);
    // An empty slot is of no use only for loading: saving can fill it, and the start menu begins a
    // new game from it.
    Utility::SetButtonEnable(m_buttonFight, m_showType != ShowType::Load || slot.state != State::Empty);
    if (m_wayToBegin) m_wayToBegin->SetActive(m_showType == ShowType::GameStart && slot.state == State::Empty);
    // With nothing to go on with, one of the ways to a new game is enough.
    const bool isFirstGame =
        std::ranges::all_of(m_slots, [](const RecordSlot& one) { return one.state == State::Empty; });
    for (const Ref<Object>& button : {m_buttonNewGame, m_buttonEditor})
        button->GetOrAdd<Box>().Alpha = isFirstGame ? 0.5f : 1;
    // Stopped before anything else is shown, or the map of the row selected before could arrive
    // late and cover this one.
    m_work.Stop();
    if (slot.state == State::Saved) {
        m_work = StartJob(this, ShowRealm(slot));
        return;
    }
    m_realm->m_mapRoot->SetPlaces({}, 0);
    m_realm->ShowNobody();
}

// With the whole map as it was then, which stands far into the file.
Job RecordPanel_New::ShowRealm(RecordSlot slot) {
    while (RecordController::Instance().SavesUnderWay()) co_await NextFrame();
    // slot is this job's own copy, so a change to m_slots during the waits does not touch it.
    const std::string path = RecordController::PathOf(slot.number);
    SavedRealms realms;
    // Reading and parsing a whole record is left to a worker; the view is touched only after it
    // has come back.
    co_await InWorker([&] { realms = RealmsIn(path); });
    m_realm->m_mapRoot->SetPlaces(PlacesOf(realms), realms.era);
    m_realm->Show(SummaryOf(slot.head), slot.head.listCity);
}

void RecordPanel_New::OnButtonReturn() {
    // Only Save and Load are opened over a campaign, so they alone fade away and let the map go
    // on; Edit leaves the way back to its opener.
    if (m_showType == ShowType::Edit) return void(m_onReturn());
    if (m_showType == ShowType::GameStart) return ReplaceViewBehindCurtain<RecordPanel_New, StartMenu_New>();
    FadeView();
    Doors::Instance().PauseMap(false);
}

void RecordPanel_New::OnButtonFight() {
    const int row = m_list.Selected().value();
    const bool isEmpty = m_slots.at(row).state == State::Empty;
    if (m_showType == ShowType::Load && !isEmpty &&
        !RecordController::Instance().IsPresentSaved(m_slots.at(row).number))
        return MessageBox::Warn("上次存档以后的进展将会丢失。\n仍要载入吗？",
                                {this, [this, row] { Resume(m_slots.at(row)); }}, {.ok = "载入", .cancel = "留下"});
    // Edit never gets here, as Init binds its button to OnButtonEditor. Loading gets here without
    // a question if the present game is already saved in that slot, or after OnSelected has left
    // the button on for a slot that is not empty.
    if (m_showType != ShowType::Save) return isEmpty ? BeginNewGame() : Resume(m_slots.at(row));
    auto& records = RecordController::Instance();
    // The row may be out of date, so an empty one is looked up again. If there is still no record,
    // it is saved without a question; otherwise the row is read anew and the player is asked as
    // for any taken slot.
    if (isEmpty && !records.HasRecord(m_slots.at(row).number)) return Save(row);
    if (isEmpty) ShowSlot(row, records.ReadSlot(m_slots.at(row).number)); // another window has taken it meanwhile
    MessageBox::Show(Utility::GetLanguageText(OverwriteQuestion), {this, [this, row] { Save(row); }}, {});
}

void RecordPanel_New::OnButtonEditor() {
    const RecordSlot& slot = m_slots.at(m_list.Selected().value());
    if (slot.state == State::Empty) return MessageBox::Show("不能选择空存档!");
    GameStatesManager::Instance().Prepare("CheatMakerState");
    ChangeBehindCurtain([number = slot.number] { Doors::Instance().OpenRecordEditor(number); });
}

void RecordPanel_New::AskToDelete(int row) {
    const auto remove = [this, row] {
        auto& records = RecordController::Instance();
        if (const Outcome deleted = records.DeleteRecord(m_slots.at(row).number); !deleted)
            MessageBox::Show(deleted.text);
        // Read again whether or not the deletion worked, so the row shows what the slot really
        // holds.
        ShowSlot(row, records.ReadSlot(m_slots.at(row).number));
    };
    MessageBox::Warn(Utility::GetLanguageText(DeleteQuestion), {this, remove});
}

// The row shows the new record at once, and the old one again should the writing fail.
void RecordPanel_New::Save(int row) {
    const int number = m_slots.at(row).number;
    const auto onWritten = [this, row, number](const Outcome& written) {
        if (!written) ShowSlot(row, RecordController::Instance().ReadSlot(number));
    };
    // The head comes back before the writing is done, and its outcome arrives later in onWritten;
    // without a head the row stays as it was. If the row is selected, ShowSlot also starts
    // ShowRealm, which waits until no save is under way before it reads the file.
    if (auto head = RecordController::Instance().SaveRecord(number, {this, onWritten}))
        ShowSlot(row, {number, State::Saved, *head});
}
