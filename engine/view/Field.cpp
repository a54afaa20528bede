/*
 * Lets text be typed, selected and edited, with an input method too. DeliverKeys hands the step's
 * strokes to the one focused field and tells Input where its caret stands; Take turns a stroke
 * into an edit or a caret move. m_edit holds the characters and the selection, m_text the text as
 * last reported, m_composing what is not yet settled. Edits end in ReportChange and caret moves in
 * Reveal, which also rebuilds the text with the composed part in it, so a change of m_edit without
 * either could leave a stale display.
 */
#include "engine/view/Field.h"

#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"

#include <algorithm>
#include <utility>

namespace {

// In canvas units.
constexpr float SidePadding = 14, TopPadding = 8, CaretWidth = 2;
constexpr double BlinkSeconds = 1;
constexpr Color SelectionColor = Palette::Bronze2.WithAlpha(0.55f);

Ref<Field> g_focused;
std::vector<Key> g_taken; // in this step

// Input methods give digits in their wide form. A year before Christ is also written 前299.
char32_t Narrowed(char32_t character) {
    if (character == U'前') return U'-';
    // The wide forms lie in the order of ASCII: '３' is 0xFF13, and less 0xFF01 plus 0x21 that
    // gives 0x33, '3'.
    return character >= U'！' && character <= U'～' ? character - U'！' + U'!' : character;
}

std::u32string AsInteger(std::u32string_view typed, const TextEdit& edit) {
    if (edit.First() == 0 && edit.Characters().substr(edit.End()).starts_with(U'-')) return {}; // before the sign
    std::u32string kept;
    for (char32_t wide : typed) {
        const char32_t character = Narrowed(wide);
        // A minus counts just as the first character of the text: "-1-2" typed at the start
        // becomes "-12", and typed further in "12".
        if ((character >= U'0' && character <= U'9') || (character == U'-' && edit.First() == 0 && kept.empty()))
            kept += character;
    }
    return kept;
}

} // namespace

Field* Field::Focused() {
    return g_focused.Get();
}

void Field::Focus() {
    if (!HasFocus()) Input::EndTyping(); // what was being composed belongs to the other
    g_focused = this;
    m_edit.SelectAll();
    Reveal();
}

void Field::Blur() {
    if (HasFocus()) g_focused = {};
}

void Field::FinishComposing() {
    // Emptied first, since Insert leads to Reveal, which would else show the composed text twice.
    const std::string composed = std::exchange(m_composing, {});
    if (composed.empty()) return;
    Input::EndTyping();
    Insert(composed);
}

void Field::SetText(std::string_view text) {
    if (m_text == text) return;
    m_edit.Set(ToCharacters(text));
    ReportChange();
}

void Field::SetTextSilently(std::string_view text) {
    if (m_text == text) return;
    m_edit.Set(ToCharacters(text));
    // Set here, so that a later ReportChange does not take this text for a change and call
    // OnChanged.
    m_text = text;
    Reveal();
}

void Field::ReportChange() {
    const std::string text = ToUtf8(m_edit.Characters());
    // m_text is new before OnChanged runs, so a handler that sets the same text again returns from
    // SetText at once.
    const bool changed = std::exchange(m_text, text) != text;
    Reveal();
    if (changed) OnChanged(text);
}

void Field::DeliverKeys() {
    const Ref<Field> field = g_focused;
    if (field && !(field->Interactable && field->Area().IsListening())) field->Blur();
    g_taken.clear();
    for (const Stroke& stroke : Input::Strokes()) {
        // Asked anew for each stroke, since Take can run handlers that move or drop the focus.
        if (!g_focused || !g_focused->Wants(stroke)) continue;
        if (Views::Look(g_focused->Owner()).reach == Views::Reach::Covered) continue;
        g_taken.push_back(stroke.key);
        g_focused->Take(stroke);
    }
    // Beneath a dialog an input method would take the letters that answer it.
    const bool isCovered = g_focused && !Views::IsWithinReach(g_focused->Owner());
    if (isCovered) g_focused->FinishComposing();
    if (!g_focused || isCovered) return Input::EndTyping();

    Field& focused = *g_focused;
    if (focused.m_composing != Input::Composing()) {
        focused.m_composing = Input::Composing();
        focused.Reveal();
    }
    const Rect area = focused.TextArea();
    // The caret is given in the layout's own coordinates: the corner of the text area and the
    // shift bring it to the box, ToCanvas to the canvas.
    const Affine toCanvas = focused.Area().ToCanvas() * Affine::Move(Vec2{area.x, area.y} - focused.m_shift);
    Input::BeginTyping(toCanvas.Bounds(focused.Caret()));
}

bool Field::HasTaken(Key key) {
    return std::ranges::count(g_taken, key) > 0;
}

