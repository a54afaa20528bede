/*
 * Runs the event editor's window, which shows one of its three pages at a time. The OnChangeTo
 * methods name the wanted page; the shown one slides out first, and a timer then lets SwapPages
 * hide it and bring the wanted one in. m_page gets the back key and the draft check at once, while
 * m_shownPage follows after the slide.
 */
#include "events/editor/HistoricalEventsUIControl.h"

#include "config/Labels.h"
#include "config/Pictures.h"
#include "engine/Untrusted.h"
#include "events/editor/HistoricalEventsConditionsUIControl.h"
#include "events/editor/HistoricalEventsEditorUIControl.h"
#include "events/editor/HistoricalEventsListUIControl.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"

COMPONENT(HistoricalEventsUIControl)

namespace {

constexpr char Backdrop[] = "MENU/TITLEBG2";

} // namespace

void HistoricalEventsUIControl::Prefetch() {
    View::Prefetch();
    if (const PicturePtr backdrop = Utility::GetSprite(Backdrop)) backdrop->Prefetch();
}

void HistoricalEventsUIControl::Show(Host host) {
    DestroyView();
    const Ref<HistoricalEventsUIControl> window = View::Show();
    if (!window) return;
    // The host goes in before the list enters, so that the page can already ask for it while it
    // fills.
    window->m_host = std::move(host);
    window->m_uiList->OnMoveEnter();
}

// The back key has this one way in, so a page always hears of it before anything of its own closes.
void HistoricalEventsUIControl::Created() {
    Untrusted::KeepOut(Owner());
    QuitGuard::Instance().Watch(this, "事件的修改", [this] { return m_uiList->HasUnsaved() || m_page->HoldsDraft(); });
    Utility::SetImage(m_BG, Backdrop);
    m_page = m_shownPage = m_uiList;
    BindClose(m_buttonClose, [this] { m_page->OnBack(); });
}

void HistoricalEventsUIControl::OnChangeToList() {
    ChangeTo(m_uiList);
}

void HistoricalEventsUIControl::OnChangeToEditor() {
    ChangeTo(m_uiEditor);
}

void HistoricalEventsUIControl::OnChangeToCondition() {
    ChangeTo(m_uiCondition);
}

void HistoricalEventsUIControl::ChangeTo(Ref<HistoricalEventsPage> page) {
    m_page = page;
    // During a slide a further call only changes m_page: editor, then condition, ends at the
    // condition page with one swap.
    if (m_swap) return;
    m_shownPage->OnMoveExit();
    m_swap = TimerManager::Instance().WaitForSeconds(Closing::SlideOutSeconds,
                                                     {this, &HistoricalEventsUIControl::SwapPages});
}

void HistoricalEventsUIControl::SwapPages() {
    m_swap = nullptr;
    if (Closing::Covers(Owner())) return;
    m_shownPage->Owner().SetActive(false);
    m_shownPage = m_page;
    m_page->OnMoveEnter();
}

void HistoricalEventsUIControl::UnInitialize() {
    // In the middle of a swap this is the page still on the screen, which m_page is not.
    m_shownPage->OnMoveExit();
    CloseAfter(Closing::SlideOutSeconds, m_host.onClose);
}
