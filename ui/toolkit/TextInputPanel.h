#pragma once
#include "engine/view/Field.h"
#include "ui/toolkit/View.h"

class Text;

// Asks for a text, or for a number.
class TextInputPanel : public View<TextInputPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/TextInputPanel";

    // `callback` gets the text as typed, when the panel is gone; cancelling calls nothing.
    static void Show(const std::string& title, const std::string& text, Handler<std::string> callback, bool isCanEmpty,
                     Field::Type type = Field::Type::Text);
    // For a text of several lines, which may be empty. Cancelling asks before it drops a changed one.
    static void ShowLong(const std::string& title, const std::string& text, Handler<std::string> callback);

    Ref<Text> m_textTitle;
    Ref<Field> m_inputField;
    Ref<Object> m_buttonOK, m_buttonCancel;

private:
    void Created() override;
    void OnButtonOK();
    void OnBack();
    bool HoldsWork() const;

    bool m_isCanEmpty = false;
    std::string m_former; // of a long text
    Handler<std::string> m_callback;
};
ELEMENTS(TextInputPanel, m_textTitle, m_inputField, m_buttonOK, m_buttonCancel)
DESCRIBE(TextInputPanel, Show, DestroyView)
