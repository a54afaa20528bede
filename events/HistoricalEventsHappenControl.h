#pragma once
#include "engine/Job.h"
#include "ui/toolkit/View.h"
#include "world/events/HistoricalEventsDefine.h"

#include <deque>

class Text;

// Tells the events that wait in the manager's line: of each its picture and story, then its dialogue. After the last
// one comes its duel, or whatever happens next.
class HistoricalEventsHappenControl : public View<HistoricalEventsHappenControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/HistoricalEventsHappen";

    // An open view comes to each of them in its turn.
    static void Show();
    // Goes on to the next event, or ends.
    void ShowOneEvent();
    // Goes on to the next line, or event.
    void ShowDialogue();

    Ref<Object> m_buttonBack, m_bottom, m_image, m_title, m_content;
    Ref<Text> m_text, m_gains;

private:
    static void UnInitialize();
    void Created() override;
    Job BringInPicture();
    void OnBack();

    EventPtr m_event;
    std::deque<HistoricalEventsDefine::DialogueData> m_listDialogue;
    RunningJob m_pictureComing;
    bool m_isWaiting = false; // for the player's tap
};
ELEMENTS(HistoricalEventsHappenControl, m_buttonBack, m_bottom, m_image, m_title, m_content, m_text)
MAYBE(HistoricalEventsHappenControl, m_gains)
DESCRIBE(HistoricalEventsHappenControl, Show, ShowOneEvent, ShowDialogue, m_buttonBack, m_bottom, m_image, m_text)
