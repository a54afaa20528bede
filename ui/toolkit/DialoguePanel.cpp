/*
 * Shows one spoken line at a time, types it out and runs its call when it is closed. Enqueue opens
 * a line at once or leaves it in the Queue; Open fills the box, and TakePlate shows a short line
 * on a small plate instead. Step types and closes by the clock, while OnButtonMask answers taps.
 * Both end in Finish, which removes the box, runs the call and only then opens the next waiting
 * line.
 */
#include "ui/toolkit/DialoguePanel.h"

#include "config/Labels.h"
#include "config/Spoken.h"
#include "engine/Clock.h"
#include "engine/input/Input.h"
#include "engine/view/Button.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "ui/Doors.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/DataManager.h"
#include "world/World.h"

#include <algorithm>
#include <deque>
#include <utility>

COMPONENT(DialoguePanel)
COMPONENT(SpeechPlate)

namespace {

constexpr float SecondsPerCharacter = 0.05f;
constexpr float AutoHideSeconds = 2;

// Empty for the player's own men, and for who serves nobody of rank.
std::string StrangersKing(const std::string& general) {
    const GeneralPtr speaker = DataManager::Instance().Generals.ValueOr(general);
    if (speaker && !speaker->Prisoner().empty() && speaker->King() == KingInfo::Bandits())
        return ""; // his realm is gone
    // An unknown name finds no speaker and ends in the empty answer.
    const bool isStranger = speaker && speaker->King() != World::Current().CurrentKing;
    return isStranger && !RealmColors::Of(speaker->King()).word.empty() ? speaker->King() : "";
}

// parts/Room lies behind what is open.
bool IsInARoom() {
    return std::ranges::any_of(UIManager::Instance().UIRoot()->Children(),
                               [](const auto& view) { return view->Active() && view->Child("Room"); });
}

} // namespace

bool SpeechPlate::ShowNotice(const std::string& notice) {
    constexpr float Margins = 36, LeastHeight = 84, MostHeight = 640;
    if (m_tally) m_tally->Owner().SetActive(!notice.empty());
    if (notice.empty()) return true;
    if (!m_tally || !m_notice) return false;
    m_notice->SetText(notice);
    // A notice 30 high gives 66 and gets the least height of 84. One above 604 is refused, and
    // TakePlate then keeps the large box.
    const float height = m_notice->PreferredHeight() + Margins;
    m_tally->SetHeight(std::max(height, LeastHeight));
    return height <= MostHeight;
}

// The lines that wait. It lives on the UI root, which outlasts every box.
class DialoguePanel::Queue : public Component {
public:
    static Queue& Get() { return UIManager::Instance().UIRoot()->GetOrAdd<Queue>(); }

    std::deque<Line> Lines;

    void OpenNext() {
        if (Lines.empty() || Instance()) return;
        // Taken out of the queue before Open, which runs the line's call at once when there is no
        // box; that call may queue lines itself.
        Line line = std::move(Lines.front());
        Lines.pop_front();
        Open(std::move(line));
    }

private:
    // Needed for a line that Destroyed has put back, since no Finish follows it.
    void Step() override { OpenNext(); }
};

void DialoguePanel::Show(std::string general, std::string message, Callback onFinish, bool isAutoHide) {
    Enqueue({std::move(general), std::move(message), std::move(onFinish), isAutoHide});
}

void DialoguePanel::ShowFor(float seconds, std::string general, std::string message, Callback onFinish) {
    // Whichever comes first closes it: the given seconds, or two seconds after the typing. Twenty
    // characters are typed in about one second, so such a line stands for about three at most.
    Enqueue({std::move(general), std::move(message), std::move(onFinish), true, seconds});
}

void DialoguePanel::ShowWhole(std::string general, std::string message, Callback onFinish) {
    Enqueue({.general = std::move(general),
             .message = std::move(message),
             .onFinish = std::move(onFinish),
             .isTyped = false});
}

void DialoguePanel::ShowNotice(std::string notice, std::string general, std::string message, Callback onFinish) {
    if (message.empty()) return Show("", std::move(notice), std::move(onFinish));
    Enqueue({.general = std::move(general),
             .message = std::move(message),
             .onFinish = std::move(onFinish),
             .notice = std::move(notice)});
}