// The others lead out of the field.
bool Field::Wants(const Stroke& stroke) const {
    if (stroke.alt) return false; // Alt and Enter switch to the full screen
    switch (stroke.key) {
    case Key::Escape:
    case Key::Tab:
    case Key::PageUp:
    case Key::PageDown: return false;
    case Key::Up:
    case Key::Down: return Lines > 1;
    case Key::Enter: return Lines > 1 || OnSubmit;
    default: return !IsOnGamepad(stroke.key);
    }
}

void Field::Take(const Stroke& stroke) {
    m_composing.clear();
    if (stroke.key == Key::None) return Insert(stroke.text);
    if (stroke.control) return TakeShortcut(stroke);
    const Rect caret = Caret();
    const float middle = caret.Middle().y;
    // With 2 to 5 selected, Left goes to 2 and Right to 5 instead of one step from the caret.
    const bool collapses = m_edit.HasSelection() && !stroke.shift;
    switch (stroke.key) {
    case Key::Left: return MoveCaret(collapses ? m_edit.First() : m_edit.Caret() - 1, stroke.shift);
    case Key::Right: return MoveCaret(collapses ? m_edit.End() : m_edit.Caret() + 1, stroke.shift);
    case Key::Up: return MoveCaretToPoint({caret.x, middle - caret.height}, stroke.shift);
    case Key::Down: return MoveCaretToPoint({caret.x, middle + caret.height}, stroke.shift);
    case Key::Home: return MoveCaretToPoint({0, middle}, stroke.shift);
    case Key::End: return MoveCaretToPoint({TextLayout::Endless, middle}, stroke.shift);
    case Key::Backspace:
    case Key::Delete: m_edit.Erase(stroke.key == Key::Delete ? 1 : -1); return ReportChange();
    case Key::Enter: return Lines > 1 ? Insert("\n") : void(OnSubmit());
    default: return;
    }
}

void Field::TakeShortcut(const Stroke& stroke) {
    switch (stroke.key) {
    case Key::A: return Focus();
    case Key::Home: return MoveCaret(0, stroke.shift);
    case Key::End: return MoveCaret(m_edit.Length(), stroke.shift);
    case Key::V: return Insert(Input::Clipboard());
    case Key::C:
    case Key::X:
        if (!m_edit.HasSelection()) return;
        Input::SetClipboard(ToUtf8(m_edit.Selection()));
        if (stroke.key == Key::X) m_edit.Replace({});
        return ReportChange();
    default: return;
    }
}

void Field::Insert(std::string_view text) {
    std::u32string typed = ToCharacters(text);
    // Strips control characters from pasted text too: "\r\n" becomes "\n" with several lines, and
    // nothing in a one-line field.
    std::erase_if(typed, [&](char32_t character) { return character < U' ' && !(character == U'\n' && Lines > 1); });
    if (Accepts == Type::Integer) typed = AsInteger(typed, m_edit);
    // Returning here keeps the selection, which Replace would have removed for nothing.
    if (typed.empty()) return;
    m_edit.Replace(typed);
    ReportChange();
}

void Field::MoveCaret(int character, bool selecting) {
    m_edit.MoveCaret(character, selecting);
    Reveal();
}

void Field::MoveCaretToPoint(Vec2 inLayout, bool selecting) {
    MoveCaret(Layout().CharacterAt(inLayout), selecting);
}

void Field::PointerDown(const PointerEvent& event) {
    // Comes before the focus moves, so that the fade starts from the picture without focus.
    Control::PointerDown(event);
    if (!Interactable) return;
    // Without focus the text was drawn unshifted, and the point is measured against what was seen.
    if (!HasFocus()) m_shift = {};
    Input::EndTyping();
    m_composing.clear();
    g_focused = this;
    // Needs the focus set above. It moves the caret to the point while selecting; the next line
    // drops that selection, so that a drag starts from here.
    Dragged(event);
    m_edit.MoveCaret(m_edit.Caret(), false);
}

void Field::Dragged(const PointerEvent& event) {
    const Rect area = TextArea();
    if (HasFocus()) MoveCaretToPoint(InDrawing(event.point) - Vec2{area.x, area.y} + m_shift, true);
}

void Field::Wheeled(Vec2 notches) {
    // One notch up goes back by two caret heights; the caret stays where it is, even out of sight.
    ShiftText(m_shift - Vec2{0, notches.y * 2 * Caret().height});
}

void Field::SetPicture(PicturePtr picture) {
    m_focusPicture = picture;
    Image::SetPicture(std::move(picture));
}

void Field::SetPictureNamed(std::string_view name) {
    m_focusPicture = FindWithEnding(name, {"-focus", "-normal"});
    Image::SetPicture(FindWithEnding(name, {"-normal"}));
}

