/*
 * Tells the waiting events one after another, each as a page with story and picture, then its
 * dialogue lines, then a question if it has one. ShowOneEvent opens the page, OnBack leaves it for
 * ShowDialogue, and that calls itself until the lines are used up. Then Ask waits for OnAnswer, or
 * the next event follows at once. When the line is empty, UnInitialize starts a duel, shows
 * following events or lets the map run again. `m_event` is the event being told, and it links
 * these steps.
 */
#include "events/HistoricalEventsHappenControl.h"

#include "battle/WarControl.h"
#include "config/Labels.h"
#include "core/MyTween.h"
#include "core/TimerManager.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "engine/draw/PictureSheets.h"
#include "engine/view/Box.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "events/rules/EventChanges.h"
#include "records/RecordController.h"
#include "ui/Doors.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "world/Options.h"
#include "world/World.h"
#include "world/chronicle/Tidings.h"
#include "world/events/HistoricalEventsManager.h"

COMPONENT(HistoricalEventsHappenControl)

using namespace HistoricalEventsDefine;

namespace {

constexpr Vec3 StoryRest{0, -158}, QuestionRest{0, -132}, StoryAway{0, -500}, PictureRest{0, 40}, PictureAway{-500, 0};
constexpr float PictureHeight = 256, StoryHeight = 104; // a longer story scrolls

HistoricalEventsManager& Events() {
    return HistoricalEventsManager::Instance();
}

// A wide picture does not slide out of a wide window.
void Fade(Ref<Object> part, bool isIn) {
    const Ref<Box> box = part->Get<Box>();
    // Fading out turns the share round: at 0.25 the alpha is 0.75.
    const auto apply = [box, isIn](float share) { box->Alpha = isIn ? share : 1 - share; };
    StartTween(box, {.seconds = Closing::SlideOutSeconds, .apply = apply});
}

// The duel itself can't be saved. The player may have lost his realm in the event.
void KeepYear() {
    if (Options::Current().IsAutoSave && DataManager::Instance().Kings.Contains(World::Current().CurrentKing))
        RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX);
}

bool StartDuel() {
    // The flag is cleared before the duel begins, so one request is tried only once. A false
    // result lets UnInitialize carry on without a duel.
    if (!std::exchange(Events().IsSoloMode, false)) return false;
    const SoloData& duel = Events().m_soloData;
    return Guarded("an event's duel",
                   [&] { WarControl::Instance().BeginDuel(Interlude::EventDuel, duel.Name1.Value, duel.Name2.Value); });
}

// With what the player would else learn too late.
std::string QuestionOf(const ChoiceData& choice) {
    std::string question = choice.Message.Value;
    // Checks both answers, so the question gains up to two lines. An answer whose sequel isn't
    // found, or deserts no place, adds none.
    for (const auto& [answer, sequel] : {std::pair(choice.Yes, choice.YesEvent), {choice.No, choice.NoEvent}}) {
        const EventPtr event = sequel.Particular().empty() ? nullptr : Events().FindEvent(sequel.Value);
        const std::string warning = event ? WordOnDeserted(*event) : "";
        if (!warning.empty()) question += "\n<color=#7E241B>「" + answer.Value + "」则" + warning + "。</color>";
    }
    return question;
}

} // namespace

void HistoricalEventsHappenControl::Show() {
    // While a view is open nothing needs doing: ShowOneEvent reads the same list and gets to
    // events added meanwhile.
    if (Events().m_listHappenEvent.empty() || Instance()) return;
    // UnInitialize undoes this unless a duel takes over, so each way out of here must lead there.
    Doors::Instance().PauseMap(true);
    FloatTipsControl::DestroyView(); // it would lie over the title
    if (const auto view = View::Show()) return view->ShowOneEvent();
    // Must come before UnInitialize, which may call Show again and would otherwise meet the same
    // events.
    Events().m_listHappenEvent.clear(); // the game goes on without the words
    UnInitialize();
}