void DialoguePanel::ShowAside(std::string general, std::string message, Callback onFinish, float mostSeconds) {
    Enqueue({.general = std::move(general),
             .message = std::move(message),
             .onFinish = std::move(onFinish),
             .mostSeconds = mostSeconds,
             .isTyped = false,
             .isAside = true});
}

void DialoguePanel::Enqueue(Line line) {
    auto& waiting = Queue::Get().Lines;
    // A line waits only while a box is open. When Finish runs a call the box is already gone, so
    // what that call shows opens at once, ahead of the waiting lines.
    if (const Ref<DialoguePanel> box = Instance(); box && (box->m_line.onFinish || !waiting.empty()))
        waiting.push_back(std::move(line));
    else
        Open(std::move(line));
}

void DialoguePanel::CloseLine() {
    if (const Ref<DialoguePanel> box = Instance()) box->Finish();
}

void DialoguePanel::DestroyView() {
    View::DestroyView();
    // Cleared last, because destroying the box can put its line back into the queue.
    Queue::Get().Lines.clear();
}

void DialoguePanel::Open(Line line) {
    const Ref<DialoguePanel> box = View::Show();
    if (!box) {
        line.onFinish(); // the game goes on without the words
        return;
    }
    box->m_line = std::move(line);
    const std::string& notice = box->m_line.notice;
    // The notice is set alone first, only to count its characters; then the whole text is set and
    // counted.
    box->m_text->SetText(notice);
    box->m_noticeLength = box->m_text->CharacterCount();
    box->m_text->SetText(notice + (notice.empty() ? "" : "\n") + box->m_line.message);
    box->m_length = box->m_text->CharacterCount();
    box->m_sinceTime = box->m_openedTime = Time::Now(Clock::Real);
    Utility::SetGeneralFace(box->m_face, box->m_line.general);
    Utility::SetLanguageText(box->m_textName, box->m_line.general);
    box->FitText();
    // Must come before Type, which also shows the characters on the plate in use.
    box->TakePlate();
    // The notice stands there from the start: with 10 characters of notice, typing begins at 11,
    // and without a notice at 1.
    box->Type(box->m_line.isTyped ? box->m_noticeLength + 1 : box->m_length);
}

void DialoguePanel::FitText() {
    constexpr float LeastHeight = 55, MostHeight = 220, Around = 45; // of the text, and what the box has beside it
    const float height = std::clamp(m_text->PreferredHeight(), LeastHeight, MostHeight);
    Ref(m_root->Get<Box>())->SetHeight(height + Around);
}

// The box keeps its text, and only can't be seen.
void DialoguePanel::TakePlate() {
    // The box may be reused for a new line, so the previous line's plate is put away first.
    if (m_plate) m_plate->Owner().SetActive(false);
    m_plate = nullptr;
    m_root->GetOrAdd<Box>().Alpha = 1;
    SpeechPlace place = SpeechPlace::Middle;
    // The room counts only if this call leaves the place in the middle, and an empty name
    // overrides both. Each return below leaves the large box in use.
    Doors::Instance().PlaceSpeech(m_line.general, place);
    if (place == SpeechPlace::Middle && IsInARoom()) place = SpeechPlace::InARoom;
    if (m_line.general.empty()) place = SpeechPlace::Narration;
    const bool isOutsideBattle = place == SpeechPlace::Middle || place == SpeechPlace::InARoom;
    const std::string strangersKing = isOutsideBattle ? StrangersKing(m_line.general) : "";
    if (m_flag) m_flag->Show(strangersKing);
    if (size_t(place) >= m_plates.size()) return;
    const Ref<SpeechPlate> plate = m_plates[size_t(place)];
    plate->m_text->SetText(m_line.message);
    if (plate->m_text->PreferredHeight() > plate->m_text->Area().Height()) return;
    if (!plate->ShowNotice(m_line.notice)) return;
    m_plate = plate;
    m_root->GetOrAdd<Box>().Alpha = 0;
    plate->Owner().SetActive(true);
    if (plate->m_face) Utility::SetGeneralFace(plate->m_face, m_line.general);
    if (plate->m_textName) Utility::SetLanguageText(plate->m_textName, m_line.general);
    if (plate->m_flag) plate->m_flag->Show(strangersKing);
}

