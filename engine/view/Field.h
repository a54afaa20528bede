#pragma once
#include "engine/draw/TextLayout.h"
#include "engine/view/Control.h"
#include "engine/view/TextEdit.h"

enum class Key;
struct Stroke;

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
    void Focus(); // and selects all; it keeps the focus until a press elsewhere, or until it is hidden
    void Blur();
    // What an input method has not handed over yet becomes text as it stands.
    void FinishComposing();

    // For the frame: hands this step's keys to the one that has the focus, unless a dialog lies over it.
    static void DeliverKeys();
    // Whether that one has taken this key in this step, so that it means nothing else.
    static bool HasTaken(Key key);

    void SetPicture(PicturePtr picture) override;
    void SetPictureNamed(std::string_view name) override;

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;
    void PointerDown(const PointerEvent& event) override;
    bool TakesDrags() const override { return Interactable; }
    void Dragged(const PointerEvent& event) override;
    bool TakesWheel() const override { return HasFocus() && Lines > 1; }
    void Wheeled(Vec2 notches) override;

protected:
    Look CurrentLook() const override;

private:
    bool Wants(const Stroke& stroke) const;
    void Take(const Stroke& stroke);
    void TakeShortcut(const Stroke& stroke);
    void Insert(std::string_view text);
    void MoveCaret(int character, bool selecting);
    void MoveCaretToPoint(Vec2 inLayout, bool selecting);
    void ReportChange();

    Rect TextArea() const;
    const TextLayout& Layout();
    Rect Caret();
    void Reveal();
    void ShiftText(Vec2 shift);
    void DrawMarks(Canvas& canvas, Vec2 corner);

    std::string m_text;
    TextEdit m_edit;
    std::string m_composing, m_withComposing;
    PicturePtr m_focusPicture;
    TextLayout m_layout;
    Vec2 m_shift; // how far the text is scrolled, in canvas units
    double m_touchedAt = 0;
};
