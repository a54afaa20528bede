#pragma once
#include "ui/toolkit/DoubleTap.h"
#include "ui/toolkit/View.h"

class Box;
class Text;

// A modal message of any length. Each call makes a box of its own, which is gone when its answer runs.
// The back key cancels; where there is nothing to cancel it is OK. The second half of a double tap that
// opened the box answers nothing.
class MessageBox : public ViewPart<MessageBox> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/MessageBox";

    static void Show(const std::string& message, Callback onOK = {});
    // The words on the two buttons; an empty one leaves its button as it is. Whoever asks shows his face.
    struct Captions {
        std::string ok, cancel, asker;
    };
    // Of many lines, under a title of its own.
    static void ShowPage(const std::string& title, const std::string& message);
    // With a Cancel button, even when `onCancel` is empty.
    static void Show(const std::string& message, Callback onOK, Callback onCancel, const Captions& captions = {});
    // What comes unasked, and only once: no press that was meant for something else answers it, and the back key only
    // leads to the refusing answer, which the next press gives. Where accepting gives something away for good, the keys
    // begin on the refusal, as in a warning.
    static Ref<MessageBox> Offer(const std::string& message, Callback onAccept, Callback onRefuse,
                                 const Captions& captions = {}, bool givesAway = false);
    // Before something is lost: the cinnabar button, where the keys begin, is then the one that keeps it.
    static void Warn(const std::string& message, Callback onOK, const Captions& captions = {}, Callback onCancel = {});
    // Two ways on, and a third button that leaves all as it is, which the back key takes.
    static void ShowChoice(const std::string& message, Callback onOK, Callback onOther, const Captions& captions,
                           Callback onBack = {});
    static bool IsAnyOpen();

    Ref<Text> m_title, m_message;
    Ref<Object> m_buttonOK, m_buttonCancel, m_buttonBack;
    Ref<Object> m_question, m_notice; // the two grounds
    Ref<Object> m_asker;              // his face
    Ref<Box> m_content, m_scrolled;   // the window on the message, and all of the message

private:
    static Ref<MessageBox> Open(const std::string& message, float leastWidth = 0);
    static Ref<MessageBox> Tell(const std::string& message, Callback onOK);
    static Ref<MessageBox> Ask(const std::string& message, Callback onOK, Callback onCancel, const Captions& captions,
                               bool takesBackKey = true);
    void SetMessageText(const std::string& message);
    void ShowAsker(const std::string& name);
    void PreferCancel();
    void BindAnswer(Ref<Object> button, Callback answer, bool takesBackKey);

    DoubleTap m_openingTap;
};
ELEMENTS(MessageBox, m_title, m_message, m_buttonOK, m_buttonCancel, m_buttonBack, m_question, m_notice, m_content,
         m_scrolled, m_asker)
DESCRIBE(MessageBox, m_message, m_buttonOK, m_buttonCancel, m_content, ShowPage)
