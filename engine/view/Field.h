#pragma once
#include "engine/view/Control.h"

// A text field, with caret, selection, clipboard and input methods.
class Field : public Control {
public:
    enum class Type { Text, Integer };

    // The one that gets the keys; may be none.
    static Field* Focused();

    Type Accepts = Type::Text;
    int Lines = 1;
    float TextSize = 22; // in the element's own units
    Color TextColor = Palette::Ink1;
    std::string Hint;                      // shown while it is empty
    Handler<const std::string&> OnChanged; // by the player or by SetText
    Callback OnSubmit;                     // Enter, in a field of one line

    const std::string& GetText() const { return m_text; }
    void SetText(std::string_view text);
    void SetTextSilently(std::string_view text);

    bool HasFocus() const { return Focused() == this; }
    void Focus(); // and selects all
    void Blur();

private:
    std::string m_text;
};
