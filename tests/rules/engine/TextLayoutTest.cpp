/*
 * Checks how text is broken into lines, coloured, measured, aligned and mapped to caret places,
 * from numbers alone and without drawing. A layout is filled by Set and then asked for its
 * letters, bounds or carets, while Measure needs no layout object. Line breaks and spaces count as
 * letters and keep their index, which the tests on positions and carets rely on.
 */
#include "engine/draw/TextLayout.h"

#include "engine/Strings.h"
#include "tests/rules/engine/Frames.h"

namespace {

// At this size a Chinese character is 10 wide and a line 14 high.
constexpr float Size = 10;

// The visible letters, with "|" between the lines.
std::string Lines(std::string_view text, TextStyle style, float width) {
    TextLayout layout;
    layout.Set(text, style, {width, 0});
    std::u32string shown;
    float baseline = layout.Letters().at(0).pen.y;
    for (const auto& letter : layout.Letters()) {
        for (; baseline < letter.pen.y - 1; baseline += Size * TextLayout::LineHeight) shown += '|';
        if (letter.code > ' ') shown += letter.code;
    }
    return ToUtf8(shown);
}

// Closing marks may not begin a line nor an opening one end it, so a neighbour moves along: in a
// width of 30, 齐 goes down with its comma though it would fit above. Numbers and words stay whole
// unless longer than a line, and a line takes one character however narrow it is. With mostLines,
// seven characters fit two lines of 30 by standing four to a line, narrower than 10 each; ten are
// cut with an ellipsis.
TEST(TextLayout, BreaksLinesAsChineseIsSet) {
    const struct {
        const char* text;
        float width;
        const char* lines;
        int mostLines = 0;
    } cases[] = {
        {"秦楚齐燕赵魏韩", 30, "秦楚齐|燕赵魏|韩"},
        {"秦楚齐，燕赵。", 30, "秦楚|齐，燕|赵。"},
        {"秦楚《史记》", 30, "秦楚|《史|记》"},
        {"秦楚齐燕赵。\n魏韩卫鲁宋", 50, "秦楚齐|燕赵。|魏韩卫鲁宋"},
        {"秦楚齐燕赵魏韩卫鲁", 40, "秦楚齐燕|赵魏韩|卫鲁"},
        {"兵力12345人", 40, "兵力|12345人"},
        {"one two three", 40, "onetwo|three"},
        {"0000000000", 25, "0000|0000|00"},
        {"秦\r\n\n楚", 100, "秦||楚"},
        {"秦楚", 1, "秦|楚"},
        {"秦<color=red>楚齐</color>燕", 30, "秦楚齐|燕"},
        {"秦楚齐燕赵魏韩", 30, "秦楚齐燕|赵魏韩", 2},
        {"秦楚齐燕赵魏韩卫鲁宋", 30, "秦楚齐|燕赵…", 2},
        {"秦\n楚", 30, "秦…", 1},
        {"秦楚齐", 30, "秦楚齐", 1},
        {"<color=red</color>", 500, "<color=red</color>"},
        {"得戟, 甲,3车: 5!", 500, "得戟，甲，3车：5!"},
        {"3,500; 12:30, ok!", 500, "3,500;12:30,ok!"},
        {"得金币5个!, 获得甲；入库！,", 500, "得金币5个，获得甲；入库，"}, // two sentences put together
        {"不！王 拒绝", 50, "不！王拒绝"},                                 // nothing parts a name from its sentence,
        {"秦 楚", 20, "秦|楚"},                                            // but one from another
    };
    for (const auto& [text, width, lines, mostLines] : cases)
        EXPECT_EQ(Lines(text, {.size = Size, .mostLines = mostLines}, width), lines);

    const TextStyle centred{.size = Size, .across = Align::Middle};
    // Centred text prefers to break after a mark, a full stop before a comma, even where more
    // would fit: seven characters have room here, but the line ends after five.
    EXPECT_EQ(Lines("秦楚齐燕。赵魏韩。", centred, 70), "秦楚齐燕。|赵魏韩。");
    EXPECT_EQ(Lines("秦楚，齐燕。赵，魏韩。", centred, 90), "秦楚，齐燕。|赵，魏韩。");
    EXPECT_EQ(Lines("秦，楚齐燕赵魏韩卫。", centred, 70), "秦，楚齐燕赵魏|韩卫。") << "the first line would be short";
    // Breaking after the comma would leave seven characters for a line of six, so the first line
    // is filled instead.
    EXPECT_EQ(Lines("秦楚齐，燕赵魏韩卫鲁。", centred, 60), "秦楚齐，燕赵|魏韩卫鲁。") << "there would be three lines";

    EXPECT_EQ(Lines("<color=red>秦", {.size = Size, .tags = false, .wrap = false}, 10), "<color=red>秦");
}

TEST(TextLayout, TagsNestAndDoNotCountAsCharacters) {
    TextLayout layout;
    layout.Set("甲<color=red>乙<color=#0000ff>丙</color><color=puce>丁</color></color>戊", {}, {500, 50});
    std::vector<std::optional<Color>> colors;
    for (const auto& letter : layout.Letters()) colors.push_back(letter.color);
    const auto red = Color::Parse("red");
    // A closing tag brings back the colour around it. An unknown colour changes nothing, so 丁
    // stays red, yet its tags are still taken out of the text.
    EXPECT_THAT(colors, testing::ElementsAre(std::nullopt, red, Color::Hex(0xFF), red, std::nullopt));
    EXPECT_EQ(layout.CharacterCount(), 5);
}

TEST(TextLayout, MeasuresTheBoxThatHoldsIt) {
    const auto measure = [](const char* text, TextStyle style, float room = TextLayout::Endless) {
        const Vec2 size = TextLayout::Measure(text, style, room);
        return Rect{0, 0, size.x, size.y};
    };
    // Even empty text is one line high, and a line break at the end opens another line.
    EXPECT_THAT(measure("", {Size}), IsBox(Rect{0, 0, 0, 14}, 0.01f));
    EXPECT_THAT(measure("秦楚齐\n", {Size}), IsBox(Rect{0, 0, 30, 28}, 0.01f));
    // The width is that of the longest line, 20, and not the room of 25.
    EXPECT_THAT(measure("秦楚齐", {Size}, 25), IsBox(Rect{0, 0, 20, 28}, 0.01f));
    EXPECT_THAT(measure("秦", {.size = Size, .icon = Picture::StandIn()}), IsBox(Rect{0, 0, 25, 14}, 0.01f));
    // For columns the room limits the height: two characters of 11.5 fill 23 and the third starts
    // a second column.
    EXPECT_THAT(measure("秦楚齐", {.size = Size, .vertical = true}, 23), IsBox(Rect{0, 0, 25, 23}, 0.01f));
}

TEST(TextLayout, AlignsRowsAndRunsColumnsFromTheRight) {
    TextLayout layout;
    layout.Set("秦楚\n齐", {.size = Size, .across = Align::End, .down = Align::End}, {100, 50});
    EXPECT_THAT(layout.Bounds(), IsBox(Rect{80, 22, 20, 28}, 0.01f));
    // The line break is letter 2, so 齐 is letter 3. Its line begins at 22 + 14 = 36, and the pen
    // stands on the baseline 10.6 below.
    EXPECT_LT((layout.Letters()[3].pen - Vec2{90, 46.6f}).Length(), 0.01f);

    layout.Set("秦楚齐", {.size = Size, .vertical = true, .down = Align::Start}, {100, 23});
    const auto& letters = layout.Letters();
    EXPECT_LT((letters[1].pen - letters[0].pen - Vec2{0, 11.5f}).Length(), 0.01f);
    EXPECT_LT((letters[2].pen - letters[0].pen - Vec2{-13, 0}).Length(), 0.01f);
}

TEST(TextLayout, CaretsAndClicksAgree) {
    TextLayout layout;
    layout.Set("秦楚 ab\n\n齐燕赵魏韩\n", {.size = Size, .down = Align::Start}, {40, 100});
    // Counts up to and including the last place, behind the final line break, where typing would
    // go on.
    for (int i = 0; i <= layout.CharacterCount(); ++i) EXPECT_EQ(layout.CharacterAt(layout.Caret(i).Middle()), i);
    // Characters 5 and 6 are the line breaks, so 8 stands behind 齐 on the third line: one
    // character in, two lines down.
    EXPECT_THAT(layout.Caret(8), IsBox(Rect{10, 28, 0, 14}, 0.01f));
    // Clicks outside go to the nearest line and its nearest end: above and to the right is the end
    // of the first line, before its break.
    EXPECT_EQ(layout.CharacterAt({500, -50}), 5);
    EXPECT_EQ(layout.CharacterAt({-5, 500}), layout.CharacterCount());
}

} // namespace
