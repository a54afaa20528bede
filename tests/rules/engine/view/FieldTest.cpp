/*
 * Types, clicks and composes into a text field as a player would, and checks its text, its caret
 * and who gets the keys. Each test starts from a field that a tap has given the focus. Keys and
 * text go in through the shared Input, which also holds the clipboard and tells where typing takes
 * place; that answer is empty when no field listens. Expected caret places follow from the text's
 * start at 14 and its 20 units a character.
 */
#include "engine/view/Field.h"

#include "tests/rules/engine/view/ViewFixture.h"

#include <SDL_events.h>

namespace {

// Its text begins at x 14; a character is 20 wide, a line 28 high.
class Fields : public ViewFixture {
protected:
    // The attributes are pasted into the tag as they are, so they must be valid markup. The tap is
    // what gives the field the focus.
    Field& Focused(const std::string& attributes = "") {
        Show(R"(<View><Field name="it" size="20" left="0" width="228" top="0" height="72" )" + attributes +
             "/></View>");
        Tap("it");
        return The<Field>("it");
    }

    // Feeds what an input method shows before it commits. The copy adds no end mark and relies on
    // the zeros around it, so the text must be shorter than the event's buffer.
    static void Compose(std::string_view text) {
        SDL_Event event{.edit = {.type = SDL_TEXTEDITING}};
        text.copy(event.edit.text, text.size());
        Input::Feed(event);
        Step();
    }
};

} // namespace

TEST_F(Fields, EditByWholeCharacters) {
    Field& field = Focused();
    int changes = 0, submits = 0;
    field.OnChanged = [&] { ++changes; };
    field.OnSubmit = [&] { ++submits; };
    Type("白起将");
    Hit({Key::Left});
    Hit({Key::Backspace});
    Hit({Key::Home});
    // At the very start there is nothing to remove, so this must not count as a change.
    Hit({Key::Backspace});
    Hit({Key::Delete});
    Type("大");
    Hit({.key = Key::Enter, .alt = true}); // the full screen
    EXPECT_EQ(submits, 0);
    Hit({Key::Enter});
    EXPECT_EQ(field.GetText(), "大将");
    // Three typed characters, one Backspace, one Delete and one more character: 3 + 1 + 1 + 1.
    EXPECT_EQ(changes, 6);
    EXPECT_EQ(submits, 1);

    field.SetTextSilently("秦");
    field.SetText("楚");
    EXPECT_EQ(changes, 7);
}

TEST_F(Fields, SelectCutAndPaste) {
    Field& field = Focused();
    field.SetText("一二三四五");
    // Carets stand at 14, 34, 54 and 74, so 35 and 75 are nearest to places 1 and 3, and the drag
    // selects 二三.
    Down({35, 36});
    MoveTo({75, 36});
    Up();
    Hit({.key = Key::X, .control = true});
    EXPECT_EQ(field.GetText(), "一四五");
    Hit({.key = Key::End, .shift = true});
    Hit({.key = Key::V, .control = true});
    // The caret stayed where the cut was made, so Shift and End select 四五, which the paste
    // replaces.
    EXPECT_EQ(field.GetText(), "一二三");

    Input::SetClipboard("六\r\n七");
    Hit({.key = Key::A, .control = true});
    Hit({.key = Key::V, .control = true});
    // A field of one line drops line breaks from what is pasted.
    EXPECT_EQ(field.GetText(), "六七");
}

TEST_F(Fields, AnIntegerTakesDigitsAndOneSign) {
    Field& field = Focused(R"(type="integer")");
    Type("-1a-２.3");
    Hit({Key::Home});
    Type("9-");
    // The wide ２ becomes a plain 2, while the letter, the point and the later minus are dropped.
    // At the start, neither a digit before the sign nor a second sign gets in.
    EXPECT_EQ(field.GetText(), "-123");
}

TEST_F(Fields, SeveralLines) {
    Field& field = Focused(R"(lines="2")");
    Type("一二");
    // With several lines Enter breaks the line instead of submitting.
    Hit({Key::Enter});
    Type("三");
    Hit({Key::Up});
    Type("〇");
    EXPECT_EQ(field.GetText(), "一〇二\n三");
}

TEST_F(Fields, KeepTheCaretInSight) {
    for (const char* attributes : {"", R"(lines="2")"}) {
        Focused(attributes);
        for (int i = 0; i < 5; ++i) Type("一二三四五六七八九十");
        // Fifty characters are far more than 228 units hold, so the text must have scrolled for
        // the caret to be inside.
        EXPECT_TRUE(RectOf("it").Contains(Input::TypingAt()->Middle())) << attributes;
    }
}

TEST_F(Fields, ShowWhatAnInputMethodComposes) {
    Field& field = Focused();
    Type("白");
    EXPECT_EQ(Input::TypingAt()->x, 34);
    Compose("qi");
    Hit({Key::Backspace});
    EXPECT_EQ(field.GetText(), "白") << "keys belong to the input method meanwhile";
    // The caret moves behind the composed letters though the text does not hold them yet.
    EXPECT_GT(Input::TypingAt()->x, 44);
    EXPECT_EQ(ColorAt({38, 49}), Palette::Ink1) << "underlined";
    Type("起");
    EXPECT_EQ(field.GetText(), "白起");
    EXPECT_EQ(Input::TypingAt()->x, 54);

    Compose("将");
    TapAt(Middle);
    EXPECT_EQ(field.GetText(), "白起将") << "a tap elsewhere must not drop what the player saw there";

    Show(R"(<View><Scroll width="200" height="200"><Button/></Scroll></View>)");
    // Gives the field the focus again; the new view is not solid, so the tap gets through beside
    // its list.
    TapAt({200, 36});
    Compose("军");
    TapAt(Middle);
    EXPECT_EQ(field.GetText(), "白起将军") << "nor one on a list";
}

TEST_F(Fields, LoseTheFocusToATapElsewhereOrByHiding) {
    Field& field = Focused();
    TapAt(Middle);
    Type("一");
    Tap("it");
    field.Owner().SetActive(false);
    Type("二");
    // Neither character arrived: the first came after a tap outside, the second after the field
    // was hidden.
    EXPECT_EQ(field.GetText(), "");
    EXPECT_FALSE(Input::TypingAt());
}

TEST_F(Fields, TakeNoKeysBeneathADialog) {
    Field& field = Focused();
    Object& dialog = Show(R"(<View order="message" solid="true"/>)");
    Type("一");
    EXPECT_FALSE(Input::TypingAt()) << "an input method would take them";
    dialog.Destroy();
    // No new tap is needed: the field kept its focus under the dialog and only went without keys.
    Type("二");
    EXPECT_EQ(field.GetText(), "二");
}
