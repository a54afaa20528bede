#pragma once
#include "engine/Job.h"
#include "ui/toolkit/DoubleTap.h"
#include "ui/toolkit/PaintedRuler.h"
#include "ui/toolkit/View.h"
#include "world/events/HistoricalEventsDefine.h"

#include <deque>

class Text;

// Tells the events that wait in the manager's line: of each its picture and story, then its dialogue, then its question
// to the player. After the last one comes its duel, or whatever happens next.
class HistoricalEventsHappenControl : public View<HistoricalEventsHappenControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/HistoricalEventsHappen";

    // An open view comes to each of them in its turn.
    static void Show();
    // Goes on to the next event, or ends.
    void ShowOneEvent();
    // Goes on to the next line, or to the question, or event.
    void ShowDialogue();

    Ref<Object> m_buttonBack, m_bottom, m_image, m_title, m_content;
    Ref<Text> m_text, m_gains;
    Ref<Object> m_answers, m_buttonYes, m_buttonNo, m_onward;
    std::vector<Ref<PaintedRuler>> m_rulers; // of the scenes that have one

private:
    static void UnInitialize();
    void Created() override;
    void Enter(const std::string& words, const std::string& changes);
    Job BringInPicture();
    void Leave(Callback next);
    void OnBack();
    void Ask(const HistoricalEventsDefine::ChoiceData& choice);
    void OnAnswer(bool isYes);

    EventPtr m_event;
    std::deque<HistoricalEventsDefine::DialogueData> m_listDialogue;
    RunningJob m_pictureComing;
    bool m_isWaiting = false, m_isAsking = false; // for the player's tap, his answer
    DoubleTap m_openingTap;                       // of a page: the next was meant for the line before
};
ELEMENTS(HistoricalEventsHappenControl, m_buttonBack, m_bottom, m_image, m_title, m_content, m_text)
MAYBE(HistoricalEventsHappenControl, m_gains, m_answers, m_buttonYes, m_buttonNo, m_onward, m_rulers)
DESCRIBE(HistoricalEventsHappenControl, Show, ShowOneEvent, ShowDialogue, m_buttonBack, m_bottom, m_image, m_text)
