#pragma once
#include "ui/toolkit/View.h"

class Box;
class Text;

// A modal message of any length. Each call makes a box of its own, which is gone when its answer runs.
// The back key cancels; where there is nothing to cancel it is OK.
class MessageBox : public ViewPart<MessageBox> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/MessageBox";

    static void Show(const std::string& message, Callback onOK = {});
    // With a Cancel button, even when `onCancel` is empty.
    static void Show(const std::string& message, Callback onOK, Callback onCancel);

    Ref<Text> m_message;
    Ref<Object> m_buttonOK, m_buttonCancel;
    Ref<Box> m_content, m_scrolled; // the window on the message, and all of the message

private:
    static Ref<MessageBox> Open(const std::string& message, Callback onOK);
    void SetMessageText(const std::string& message);
    void Answer(Callback answer);
    void OnButtonOK() { Answer(m_onOK); }
    void OnButtonCancel() { Answer(m_onCancel); }

    Callback m_onOK, m_onCancel;
};
ELEMENTS(MessageBox, m_message, m_buttonOK, m_buttonCancel, m_content, m_scrolled)
DESCRIBE(MessageBox, m_message, m_buttonOK, m_buttonCancel, m_content)
