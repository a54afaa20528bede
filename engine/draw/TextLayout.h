#pragma once
#include "engine/draw/Picture.h"

enum class Align { Start, Middle, End }; // left or top, ..., right or bottom

struct TextStyle {
    float size = 22; // in units
    bool bold = false;
    bool outline = false;  // dark, 0.15 of the size
    bool vertical = false; // columns from the right, in the middle of the box; `across` does not count
    bool tags = true;      // <color=red>...</color> colours a part; off for what the player types
    bool printed = true;   // half-width marks beside Chinese letters become wide; off for text that is read, not shown
    bool wrap = true;      // off: only "\n" breaks a line
    int mostLines = 0;     // the last one ends in …; 0: any number
    bool shrinks = true;   // a little, before any of it is cut
    Align across = Align::Start, down = Align::Middle;
    PicturePtr icon; // before the text, in its colour

    bool operator==(const TextStyle&) const = default;
};

// A text broken into lines and placed in a box; keep it, and hand it to Canvas::Draw. Measures are in units from the
// box's upper left corner and do not depend on the screen. Characters are counted as code points, without the tags.
// No line begins with a closing mark or ends with an opening one, and no paragraph ends in a line of one letter if the
// one before can spare some; a Latin word is torn only if no line holds it. Centred lines end with a sentence or a
// clause where that takes no more of them.
class TextLayout {
public:
    static constexpr float LineHeight = 1.4f; // of the size
    static constexpr float Endless = 1e9f;

    // Does nothing when nothing changed, and allocates only when the text is longer than any before.
    void Set(std::string_view text, const TextStyle& style, Vec2 box);
    // The least box that holds the text when its lines (if vertical, its columns) may be this long.
    static Vec2 Measure(std::string_view text, const TextStyle& style, float room = Endless);

    // As it is drawn: the size may be less than was asked for.
    const TextStyle& Style() const { return m_style; }
    Rect Bounds() const { return m_bounds; } // of the lines, in the box
    int LineCount() const { return int(m_lines.size()); }
    int CharacterCount() const { return m_characterCount; }

    // Where the caret stands before this character, or after the last: as high as the line, without width.
    Rect Caret(int character) const;
    // The character before which a click puts the caret.
    int CharacterAt(Vec2 point) const;

    struct Letter {
        char32_t code = 0;
        int character = 0;          // its number in the text
        Vec2 pen;                   // left end of its baseline
        float width = 0;            // to the next pen
        std::optional<Color> color; // from a tag
    };
    const std::vector<Letter>& Letters() const { return m_letters; }
    Rect IconBox() const { return m_iconBox; }

private:
    struct Line {
        int first = 0, end = 0; // letters
        float width = 0;
        Vec2 corner;
    };

    void Fill(float size);
    bool HasTooManyLines() const { return m_style.mostLines > 0 && LineCount() > m_style.mostLines; }
    void ReadLetters();
    void SetMarks();
    void CloseGapsAfterNames();
    Line TakeLine(int first, float room) const;
    // Whether a line that begins here would hold no more than one letter and its marks.
    bool IsLastLetter(int first) const;
    void BreakLines(float room);
    void BreakFrom(int first, float room);
    void EndLinesWithClauses(float room);
    bool EndsWith(const Line& line, std::u32string_view marks) const;
    void CutLines();
    float Room() const;
    void PlaceRows();
    void PlaceColumns();
    float Length(char32_t code) const; // along the line
    float Indent() const;

    std::string m_text;
    TextStyle m_wanted, m_style;
    Vec2 m_box;
    std::vector<Letter> m_letters;
    std::vector<Line> m_lines;
    Rect m_bounds, m_iconBox;
    int m_characterCount = 0;
};
