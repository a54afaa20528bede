#include "events/HistoricalEventsHappenControl.h"

#include "battle/WarControl.h"
#include "config/Labels.h"
#include "core/GameStatesManager.h"
#include "core/MyTween.h"
#include "core/TimerManager.h"
#include "engine/Tween.h"
#include "engine/view/Box.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/Doors.h"
#include "ui/toolkit/DialoguePanel.h"
#include "world/events/HistoricalEventsManager.h"

COMPONENT(HistoricalEventsHappenControl)

using namespace HistoricalEventsDefine;

namespace {

constexpr Vec3 StoryRest{0, -158}, StoryAway{0, -500}, PictureRest{0, 40}, PictureAway{-500, 0};
constexpr float PictureHeight = 256;

HistoricalEventsManager& Events() {
    return HistoricalEventsManager::Instance();
}

bool StartDuel() {
    HistoricalEventsManager& events = Events();
    if (!events.IsSoloMode) return false;
    events.m_lastState = GameStatesManager::Instance().CurrentName();
    events.IsSoloMode = Guarded("an event's duel", [&] {
        WarControl::Instance().SetEventSolo(events.m_soloData.Name1.Value, events.m_soloData.Name2.Value);
    });
    return events.IsSoloMode;
}

} // namespace

void HistoricalEventsHappenControl::Show() {
    if (Events().m_listHappenEvent.empty() || Instance()) return;
    Doors::Instance().PauseMap(true);
    if (const auto view = View::Show()) return view->ShowOneEvent();
    Events().m_listHappenEvent.clear(); // the game goes on without the words
    UnInitialize();
}

void HistoricalEventsHappenControl::Created() {
    BindClose(m_buttonBack, &HistoricalEventsHappenControl::OnBack);
}

// An event stays in line until it has been told, so that none is lost with the view.
void HistoricalEventsHappenControl::ShowOneEvent() {
    std::vector<EventPtr>& waiting = Events().m_listHappenEvent;
    if (!waiting.empty() && waiting.front() == m_event) waiting.erase(waiting.begin());
    if (waiting.empty()) return UnInitialize();

    m_event = waiting.front();
    m_listDialogue.clear();
    for (const ConditionData& entry : m_event->ListCondition)
        if (const auto* line = entry.Get<DialogueData>()) m_listDialogue.push_back(*line);
    Owner().SetActive(true);
    Utility::SetText(m_title, m_event->Name);
    m_text->SetText(m_event->Descript);
    ShowPicture();
    Slide(true);
    m_isWaiting = true;
}

void HistoricalEventsHappenControl::ShowPicture() {
    Utility::SetImage(m_image, m_event->Picture);
    const PicturePtr picture = Ref(m_image->Get<Image>())->GetPicture();
    m_image->SetActive(bool(picture));
    if (picture)
        Ref(m_image->Get<Box>())->SetSize(picture->Size() * (PictureHeight / picture->Size().y));
    else if (!m_event->Picture.empty())
        Log::Error("event \"" + m_event->Name + "\": there is no picture \"" + m_event->Picture + "\"");
}

// The picture also fades: a wide one does not get out of a wide window.
void HistoricalEventsHappenControl::Slide(bool isIn) {
    Utility::DoTweenMove(m_bottom, isIn ? StoryAway : m_bottom->Position(), isIn ? StoryRest : StoryAway);
    Utility::DoTweenMove(m_image, isIn ? PictureAway : m_image->Position(), isIn ? PictureRest : PictureAway);
    for (const Ref<Box> box : {Ref(m_image->Get<Box>()), Ref(m_title->Get<Box>())}) {
        const auto fade = [box, isIn](float share) { box->Alpha = isIn ? share : 1 - share; };
        StartTween(box, {.seconds = Closing::SlideOutSeconds, .apply = fade});
    }
}

void HistoricalEventsHappenControl::OnBack() {
    if (!std::exchange(m_isWaiting, false)) return;
    Slide(false);
    TimerManager::Instance().WaitForSeconds(Closing::SlideOutSeconds,
                                            {this, &HistoricalEventsHappenControl::ShowDialogue});
}

void HistoricalEventsHappenControl::ShowDialogue() {
    if (m_listDialogue.empty()) return ShowOneEvent();
    const DialogueData line = m_listDialogue.front();
    m_listDialogue.pop_front();
    HideView();
    Say(line.GeneralName.Value, line.Message.Value, {this, &HistoricalEventsHappenControl::ShowDialogue});
}

void HistoricalEventsHappenControl::UnInitialize() {
    DestroyView();
    if (StartDuel()) return;
    if (Events().CheckFollowingEvents()) return Show();
    Doors::Instance().PauseMap(false);
}