void HistoricalEventsHappenControl::Created() {
    BindClose(m_buttonBack, &HistoricalEventsHappenControl::OnBack);
    // Without `m_answers`, Ask puts its question in a message box instead.
    if (!m_answers) return; // an older MOD's own view
    BindClick(m_buttonYes, [this] { OnAnswer(true); });
    BindClick(m_buttonNo, [this] { OnAnswer(false); });
}

// An event stays in line until it has been told, so that none is lost with the view.
void HistoricalEventsHappenControl::ShowOneEvent() {
    std::vector<EventPtr>& waiting = Events().m_listHappenEvent;
    // `m_event` is still the one told last, and only now leaves the line. After an answered
    // question it is null and nothing is removed here.
    if (!waiting.empty() && waiting.front() == m_event) {
        if (waiting.size() == 1 && Events().IsSoloMode) KeepYear(); // in which the event is told once more
        waiting.erase(waiting.begin());
    }
    if (waiting.empty()) return UnInitialize();

    m_event = waiting.front();
    m_listDialogue.clear();
    // Only the dialogue entries are taken, in their order; other kinds in the list are passed
    // over.
    for (const ConditionData& entry : m_event->ListCondition)
        if (const auto* line = entry.Get<DialogueData>()) m_listDialogue.push_back(*line);
    const std::string changes = ChangesForPlayer(*m_event);
    Enter(m_event->Descript, changes);
    // Avoids saying the name twice: "Flood" with the text "Flood in the north" gets no title in
    // front.
    const std::string title = m_event->Descript.starts_with(m_event->Name) ? "" : m_event->Name + "：";
    Tidings::Instance().Note(title + m_event->Descript + (changes.empty() ? "" : changes + "。"));
    Utility::DoTweenMove(m_bottom, StoryAway, StoryRest);
    // Allows one OnBack for this page.
    m_isWaiting = true;
}

// Serves both the story and the question. It starts with the answers hidden and the onward sign
// shown; Ask reverses that afterwards.
void HistoricalEventsHappenControl::Enter(const std::string& words, const std::string& changes) {
    m_openingTap.NoteFirst();
    // ShowDialogue may have hidden the view for the spoken lines.
    Owner().SetActive(true);
    Utility::SetText(m_title, m_event->Name);
    m_text->SetText(words);
    if (m_gains) {
        m_gains->SetText(changes);
        m_gains->Owner().SetActive(!changes.empty());
    }
    if (m_answers) m_answers->SetActive(false);
    if (m_onward) m_onward->SetActive(true);
    // A text 80 high still gets 104, while one 150 high gets 150 and scrolls.
    Ref(m_content->Get<Box>())->SetHeight(std::max(m_text->PreferredHeight(), StoryHeight));
    Utility::ScrollToTop(m_content);
    Fade(m_title, true);
    // A job left from the page before must not bring its picture into this one.
    m_pictureComing.Stop();
    m_pictureComing = StartJob(this, BringInPicture());
}

// Decoding it would hold up a frame.
Job HistoricalEventsHappenControl::BringInPicture() {
    Utility::SetImage(m_image, m_event->Picture);
    // Hidden until it is decoded and sized; without a picture it stays so.
    m_image->SetActive(false);
    const PicturePtr picture = Ref(m_image->Get<Image>())->GetPicture();
    if (!picture) {
        if (!m_event->Picture.empty())
            Log::Error("event \"" + m_event->Name + "\": there is no picture \"" + m_event->Picture + "\"");
        co_return;
    }
    // A ruler is painted only over the picture it was made for; the others are given an empty
    // text.
    for (const Ref<PaintedRuler>& ruler : m_rulers)
        ruler->Show(SameIgnoringCase(picture->Name(), ruler->m_scene) ? RulerIn(*m_event) : "");
    co_await InWorker([&picture] { picture->Sheets().Original(0); });
    // Scales to a height of 256 and keeps the proportions: 800 by 400 becomes 512 by 256.
    Ref(m_image->Get<Box>())->SetSize(picture->Size() * (PictureHeight / picture->Size().y));
    m_image->SetActive(true);
    Utility::DoTweenMove(m_image, PictureAway, PictureRest);
    Fade(m_image, true);
}

