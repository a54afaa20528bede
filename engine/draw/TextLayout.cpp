/*
 * Turns a text with colour tags into placed letters, grouped in lines or columns. Set runs the
 * steps in order: Fill reads the letters at one size and breaks them, smaller sizes are tried if
 * the lines are too many, CutLines shortens what still does not fit, and PlaceRows or PlaceColumns
 * gives each letter its pen. Lines are ranges of indices into the one list of letters, so letters
 * are blanked rather than removed while reading. Caret and CharacterAt use the finished layout.
 */
#include "engine/draw/TextLayout.h"

#include "engine/Strings.h"
#include "engine/draw/Font.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

// As shares of the size.
constexpr float BaselineBelowMiddle = 0.36f;
// At size 20 the icon is 23 wide and the text begins 30 from the line's start.
constexpr float IconSide = 1.15f, IconRoom = 1.5f;
constexpr float ColumnWidth = 1.2f, ColumnStep = 1.3f, StepInColumn = 1.15f;
constexpr float SmallestToFit = 0.65f, StepToFit = 0.05f; // when the lines are too many
constexpr float Leeway = 0.03f; // a box that was measured for a text must hold it after rounding

// The colour tags that are open; those nested deeper than it can hold go on in the last colour.
class OpenTags {
public:
    // Takes a tag off the front of the text, if one stands there.
    bool Take(std::string_view& text) {
        constexpr std::string_view Opening = "<color=", Closing = "</color>";
        constexpr size_t LongestTag = 24;
        // A closing tag without an open one stays in the text as it was typed.
        if (text.starts_with(Closing) && m_depth > 0) {
            --m_depth;
            text.remove_prefix(Closing.size());
            return true;
        }
        if (!text.starts_with(Opening)) return false;
        // The search starts behind the first "<" and ends after 24 bytes. Another "<" before the
        // ">" means that this is no tag.
        const size_t end = text.substr(0, LongestTag).find_first_of("<>", 1);
        if (end == text.npos || text[end] != '>') return false;
        const auto color = Color::Parse(text.substr(Opening.size(), end - Opening.size()));
        // A colour that cannot be read goes on in the current one but still opens a level, so that
        // its closing tag finds a partner. For the same reason the depth counts on past the
        // eighth.
        if (m_depth < m_colors.size()) m_colors[m_depth] = color ? color : Current();
        ++m_depth;
        text.remove_prefix(end + 1);
        return true;
    }

    std::optional<Color> Current() const {
        return m_depth ? m_colors[std::min(m_depth, m_colors.size()) - 1] : std::nullopt;
    }

private:
    std::array<std::optional<Color>, 8> m_colors;
    size_t m_depth = 0;
};

bool IsAmong(char32_t code, std::u32string_view marks) {
    return marks.find(code) != marks.npos;
}

// The blank at the end keeps a line from beginning with one.
constexpr std::u32string_view ClosingMarks = U"，。、！？；：）》」』】”’…·%,.!?;:) ";

bool MayBreakBetween(char32_t before, char32_t after) {
    // The blank is not counted as Latin, so "HP 20" may break before the 2 but not inside a word
    // or number.
    const auto isLatin = [](char32_t code) { return code >= '!' && code <= '~'; };
    return !IsAmong(after, ClosingMarks) && !IsAmong(before, U"（《「『【“‘(") && !(isLatin(before) && isLatin(after));
}

// The part of the free space that goes before the text: 0, 0.5 or 1. It rests on the order of the
// values in Align.
float Share(Align align) {
    return int(align) / 2.0f;
}

constexpr std::u32string_view WideMarks = U"，。、！？；：";

// Wide marks lie in these ranges too, so a mark that was just widened also widens the one after
// it.
bool IsChinese(char32_t code) {
    return (code >= U'\u2E80' && code < U'\uA000') || code >= U'\uF900';
}

// A mark typed in half width beside Chinese letters, as print would set it.
char32_t AsPrinted(char32_t mark, char32_t before, char32_t after) {
    // The place in the first list is the place in the second, so both must keep the same order.
    const size_t kind = std::u32string_view(U",!?;:").find(mark);
    return kind != std::u32string_view::npos && (IsChinese(before) || IsChinese(after)) ? U"，！？；："[kind] : mark;
}

} // namespace

