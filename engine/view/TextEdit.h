/*
 * Holds a text being edited, with a caret and an anchor; what lies between them is the selection,
 * in whichever order they stand. Both stay within 0 and Length(), because changes to the text end
 * in MoveCaret, which clamps the caret and brings the anchor along.
 */
#pragma once
#include <algorithm>
#include <string>

// A text with a caret and a selection, counted in characters.
class TextEdit {
public:
    const std::u32string& Characters() const { return m_characters; }
    int Length() const { return int(m_characters.size()); }
    int Caret() const { return m_caret; }
    int First() const { return std::min(m_caret, m_anchor); } // of the selection
    int End() const { return std::max(m_caret, m_anchor); }
    bool HasSelection() const { return m_caret != m_anchor; }
    std::u32string Selection() const { return m_characters.substr(First(), End() - First()); }

    void Set(std::u32string characters) {
        m_characters = std::move(characters);
        MoveCaret(Length(), false);
    }

    void MoveCaret(int character, bool selecting) {
        m_caret = std::clamp(character, 0, Length());
        if (!selecting) m_anchor = m_caret;
    }

    void SelectAll() {
        m_anchor = 0;
        m_caret = Length();
    }

    // The selection.
    void Replace(std::u32string_view characters) {
        // Read before the text changes. Typing "x" over characters 2 to 5 leaves the caret at 3.
        const int first = First();
        m_characters.replace(first, End() - first, characters);
        MoveCaret(first + int(characters.size()), false);
    }

    // The selection, or else the character on that side: -1 or 1.
    void Erase(int side) {
        // Selects the neighbour first. At the edge of the text the clamp leaves the selection
        // empty, and nothing is erased.
        if (!HasSelection()) MoveCaret(m_caret + side, true);
        Replace({});
    }

private:
    std::u32string m_characters;
    int m_caret = 0, m_anchor = 0;
};