void DialoguePanel::Created() {
    // Held so that Destroyed can tell whether the queue still exists, without asking for the UI
    // root.
    m_queue = Queue::Get();
    BindClose(m_buttonMask, &DialoguePanel::OnButtonMask);
}

void DialoguePanel::Step() {
    const double now = Time::Now(Clock::Real);
    const float passed = now - m_sinceTime;
    // Checked first, so the limit also cuts off typing. m_sinceTime, by contrast, starts anew when
    // typing ends, so AutoHideSeconds counts from the full text.
    if (m_line.mostSeconds > 0 && now - m_openedTime >= m_line.mostSeconds)
        Finish();
    else if (IsTyping())
        Type(m_noticeLength + 1 + int(passed / SecondsPerCharacter));
    else if (m_line.isAutoHide && passed >= AutoHideSeconds)
        Finish();
}

void DialoguePanel::Destroyed() {
    // Finish empties onFinish beforehand, so a line that was properly closed doesn't come back.
    if (m_line.onFinish && m_queue) m_queue->Lines.push_front(std::move(m_line));
}

void DialoguePanel::Type(int characters) {
    m_typed = std::min(characters, m_length);
    m_text->ShowCharacters(m_typed);
    Ref(m_content->Get<Box>())->SetHeight(m_text->ShownHeight());
    Utility::ScrollToBottom(m_content);
    m_more->SetActive(!IsTyping());
    // The plate's text holds the message alone, without the notice.
    if (m_plate) m_plate->m_text->ShowCharacters(m_typed - m_noticeLength);
    if (m_plate && m_plate->m_more) m_plate->m_more->SetActive(!IsTyping());
    if (!IsTyping()) m_sinceTime = Time::Now(Clock::Real);
}

void DialoguePanel::OnButtonMask() {
    // Looked up before Finish, while the box that might cover the button still exists. The check
    // afterwards catches whatever the call or the next line has opened over it.
    const Ref<Object> button = m_line.isAside ? ButtonInSight() : nullptr;
    if (!button && IsTyping()) return Type(m_length);
    Finish();
    if (button && Views::ElementAt(Input::Pointer()) == button.Get()) Views::Tap(button); // nothing has come before it
}

// Under the pointer, with the box out of the way.
Ref<Object> DialoguePanel::ButtonInSight() const {
    const Vec2 point = Input::Pointer();
    const Object& box = m_plate ? m_plate->Owner() : *m_root;
    // The back key arrives here too, and must not press a button on which the pointer happens to
    // rest. A tap on the box itself only closes it.
    if (!Input::Of(MouseButton::Left).wentUp || Ref(box.Get<Box>())->OnCanvas().Contains(point)) return nullptr;
    // The mask lies over the buttons and would itself be found, so it is off during the search.
    m_buttonMask->SetActive(false);
    const Ref<Object> element = Views::ElementAt(point);
    m_buttonMask->SetActive(true);
    return element && element->Get<Button>() ? element : nullptr;
}

// What the call says comes before the lines that wait, so that a conversation stays in one piece.
void DialoguePanel::Finish() {
    // Taken out first: Destroyed would otherwise queue the line again, and the member is gone with
    // the box.
    const Callback then = std::exchange(m_line.onFinish, nullptr);
    View::DestroyView();
    then();
    Queue::Get().OpenNext();
}

void Say(std::string general, std::string text, Callback then) {
    if (text.empty()) {
        then();
        return;
    }
    // An empty call is replaced by one that does nothing, because Enqueue lets a later line
    // replace one without a call.
    DialoguePanel::Show(std::move(general), std::move(text), then ? std::move(then) : Callback([] {}));
}

void Inform(std::string general, std::string notice, const std::string& situation, Callback then) {
    // Fetched before general is moved away. If there are no words, ShowNotice shows the notice as
    // narration.
    std::string words = Utility::OwnWords(general, situation);
    DialoguePanel::ShowNotice(std::move(notice), std::move(general), std::move(words),
                              then ? std::move(then) : Callback([] {}));
}