void TextLayout::Set(std::string_view text, const TextStyle& style, Vec2 box) {
    // Compared with the style as wished, because shrinking changes the size in m_style. Any
    // earlier Set has left at least one line, even for an empty text.
    if (!m_lines.empty() && text == m_text && style == m_wanted && box == m_box) return;
    m_text = text;
    m_wanted = m_style = style;
    m_box = box;
    Fill(style.size);
    // Size 20 is tried at 19, 18 and so on, down to about 13.
    for (float share = 1 - StepToFit; style.shrinks && HasTooManyLines() && share >= SmallestToFit; share -= StepToFit)
        Fill(style.size * share);
    if (HasTooManyLines()) {
        // If even the smallest size was not enough, the text is cut at its full size.
        Fill(style.size);
        CutLines();
    }
    style.vertical ? PlaceColumns() : PlaceRows();
}

void TextLayout::Fill(float size) {
    m_style.size = size;
    ReadLetters();
    BreakLines(m_style.wrap ? Room() : Endless);
}

float TextLayout::Room() const {
    // Only the side along the line counts: a row in a box of 100 at size 20 may be 100.6 long.
    return m_style.vertical ? m_box.y + 1 : m_box.x + m_style.size * Leeway;
}

Vec2 TextLayout::Measure(std::string_view text, const TextStyle& style, float room) {
    // Kept between calls to save its memory, so two threads must not measure at once.
    static TextLayout scratch;
    TextStyle fromCorner = style;
    fromCorner.across = fromCorner.down = Align::Start;
    // The other side of the box can be 0, as breaking does not look at it.
    scratch.Set(text, fromCorner, style.vertical ? Vec2{0, room} : Vec2{room, 0});
    return {style.vertical ? scratch.m_bounds.width : std::ceil(scratch.m_bounds.width), scratch.m_bounds.height};
}

void TextLayout::ReadLetters() {
    m_letters.clear();
    OpenTags tags;
    for (std::string_view rest = m_text; !rest.empty();) {
        if (m_style.tags && tags.Take(rest)) continue;
        Letter letter{.code = TakeCharacter(rest), .character = int(m_letters.size()), .color = tags.Current()};
        if (letter.code == '\t') letter.code = ' ';
        m_letters.push_back(letter);
    }
    // Counted before CutLines can drop letters, so it tells the length of the whole text.
    m_characterCount = int(m_letters.size());
    if (m_style.tags && m_style.printed) SetMarks();
    // Widths come last, since SetMarks exchanges codes. Line ends and blanked letters, all below '
    // ', keep width 0.
    for (Letter& letter : m_letters)
        if (letter.code >= ' ') letter.width = Length(letter.code);
}

// Letters are struck out by code 0 and stay in the list, because Caret takes a character's number
// as its index. In "个!, 获" the "!" widens, then the comma, which strikes out the "！" before it,
// and the blank goes last: "个，获".
void TextLayout::SetMarks() {
    for (size_t i = 1; i < m_letters.size(); ++i) {
        char32_t& code = m_letters[i].code;
        char32_t& before = m_letters[i - 1].code;
        code = AsPrinted(code, before, i + 1 < m_letters.size() ? m_letters[i + 1].code : 0);
        // Where a text has been put together from sentences: "金币100个!, 获得…"
        if (code == U'，' && IsAmong(before, U"，。！；：")) before = 0;
        // A wide mark brings its own room. What is no letter has none.
        if (code == ' ' && IsAmong(m_letters[i - 1].code, WideMarks)) code = 0;
    }
    const auto endsSentence = [](const Letter& letter) { return IsAmong(letter.code, U"。！？"); };
    if (std::ranges::any_of(m_letters, endsSentence)) CloseGapsAfterNames();
}

// In a sentence. Elsewhere blanks may part names or columns, and after more letters than a name has, clauses.
void TextLayout::CloseGapsAfterNames() {
    constexpr int LongestName = 5;
    int letters = 0;
    for (size_t i = 0; i + 1 < m_letters.size(); ++i) {
        char32_t& code = m_letters[i].code;
        if (code == ' ' && letters > 0 && letters <= LongestName && IsChinese(m_letters[i + 1].code)) code = 0;
        // Counts the Chinese letters directly before; a mark, a blank or a Latin letter starts
        // again at 0. In "金币 增加了。" the count is 2 and the gap closes, after six letters it would
        // stay.
        letters = IsChinese(code) && !IsAmong(code, WideMarks) ? letters + 1 : 0;
    }
}

float TextLayout::Length(char32_t code) const {
    return m_style.size * (m_style.vertical ? StepInColumn : Font::Advance(code, m_style.bold));
}

