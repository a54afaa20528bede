/*
 * Runs the editor of one saved game: it slides between a main menu and the pages for kings,
 * cities, generals and new entries, and writes the changes back to the slot. ShowMainMenu begins a
 * session by noting the slot, a fingerprint of the data and the time of the file; IsSaved and Save
 * later compare with these. Page changes go through TurnTo, which sets the state that OnBack reads
 * to decide what to close. The general editor and the events hide this view, and their callbacks
 * bring it back.
 */
#include "editors/record/CheatMakerContorl.h"

#include "config/Language.h"
#include "editors/mod/ModPictures.h"
#include "editors/record/CheatMakerGeneralPage.h"
#include "editors/record/CheatMakerNewPage.h"
#include "editors/record/CheatMakerRealmPages.h"
#include "editors/record/CheatMakerState.h"
#include "editors/record/CheatMakerView.h"
#include "editors/record/FacePicker.h"
#include "editors/record/GeneralDataCheatMakerControl.h"
#include "editors/record/GeneralPanel_Cheatmaker_New.h"
#include "editors/record/ModelPicker.h"
#include "editors/record/rules/GeneralTemplates.h"
#include "engine/Tween.h"
#include "events/editor/HistoricalEventsUIControl.h"
#include "records/RecordController.h"
#include "records/RecordFile.h"
#include "ui/front/RecordPanel_New.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"

#include <fmt/format.h>

COMPONENT(CheatMakerContorl)

namespace {

constexpr float SlideUnits = 1350;

// From the left into the middle, or from there to the right. Meanwhile it takes no taps.
void Slide(Ref<Object> page, bool isComing, Callback then = {}) {
    const Ref<Box> box = page->GetOrAdd<Box>();
    box->Hears = Hearing::Deaf;
    page->SetActive(true);
    // As `share` goes from 0 to 1, a coming page moves from -1350 to 0 and fades in, while a
    // leaving one moves from 0 to 1350 and fades out.
    const auto apply = [=](float share) {
        page->MoveTo({SlideUnits * (isComing ? share - 1 : share), 0});
        box->Alpha = isComing ? share : 1 - share;
    };
    // A leaving page is hidden only here, or its slide wouldn't be seen. It hears again too, ready
    // for its next turn.
    const auto arrive = [=] {
        box->Hears = Hearing::Hears;
        page->SetActive(isComing);
        then();
    };
    StartTween(box, {.seconds = Utility::SlideSeconds, .ease = Ease::OutQuart, .apply = apply, .done = arrive});
}

std::string SlotName(int slot) {
    if (slot > RecordController::AUTO_SAVE_INDEX) return "旧局存档";
    return slot == RecordController::AUTO_SAVE_INDEX ? "自动存档" : fmt::format("存档 {}", slot);
}

// The least for an empty one.
std::filesystem::file_time_type WhenWritten(int slot) {
    // With an error code the call doesn't throw for a missing file but returns min(), which Save
    // tests for.
    std::error_code missing;
    return std::filesystem::last_write_time(RecordController::PathOf(slot), missing);
}

} // namespace

void CheatMakerContorl::Created() {
    QuitGuard::Instance().Watch(this, "存档的修改", [this] { return State != NoSlot && !IsSaved(); });
    BindClose(m_buttonBack, &CheatMakerContorl::OnBack);
    BindClick(m_buttonSave, [this] { Save([] { MessageBox::Show("保存成功!"); }); });
    BindClick(m_buttonEvents, &CheatMakerContorl::OnButtonEvents);
    HistoricalEventsUIControl::Prefetch();
    std::ignore = GeneralTemplates::Load(m_dicGeneralDataTemplate); // who needs them hears of a failure
    BindPage(m_buttonKing, KingView, m_kingViewRoot);
    BindPage(m_buttonCity, CityView, m_cityViewRoot);
    BindPage(m_buttonGeneral, GeneralView, m_generalViewRoot);
    BindPage(m_buttonNewInfluence, NewView, m_newShiliRoot, CheatMakerNewPage::Mode::Force);
    BindPage(m_buttonNewGeneral, NewView, m_newShiliRoot, CheatMakerNewPage::Mode::General);
}

// The page is opened with its arguments before it slides in. Both buttons for new entries share
// one page and one state, and differ only in the mode passed here.
template<class P, class... A>
void CheatMakerContorl::BindPage(Ref<Object> button, Page state, Ref<P> page, A... arguments) {
    BindClick(button, [=, this] {
        page->Open(arguments...);
        TurnTo(state, page->Owner());
    });
}

void CheatMakerContorl::UnInitialize() {
    for (const char* path : {FacePicker::PrefabPath, ModelPicker::PrefabPath, CheatMakerView::PrefabPath,
                             GeneralDataCheatMakerControl::PrefabPath, GeneralPanel_Cheatmaker_New::PrefabPath,
                             RecordPanel_New::PrefabPath, PrefabPath})
        UIManager::Instance().DestroyView(path);
}

// Must run before anything is edited: the fingerprint taken here is what later counts as
// unchanged.
void CheatMakerContorl::ShowMainMenu(int selectIndex) {
    RecordPanel_New::DestroyView();
    m_recordIndex = selectIndex;
    m_savedFingerprint = RecordFile::Fingerprint();
    m_written = WhenWritten(selectIndex);
    const World& world = World::Current();
    m_textRecord->SetText(SlotName(selectIndex) + " · " + Utility::YearText(world.CurrentYear));
    m_frameRoot->SetActive(true);
    BackMainState();
}

