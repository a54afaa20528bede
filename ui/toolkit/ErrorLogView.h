/*
 * Declares a view whose times and messages are two separate texts, so both must break their lines
 * at the same places to stay level.
 */
#pragma once
#include "ui/toolkit/View.h"

class Box;
class Text;

// The errors of the log file, the newest first.
class ErrorLogView : public View<ErrorLogView> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ErrorLogView";

    Ref<Object> m_buttonBack, m_buttonClear;
    Ref<Box> m_content;
    Ref<Text> m_times, m_text;

private:
    void Created() override;
    void ShowErrors();
    void OnButtonClear();
};
ELEMENTS(ErrorLogView, m_buttonBack, m_buttonClear, m_content, m_times, m_text)
