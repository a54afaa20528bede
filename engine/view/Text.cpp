/*
 * Lays out, measures and draws a string whose letters may appear one by one. Layout works in
 * canvas lengths: CanvasStyle multiplies the font size by the unit of the area, and the height and
 * width queries divide by it again. Draw lays the text out anew for the size it is given, while
 * NaturalSize keeps its last measurement.
 */
#include "engine/view/Text.h"

#include "engine/Strings.h"
#include "engine/draw/Canvas.h"

namespace {

TextLayout Unwrapped(std::string_view text, bool tags) {
    TextLayout layout;
    layout.Set(text, {.tags = tags, .printed = false, .wrap = false}, {});
    return layout;
}

// Silk0 turns white in a button that is highlighted or pressed; other colours stay. Alpha is left
// out of the comparison and kept in the result, so faded text lights up too.
Color ColorIn(ControlState around, Color own) {
    if (around == ControlState::Disabled) return Palette::DisabledText.WithAlpha(own.a);
    const bool lightsUp = around != ControlState::Normal && own.WithAlpha(1) == Palette::Silk0;
    return lightsUp ? Palette::White.WithAlpha(own.a) : own;
}

} // namespace

Text* Text::Of(const Object& object) {
    if (Text* own = object.Get<Text>()) return own;
    for (const Object* child : object.Children())
        if (Text* inside = child->Get<Text>()) return inside;
    return nullptr;
}

void Text::SetText(std::string_view text) {
    // Before the early return, so that setting the same text again also ends typing.
    m_shownCharacters = INT_MAX;
    if (m_text == text) return;
    m_text = text;
    // The text is not among the things NaturalSize compares, so the old measurement must be
    // dropped here.
    m_measured.reset();
    Area().Relayout();
}

void Text::ShowCharacters(int count) {
    m_shownCharacters = count;
}

int Text::CharacterCount() const {
    return Unwrapped(m_text, Style.tags).CharacterCount();
}

std::string Text::PlainText() const {
    const TextLayout layout = Unwrapped(m_text, Style.tags);
    std::u32string plain;
    for (const TextLayout::Letter& letter : layout.Letters())
        if (letter.character < m_shownCharacters) plain += letter.code;
    return ToUtf8(plain);
}

TextStyle Text::CanvasStyle() const {
    TextStyle style = Style;
    style.size *= Area().Unit();
    return style;
}

float Text::PreferredHeight() const {
    return NaturalSize(DrawingSize().x)->y / Area().Unit();
}

float Text::PreferredWidth() const {
    return NaturalSize(std::nullopt)->x / Area().Unit();
}

float Text::ShownHeight() const {
    TextLayout layout;
    layout.Set(m_text, CanvasStyle(), DrawingSize());
    // The caret of the last letter shown: with 4 of 10 it is number 3. With none shown it is 0, so
    // the height is that of the first line.
    const Rect line = layout.Caret(std::max(std::min(m_shownCharacters, layout.CharacterCount()) - 1, 0));
    return (line.y + line.height - layout.Bounds().y) / Area().Unit();
}

std::optional<Vec2> Text::NaturalSize(std::optional<float> width) const {
    const TextStyle style = CanvasStyle();
    // Vertical text ignores the width and is measured as if never wrapped.
    const float room = width && !Style.vertical ? *width : TextLayout::Endless;
    if (!m_measured || m_measured->style != style || m_measured->room != room)
        m_measured = {style, room, TextLayout::Measure(m_text, style, room)};
    return m_measured->size;
}

void Text::Draw(Canvas& canvas, Vec2 size, ControlState around, float) {
    if (m_text.empty()) return;
    const TextStyle style = CanvasStyle();
    m_layout.Set(m_text, style, size);
    const Vec2 corner{0, around == ControlState::Pressed ? PressedSinking : 0};
    if (Plate) {
        const Rect lines = m_layout.Bounds();
        // Half the font size wider than the lines on either side, and sinking with them.
        canvas.Draw(*Plate, {lines.x - style.size / 2, lines.y + corner.y, lines.width + style.size, lines.height},
                    {.color = Palette::White.WithAlpha(Tint.a)});
    }
    canvas.Draw(m_layout, corner, ColorIn(around, Tint), m_shownCharacters);
}