float TextLayout::Indent() const {
    return m_style.icon && !m_style.vertical ? m_style.size * IconRoom : 0;
}

// Blanks and closing marks are not counted, and the search stops at the second letter or the
// paragraph's end.
bool TextLayout::IsLastLetter(int first) const {
    int letters = 0;
    for (int i = first; i < int(m_letters.size()) && m_letters[i].code != '\n' && letters < 2; ++i)
        letters += !IsAmong(m_letters[i].code, ClosingMarks);
    return letters < 2;
}

// A line holds the "\n" or the blanks at which it was broken, but they do not count for its width.
TextLayout::Line TextLayout::TakeLine(int first, float room) const {
    // `line` grows letter by letter, and the other two are copies of it at the last two places
    // where it may break. An `end` of 0 means that no such place was found.
    Line line{first, first, first == 0 ? Indent() : 0}, atLastBreak, atBreakBefore;
    float pen = line.width;
    for (; line.end < int(m_letters.size()); ++line.end) {
        const Letter& letter = m_letters[line.end];
        if (letter.code == '\n') return {first, line.end + 1, pen};
        if (line.end > first && MayBreakBetween(m_letters[line.end - 1].code, letter.code))
            atBreakBefore = std::exchange(atLastBreak, line);
        pen += letter.width;
        // Blanks do not overflow a line, they hang over its end; `width` stays at the last letter
        // before them.
        if (letter.code == ' ') continue;
        // The first letter is taken even if it is wider than the room, otherwise BreakFrom would
        // not get on.
        if (pen > room && line.end > first) {
            constexpr int LeastToKeep = 3;
            // With room for five, a paragraph of six Chinese letters becomes four and two rather
            // than five and one, as long as three stay behind.
            if (atBreakBefore.end >= first + LeastToKeep && IsLastLetter(atLastBreak.end)) return atBreakBefore;
            return atLastBreak.end ? atLastBreak : line;
        }
        line.width = pen;
    }
    // At the very end of the text, blanks do count, as far as the room goes.
    line.width = std::max(line.width, std::min(pen, room));
    return line;
}

void TextLayout::BreakLines(float room) {
    m_lines.clear();
    BreakFrom(0, room);
    if (m_style.across == Align::Middle && m_style.printed && !m_style.vertical) EndLinesWithClauses(room);
}

void TextLayout::BreakFrom(int first, float room) {
    const int count = int(m_letters.size());
    // Runs once even without letters, so there is at least one line for the caret and for placing.
    do m_lines.push_back(TakeLine(first, room));
    while ((first = m_lines.back().end) < count);
    // Text after a final "\n" would stand on a new line, so that line exists already, empty.
    if (count > 0 && m_letters.back().code == '\n') m_lines.push_back({count, count});
}

void TextLayout::EndLinesWithClauses(float room) {
    for (int row = 0; row + 1 < LineCount(); ++row) {
        const int count = LineCount();
        // A copy, since m_lines is cut and filled again below.
        const Line full = m_lines[row];
        for (const std::u32string_view marks : {std::u32string_view(U"。！？\n"), WideMarks}) {
            // Steps back from the line's end to the nearest mark of this kind, sentence ends first
            // and clause marks second.
            Line clause = full;
            while (clause.end > full.first && !EndsWith(clause, marks)) clause.width -= m_letters[--clause.end].width;
            if (clause.end == full.end) break;
            // A clause shorter than half the line would look torn off: 4 of 10 letters is refused,
            // 5 is taken.
            if (clause.width < full.width / 2) continue;
            m_lines.resize(row);
            m_lines.push_back(clause);
            BreakFrom(clause.end, room);
            // The shorter line is kept if the rest still takes as many lines as before. Otherwise
            // the old breaks are restored, by breaking again from the same letter.
            if (LineCount() == count) break;
            m_lines.resize(row);
            BreakFrom(full.first, room);
        }
    }
}

// A mark followed by another closing mark is no end, so "！」" stays together. The line must hold at
// least one letter.
bool TextLayout::EndsWith(const Line& line, std::u32string_view marks) const {
    return IsAmong(m_letters[line.end - 1].code, marks) &&
           (line.end == int(m_letters.size()) || !IsAmong(m_letters[line.end].code, ClosingMarks));
}

