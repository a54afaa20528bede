/*
 * Slides a page's parts in from their away offsets as it opens, and back out as it leaves, already
 * deaf but still active until its window hides it.
 */
#include "events/editor/HistoricalEventsPage.h"

#include "core/MyTween.h"
#include "engine/view/Box.h"

void HistoricalEventsPage::OnMoveEnter() {
    Owner().SetActive(true);
    Owner().Get<Box>()->Hears = Hearing::Hears;
    ShowView();
    for (const Part& part : m_parts) Utility::DoTweenMove(part.object, part.away, {});
}

void HistoricalEventsPage::OnMoveExit() {
    Owner().Get<Box>()->Hears = Hearing::Deaf;
    for (const Part& part : m_parts) Utility::DoTweenMove(part.object, part.object->Position(), part.away);
}