void HistoricalEventsHappenControl::OnBack() {
    // Taking the flag makes further taps during the slide do nothing. It is also off while a
    // question is open, so a tap beside the buttons can't skip it. A tap refused by IsSecond
    // leaves the flag on.
    if (m_openingTap.IsSecond() || !std::exchange(m_isWaiting, false)) return;
    Leave({this, &HistoricalEventsHappenControl::ShowDialogue});
}

void HistoricalEventsHappenControl::Leave(Callback next) {
    // Otherwise a picture that finishes decoding late would slide in while the page slides out.
    m_pictureComing.Stop();
    Utility::DoTweenMove(m_bottom, m_bottom->Position(), StoryAway);
    Utility::DoTweenMove(m_image, m_image->Position(), PictureAway);
    for (const Ref<Object> part : {m_image, m_title}) Fade(part, false);
    // `next` waits until the slide is over, since it may hide or refill the same parts.
    TimerManager::Instance().WaitForSeconds(Closing::SlideOutSeconds, std::move(next));
}

void HistoricalEventsHappenControl::ShowDialogue() {
    if (m_listDialogue.empty()) {
        const ChoiceData* choice = m_event->Find<ChoiceData>();
        return choice ? Ask(*choice) : ShowOneEvent();
    }
    // Copied, because pop_front destroys the entry. It is removed before Say, so the callback
    // finds the next line.
    const DialogueData line = m_listDialogue.front();
    m_listDialogue.pop_front();
    HideView();
    Say(line.GeneralName.Value, line.Message.Value, {this, &HistoricalEventsHappenControl::ShowDialogue});
}

// The picture comes back with the question. Only a button answers it.
void HistoricalEventsHappenControl::Ask(const ChoiceData& choice) {
    // Set for both kinds of question, as OnAnswer refuses any answer without it.
    m_isAsking = true;
    const std::string question = QuestionOf(choice);
    if (!m_answers)
        return void(MessageBox::Offer(question, {this, [this] { OnAnswer(true); }}, {this, [this] { OnAnswer(false); }},
                                      {choice.Yes.Value, choice.No.Value}));
    // For half a second new presses reach nothing, so a hurried tap doesn't choose an answer.
    Views::Rest(Views::SurpriseSeconds);
    FocusRing::Instance().LetRead(); // the last press was for the page before
    Enter(question, "");
    Utility::SetText(m_buttonYes, choice.Yes.Value);
    Utility::SetText(m_buttonNo, choice.No.Value);
    m_answers->SetActive(true);
    if (m_onward) m_onward->SetActive(false);
    Utility::DoTweenMove(m_bottom, StoryAway, QuestionRest);
}

void HistoricalEventsHappenControl::OnAnswer(bool isYes) {
    if (m_openingTap.IsSecond() || !std::exchange(m_isAsking, false)) return;
    // Cleared so that ShowOneEvent doesn't take a sequel that is the same event for one already
    // told.
    const EventPtr asked = std::exchange(m_event, nullptr);    // which may be its own sequel
    // Must come before FollowAnswer, or it would also remove the same event put in line again as a
    // sequel.
    std::erase(Events().m_listHappenEvent, asked);             // a game that is saved from now on doesn't ask again
    if (asked->IsHappen) Events().FollowAnswer(*asked, isYes); // scripts may only have it told
    Leave({this, &HistoricalEventsHappenControl::ShowOneEvent});
}

void HistoricalEventsHappenControl::UnInitialize() {
    // Comes first, because Show does nothing while a view exists.
    DestroyView();
    // The map is not released here when a duel begins.
    if (StartDuel()) return;
    if (Events().CheckFollowingEvents()) return Show();
    Doors::Instance().PauseMap(false);
}