void TextLayout::CutLines() {
    m_lines.resize(m_style.mostLines);
    Line& last = m_lines.back();
    Letter dots{.code = U'…', .width = Length(U'…')};
    // Summed anew from the letters, because a line's width leaves out the blanks at its end, which
    // are still in its range.
    last.width = (last.first == 0 ? Indent() : 0) + dots.width;
    for (int i = last.first; i < last.end; ++i) last.width += m_letters[i].width;
    while (last.end > last.first && (last.width > Room() || m_letters[last.end - 1].code <= ' '))
        last.width -= m_letters[--last.end].width;
    dots.character = last.end;
    if (last.end > last.first) dots.color = m_letters[last.end - 1].color;
    // Drops all letters after the cut, then the line is made one longer to take in the dots.
    m_letters.resize(last.end++);
    m_letters.push_back(dots);
}

void TextLayout::PlaceRows() {
    const float size = m_style.size, step = size * LineHeight, height = step * LineCount();
    const float widest = std::ranges::max(m_lines, {}, &Line::width).width;
    m_bounds = {(m_box.x - widest) * Share(m_style.across), (m_box.y - height) * Share(m_style.down), widest, height};
    for (int row = 0; row < LineCount(); ++row) {
        Line& line = m_lines[row];
        line.corner = {(m_box.x - line.width) * Share(m_style.across), m_bounds.y + row * step};
        // The baseline lies 0.36 of the size below the row's middle: at size 20 a row is 28 high
        // and its baseline 21.2 below its top.
        Vec2 pen = line.corner + Vec2{row == 0 ? Indent() : 0, step / 2 + size * BaselineBelowMiddle};
        for (int i = line.first; i < line.end; ++i) {
            m_letters[i].pen = pen;
            pen.x += m_letters[i].width;
        }
    }
    const float side = Indent() ? size * IconSide : 0;
    m_iconBox = {m_lines[0].corner.x, m_bounds.y + (step - side) / 2, side, side};
}

void TextLayout::PlaceColumns() {
    const float size = m_style.size, width = size * (ColumnWidth + ColumnStep * (LineCount() - 1));
    const float longest = std::ranges::max(m_lines, {}, &Line::width).width;
    m_bounds = {(m_box.x - width) / 2, (m_box.y - longest) * Share(m_style.down), width, longest};
    m_iconBox = {};
    for (int column = 0; column < LineCount(); ++column) {
        const Line& line = m_lines[column];
        // Counted from the right edge. Two columns at size 20 are 50 wide, with middles at 38 and
        // 12, each 12 from its edge.
        const float middle = m_bounds.x + width - size * (ColumnWidth / 2 + ColumnStep * column);
        float top = (m_box.y - line.width) * Share(m_style.down);
        for (int i = line.first; i < line.end; ++i) {
            Letter& letter = m_letters[i];
            // Half the letter's own advance to the left, so that narrow and wide letters share one
            // middle line.
            letter.pen = {middle - size * Font::Advance(letter.code, m_style.bold) / 2,
                          top + size * (StepInColumn / 2 + BaselineBelowMiddle)};
            top += letter.width;
        }
    }
}

Rect TextLayout::Caret(int character) const {
    const float height = m_style.size * LineHeight;
    if (m_lines.empty()) return {0, 0, 0, height};
    character = std::clamp(character, 0, int(m_letters.size()));
    // A number equal to a line's end belongs to the next line. The search leaves out the last
    // line, which is thus the answer when no other fits.
    const Line& line = *std::find_if(m_lines.begin(), m_lines.end() - 1, [&](auto& l) { return character < l.end; });
    float x = line.corner.x + (line.first == 0 ? Indent() : 0);
    for (int i = line.first; i < character; ++i) x += m_letters[i].width;
    return {x, line.corner.y, 0, height};
}

int TextLayout::CharacterAt(Vec2 point) const {
    if (m_lines.empty()) return 0;
    const float row = std::clamp((point.y - m_bounds.y) / (m_style.size * LineHeight), 0.0f, LineCount() - 1.0f);
    // Size 0 can make `row` not a number; that fails the comparison too and gives the first line.
    const Line& line = m_lines[row > 0 ? int(row) : 0];
    // After the last letter of a broken line the caret would stand on the next one.
    const int last = &line == &m_lines.back() ? line.end : line.end - 1;
    // Moves past each letter whose middle lies left of the point, so a click on a letter's right
    // half puts the caret after it.
    int character = line.first;
    while (character < last && point.x > m_letters[character].pen.x + m_letters[character].width / 2) ++character;
    return character;
}
