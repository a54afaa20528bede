#pragma once
#include "ui/toolkit/View.h"

class Box;
class RealmFlag;
class Text;

// Where a short line stands: one plate each, in this order in the template. The battle's are beside the general who
// speaks, in the cut-in of a charge, and below the report. In a room it leaves the panel free on which the player
// works.
enum class SpeechPlace {
    Middle,
    LeftSide,
    RightSide,
    LeftOfTheCharge,
    RightOfTheCharge,
    BelowTheReport,
    Narration,
    InARoom
};

// The small form of the box, for a line that is no longer than its text's element.
class SpeechPlate : public Component {
public:
    // Hangs the tally with the notice above the plate, or none for an empty one. False where it is too long.
    bool ShowNotice(const std::string& notice);

    Ref<Object> m_face, m_more; // there may be none
    Ref<Text> m_text, m_textName, m_notice;
    Ref<Box> m_tally; // as high as the notice
    Ref<RealmFlag> m_flag;
};
ELEMENTS(SpeechPlate, m_text)
MAYBE(SpeechPlate, m_face, m_textName, m_more, m_flag, m_tally, m_notice)

// The box in which a general speaks. A tap or the back key completes the line, the next one closes it.
class DialoguePanel : public View<DialoguePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/DialoguePanel";

    // Replaces a line that has no `onFinish` and waits behind one that has. `onFinish` runs when the box is gone.
    // A line that has one comes back when its box is destroyed along with other views.
    static void Show(std::string general, std::string message, Callback onFinish = {}, bool isAutoHide = false);
    // A line that nobody waits for longer than so many seconds.
    static void ShowFor(float seconds, std::string general, std::string message, Callback onFinish = {});
    // A line that stands there whole, so that one tap closes it.
    static void ShowWhole(std::string general, std::string message, Callback onFinish = {});
    // The same beside what the player works on: a tap on a button that he sees closes it and presses that button too.
    // After so many seconds it goes by itself; 0: never.
    static void ShowAside(std::string general, std::string message, Callback onFinish = {}, float mostSeconds = 0);
    // A line about a notice, which hangs above it. Without words, nobody is shown.
    static void ShowNotice(std::string notice, std::string general, std::string message, Callback onFinish = {});
    // Ends the present line as two taps would.
    static void CloseLine();
    // Closes the box and forgets every line, without their calls.
    static void DestroyView();

    Ref<Object> m_root, m_face, m_content, m_buttonMask;
    Ref<Object> m_more; // the mark that a tap goes on
    Ref<Text> m_text, m_textName;
    Ref<RealmFlag> m_flag; // of a stranger who speaks outside a battle, lest he be taken for one of the player's men
    std::vector<Ref<SpeechPlate>> m_plates; // by SpeechPlace; for short lines, instead of m_root

private:
    struct Line {
        std::string general, message;
        Callback onFinish;
        bool isAutoHide = false;
        float mostSeconds = 0; // with the typing; 0: no limit
        bool isTyped = true, isAside = false;
        std::string notice;
    };
    class Queue;

    static void Enqueue(Line line);
    static void Open(Line line);
    void Created() override;
    void Step() override;
    void Destroyed() override;
    void Type(int characters);
    void FitText();
    void TakePlate();
    bool IsTyping() const { return m_typed < m_length; }
    void OnButtonMask();
    Ref<Object> ButtonInSight() const;
    void Finish();

    Ref<Queue> m_queue;
    Line m_line;
    Ref<SpeechPlate> m_plate;      // the one in use; may be none
    int m_typed = 0, m_length = 0; // characters, with those of the notice
    int m_noticeLength = 0;
    double m_sinceTime = 0; // when typing began, or when it ended
    double m_openedTime = 0;
};
ELEMENTS(DialoguePanel, m_root, m_face, m_content, m_buttonMask, m_more, m_text, m_textName)
MAYBE(DialoguePanel, m_plates, m_flag)
DESCRIBE(DialoguePanel, Show, ShowWhole, ShowNotice, ShowAside, DestroyView)

// A line that the player gets to read whatever is said after it. An empty name shows no face; after an empty text
// `then` runs at once.
void Say(std::string general, std::string text, Callback then = {});

// What the game itself has to tell is nobody's speech: it hangs on a tally beside this person, who says what he has to
// say to it in the situation (see Utility::OwnWords). Where he has no words, nobody is shown.
void Inform(std::string general, std::string notice, const std::string& situation, Callback then = {});
