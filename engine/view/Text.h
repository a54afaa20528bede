#pragma once
#include "engine/draw/TextLayout.h"
#include "engine/view/Widget.h"

#include <climits>

// Wrapped at its width. In a disabled button it is grey.
class Text : public Widget {
public:
    // The object's own, else the first directly inside it; may be none.
    static Text* Of(const Object& object);

    Color Tint = Palette::Ink1;
    TextStyle Style;  // its size counts in the element's own units
    PicturePtr Plate; // behind the text, as long as that is

    const std::string& GetText() const { return m_text; }
    void SetText(std::string_view text);
    // For typing: the lines stand as they will in the end. SetText shows all again.
    void ShowCharacters(int count);
    int CharacterCount() const;    // without colour tags
    std::string PlainText() const; // what is shown, without colour tags

    // In its own units: of its lines at the present width, and of the longest one if none is wrapped.
    float PreferredHeight() const;
    float PreferredWidth() const;
    // Of the lines that typing has reached.
    float ShownHeight() const;

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;
    std::optional<Vec2> NaturalSize(std::optional<float> width) const override;

private:
    TextStyle CanvasStyle() const;

    std::string m_text;
    int m_shownCharacters = INT_MAX;
    TextLayout m_layout;
    // A box without a length asks in every frame.
    struct Measured {
        TextStyle style;
        float room = 0;
        Vec2 size;
    };
    mutable std::optional<Measured> m_measured;
};