Image::Look Field::CurrentLook() const {
    return {HasFocus() ? m_focusPicture : GetPicture(), Plate};
}

Rect Field::TextArea() const {
    const Vec2 size = DrawingSize();
    const float top = Lines > 1 ? TopPadding : 0;
    // A drawing of 300 by 50 leaves 272 by 50 for one line, which the layout centres, and 272 by
    // 34 for several.
    return {SidePadding, top, size.x - 2 * SidePadding, size.y - 2 * top};
}

// With the focus it holds all the text, and what is being composed in place of the selection; without, what fits.
const TextLayout& Field::Layout() {
    const bool editing = HasFocus();
    const Rect area = TextArea();
    // m_withComposing is as Reveal last built it, so Reveal has to run after m_composing gets new
    // text.
    m_layout.Set(editing && !m_composing.empty() ? m_withComposing
                 : m_text.empty() && !editing    ? Hint
                                                 : m_text,
                 {.size = TextSize * Area().Unit(),
                  .tags = false,
                  .wrap = Lines > 1 || !editing,
                  .mostLines = editing ? 0 : Lines,
                  .shrinks = false, // it is typed at one size
                  .down = Lines > 1 ? Align::Start : Align::Middle},
                 {area.width, area.height});
    return m_layout;
}

Rect Field::Caret() {
    const int afterSelection = m_edit.Length() - m_edit.End();
    // Counted from the end: "abcdef" with "cd" selected and "xyz" being composed is laid out as
    // "abxyzef", so the caret is at 7 - 2 = 5, after the "z".
    return Layout().Caret(m_composing.empty() ? m_edit.Caret() : Layout().CharacterCount() - afterSelection);
}

// After every change: the caret is lit and in sight.
void Field::Reveal() {
    if (!HasFocus()) return;
    m_touchedAt = Time::Now(Clock::Real);
    const std::u32string_view characters = m_edit.Characters();
    m_withComposing =
        ToUtf8(characters.substr(0, m_edit.First())) + m_composing + ToUtf8(characters.substr(m_edit.End()));
    const Rect caret = Caret(), area = TextArea();
    // In an area 200 wide a caret at 250 moves a shift of 0 to 50; a caret at 30 then moves it
    // back to 30.
    ShiftText({std::min(std::max(m_shift.x, caret.x - area.width), caret.x),
               std::min(std::max(m_shift.y, caret.y + caret.height - area.height), caret.y)});
}

void Field::ShiftText(Vec2 shift) {
    const Rect lines = Layout().Bounds(), area = TextArea();
    // Text smaller than its area makes the upper limit negative; max is applied last, so the shift
    // is then 0.
    const auto within = [](float way, float most) { return std::max(0.0f, std::min(way, most)); };
    m_shift = Lines > 1 ? Vec2{0, within(shift.y, lines.height - area.height)}
                        : Vec2{within(shift.x, lines.width - area.width), 0};
}

void Field::Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) {
    Control::Draw(canvas, size, around, blend);
    const Rect area = TextArea();
    const Vec2 corner = Vec2{area.x, area.y} - (HasFocus() ? m_shift : Vec2{});
    if (HasFocus()) {
        // Wider by the caret on either side, which would else be cut at the edges.
        canvas.Clip({area.x - CaretWidth, area.y, area.width + 2 * CaretWidth, area.height});
        DrawMarks(canvas, corner);
    }
    const bool isHint = m_text.empty() && !HasFocus();
    canvas.Draw(Layout(), corner, isHint || !Interactable ? Palette::Ink3 : TextColor);
}

// Selection, the line under what is being composed, and caret.
void Field::DrawMarks(Canvas& canvas, Vec2 corner) {
    const TextLayout& layout = Layout();
    // With the example in Caret this is 4 + 7 - 6 = 5, so the letters 2 to 4, the "xyz", get their
    // line.
    const int end = m_edit.End() + layout.CharacterCount() - m_edit.Length();
    for (const TextLayout::Letter& letter : layout.Letters()) {
        if (letter.character < m_edit.First() || letter.character >= end) continue;
        const Rect line = layout.Caret(letter.character);
        const Rect box{corner.x + letter.pen.x, corner.y + line.y, letter.width, line.height};
        if (m_composing.empty())
            canvas.Fill(box, SelectionColor);
        else
            canvas.Fill({box.x, box.y + box.height - CaretWidth, box.width, CaretWidth}, TextColor);
    }
    // Lit for the first half second after Reveal, then dark for the next, and so on.
    if (std::fmod(Time::Now(Clock::Real) - m_touchedAt, BlinkSeconds) > BlinkSeconds / 2) return;
    const Rect caret = Caret();
    canvas.Fill({corner.x + caret.x - CaretWidth / 2, corner.y + caret.y, CaretWidth, caret.height}, Palette::Cinnabar);
}