void CheatMakerContorl::BackMainState() {
    TurnTo(MainMenu, m_mainMenu);
}

// The state is set even if the page is already shown, and then nothing moves. Otherwise both pages
// slide at once, and only the arrival of the new one clears IsMenuMoving. At the first call there
// is no old page to send off.
void CheatMakerContorl::TurnTo(Page state, Ref<Object> page) {
    State = state;
    if (m_shown == page) return;
    if (m_shown) Slide(m_shown, false);
    m_shown = page;
    IsMenuMoving = true;
    Slide(page, true, {this, [this] { IsMenuMoving = false; }});
}

// Closes one layer per call, from the innermost outwards: the submenu, the model picker, the page,
// and at last the editor itself. During a slide or while a general is being edited it does
// nothing. Before a slot is chosen it leaves without a question.
void CheatMakerContorl::OnBack() {
    if (IsMenuMoving) return;
    if (IsSubMenuShowing) return CheatMakerView::HideScrollView();
    if (m_isGeneralDataShow) return;
    if (ModelPicker::Instance()) return ModelPicker::DestroyView();
    if (State == NoSlot) return CheatMakerState::Leave();
    if (State != MainMenu) return BackMainState();
    const std::string question = "退出前请确认保存, 是否返回主菜单？";
    const Callback leave{this, &CheatMakerState::Leave};
    if (IsSaved()) return MessageBox::Show(question + "\n现在都已保存。", leave, {});
    MessageBox::Warn(question + "\n<color=#AD3628>现有修改尚未保存，退出将会丢失。</color>", leave,
                     {"放弃修改", "继续编辑"});
}

// If no panel came up, this view stays visible and its state untouched; otherwise it would be
// hidden with nothing in front of it.
void CheatMakerContorl::EditGeneral(const std::string& name) {
    GeneralPanel_Cheatmaker_New::Show(name);
    if (!GeneralPanel_Cheatmaker_New::Instance()) return;
    m_currentGeneral = name;
    m_isGeneralDataShow = true;
    HideView();
}

// Undoes what EditGeneral set, then goes by the page underneath: the list of generals is
// refreshed, while the page for new entries goes on and asks whether to create another. Declining
// leads to the main menu.
void CheatMakerContorl::OnGeneralViewGeneralViewBack() {
    m_currentGeneral.clear();
    m_isGeneralDataShow = false;
    Owner().SetActive(true);
    if (State == GeneralView) m_generalViewRoot->Refresh();
    if (State != NewView) return;
    m_newShiliRoot->GoOn();
    MessageBox::Show("是否继续创建武将", {}, {this, &CheatMakerContorl::BackMainState});
}

void CheatMakerContorl::OnGeneralViewSearch() {
    m_generalViewRoot->OnSearch();
}

// Skips a row that was last filled with this same name. The comparison is with the name passed in
// then, not with what `names` holds now.
void CheatMakerContorl::NameRow(RowNames& names, Object& row, const std::string& name) {
    if (names.Contains(row) && m_namesAsFilled.ValueOr(row) == name) return;
    m_namesAsFilled.Set(row, name);
    names.Set(row, name);
}

// The events get Save itself, so saving from there passes the same check for a file written
// elsewhere.
void CheatMakerContorl::OnButtonEvents() {
    HideView();
    HistoricalEventsUIControl::Show({.save = {this, &CheatMakerContorl::Save},
                                     .onClose = {this, [] { Show(); }},
                                     .choosePicture = ModEditorHelper::ChooseEventPicture});
}

void CheatMakerContorl::Save(Callback onSaved) {
    // Scripts can set the slot.
    if (!RecordController::IsSlot(m_recordIndex)) return MessageBox::Show("不能选择空存档!");
    // A slot noted at 10:00 whose file now says 10:05 was written by someone else, so the player
    // is asked. If the time is unchanged, or the file is gone and there is nothing to overwrite,
    // it is written at once.
    const auto written = WhenWritten(m_recordIndex);
    if (written == m_written || written == decltype(written)::min()) return Write(std::move(onSaved));
    MessageBox::Warn("打开以后，这个存档又在别处保存过，例如另一个窗口。\n覆盖它，那里的进展将会丢失。",
                     {this, [this, onSaved] { Write(onSaved); }}, {"覆盖", ""});
}

// A failure is told by the saving itself.
void CheatMakerContorl::Write(Callback onSaved) {
    Utility::SetButtonEnable(m_buttonSave, false);
    // The fingerprint is taken before the saving starts, so a change made meanwhile still counts
    // as unsaved. After a success the file's time is read again, or the next Save would take this
    // one for a foreign write. After a failure both old values stay, `onSaved` isn't called, and
    // the button works again.
    const auto onWritten = [this, onSaved, fingerprint = RecordFile::Fingerprint()](const Outcome& written) {
        if (written) m_savedFingerprint = fingerprint;
        if (written) m_written = WhenWritten(m_recordIndex);
        Utility::SetButtonEnable(m_buttonSave, true);
        if (written) onSaved();
    };
    RecordController::Instance().SaveRecord(m_recordIndex, {this, onWritten});
}

// Compared afresh at each question, so no page has to report its changes.
bool CheatMakerContorl::IsSaved() const {
    return RecordFile::Fingerprint() == m_savedFingerprint;
}
