/*
 * Builds small templates from XML and checks where their boxes land on the 1920 by 1080 canvas,
 * how they react to code and resizing, and in what order they are drawn. Show builds a view under
 * the root, and RectOf, Element and The then look names up in the view shown last. Canvas
 * rectangles count y downwards from the top left corner, whereas Position counts y upwards from
 * the parent's middle.
 */
#include "engine/view/Slider.h"
#include "engine/view/Text.h"
#include "tests/rules/engine/view/ViewFixture.h"

using Layout = ViewFixture;

TEST_F(Layout, PlacesEachAxisByItsRule) {
    AddPicture("mark", Red, {40, 20});
    // The parent's middle is (300, 200). With x="20" y="10" and pivot="0 1" the box has its top
    // left corner at (320, 190), since y goes up. A scale of -1 flips the box about its pivot, so
    // it reaches from 200 up to 170. The last case has no size and takes the picture's 40 by 20.
    const std::pair<std::string, Rect> cases[] = {
        {R"()", {100, 100, 400, 200}},
        {R"(left="10" width="50" top="20" height="30")", {110, 120, 50, 30}},
        {R"(right="10" width="50" bottom="20" height="30")", {440, 250, 50, 30}},
        {R"(left="10" right="30" top="5" bottom="15")", {110, 105, 360, 180}},
        {R"(width="50" height="30")", {275, 185, 50, 30}},
        {R"(x="20" y="10" width="50" height="30")", {295, 175, 50, 30}},
        {R"(x="20" y="10" width="50" height="30" pivot="0 1")", {320, 190, 50, 30}},
        {R"(width="50" height="30" scale="2 -1" pivot="0 1")", {300, 170, 100, 30}},
        {R"(right="0" y="0")", {460, 190, 40, 20}},
    };
    for (const auto& [attributes, expected] : cases) {
        Show(R"(<View><Group left="100" top="100" width="400" height="200"><Image name="it" picture="mark" )" +
             attributes + "/></Group></View>");
        EXPECT_EQ(RectOf("it"), expected) << attributes;
    }
}

TEST_F(Layout, CountsInTheUnitsOfItsSpace) {
    // A small unit is 2.25 canvas units and a medium one 1.5. An element's own x and width count
    // in its parent's space, so "a" is 40 * 2.25 = 90 wide, and its child "b" is 20 * 1.5 = 30
    // wide.
    Show(R"(<View space="small">
              <Group name="a" x="100" width="40" height="20" space="medium"><Group name="b" left="10" width="20"/></Group>
            </View>)");
    EXPECT_EQ(RectOf("a"), (Rect{1140, 517.5f, 90, 45}));
    EXPECT_EQ(RectOf("b"), (Rect{1155, 517.5f, 30, 45}));
    EXPECT_EQ(The<Box>("b").Size(), (Vec2{20, 30}));
    EXPECT_EQ(The<Box>("a").FromCanvas({1200, 510}), (Vec2{10, 20}));

    Element("a").Parent()->SetPosition({0, -100});
    EXPECT_EQ(RectOf("a").y, 517.5f + 225) << "a view slides in its own units";
}

TEST_F(Layout, CodeMayMoveWhatKeepsToAnEdge) {
    Show(R"(<View><Group name="it" right="20" width="100" top="40" height="100"/></View>)");
    // Half the canvas less the gap and half the width: 960 - 20 - 50 = 890, and upwards 540 - 40 -
    // 50 = 450.
    EXPECT_EQ(Element("it").Position(), (Vec3{890, 450}));

    Element("it").SetPosition({800, 450});
    EXPECT_EQ(RectOf("it").x, 1710);
    // The move left 1920 - 1810 = 110 to the right edge, and the wider canvas keeps that: 2400 -
    // 110 - 100 = 2190.
    Window::Resize(2400, 1080);
    EXPECT_EQ(RectOf("it").x, 2190) << "as far from its edge as before";
}

TEST_F(Layout, ANewSizeKeepsTheEdgeOrElseTheOrigin) {
    Show(R"(<View><Group width="400" height="200">
              <Group name="edge" top="10" height="50"><Group name="inner" bottom="0" height="10"/></Group>
              <Group name="stretched" pivot="0.5 1"/>
            </Group></View>)");
    // "edge" keeps its top at 450 and grows downwards, and "inner" follows the new bottom: -75 + 5
    // = -70. "stretched" names no edge, so its origin, here the top, stays at 440.
    The<Box>("edge").SetHeight(150);
    EXPECT_EQ(Element("inner").Position().y, -70);
    EXPECT_EQ(RectOf("edge"), (Rect{760, 450, 400, 150}));
    The<Box>("stretched").SetHeight(1000);
    EXPECT_EQ(RectOf("stretched"), (Rect{760, 440, 400, 1000}));
}

TEST_F(Layout, ATextWithoutASizeIsAsLargeAsItIsDrawn) {
    Show(
        R"(<View><Text name="it" text="白起" size="20" right="0" top="0"/><Text name="wide" size="20" width="60"/></View>)");
    EXPECT_EQ(RectOf("it"), (Rect{1880, 0, 40, 28}));
    // Tags take up no room: the longer line has three characters of 20, and two lines of 28 make
    // 56.
    The<Text>("it").SetText("<color=red>司马错</color>\n秦");
    EXPECT_EQ(RectOf("it"), (Rect{1860, 0, 60, 56}));

    The<Text>("wide").SetText("一二三四五六七");
    // A width of 60 holds three characters of 20, so seven need three lines.
    EXPECT_FLOAT_EQ(The<Text>("wide").PreferredHeight(), 3 * 28);
}

TEST_F(Layout, APartTakesValuesAndKeepsItsOwnUnits) {
    AddText("parts/Stat", R"(<View width="180" height="45">
                               <Text name="label" text="{label}：{unit=点}" left="0" width="90"/>
                             </View>)");
    // The part counts in canvas units although the view around it is small, while "over", written
    // in that view, counts in small ones: 4 * 2.25 = 9. The unit is not given, so its default from
    // the braces is used.
    Show(R"(<View space="small">
              <Use view="parts/Stat" name="stat" label="武力" left="0" top="0"><Group name="over" left="4" width="4"/></Use>
            </View>)");
    EXPECT_EQ(The<Text>("label").GetText(), "武力：点");
    EXPECT_EQ(RectOf("stat"), (Rect{0, 0, 180, 45}));
    EXPECT_EQ(RectOf("label"), (Rect{0, 0, 90, 45}));
    EXPECT_EQ(RectOf("over"), (Rect{9, 0, 9, 45}));
}

TEST_F(Layout, ATwinIsMirroredAndGetsItsSuffix) {
    AddText("parts/Gauge", R"(<View><Slider field="m_hp" x="10" width="20"/></View>)");
    AddText("parts/Side",
            R"(<View width="400"><Text field="m_name" left="10" width="90"/><Use view="parts/Gauge"/></View>)");
    // The suffix is added to the field names so that both twins can be found. In the flipped one
    // left="10" becomes a gap on the right: 1920 - 10 - 90 = 1820.
    Show(
        R"(<View><Use view="parts/Side" suffix="L" left="0"/><Use view="parts/Side" suffix="R" flip="true" right="0"/></View>)");
    EXPECT_EQ(RectOf("m_nameL").x, 10);
    EXPECT_EQ(RectOf("m_nameR").x, 1820);
    EXPECT_EQ(The<Text>("m_nameL").Style.across, Align::Start);
    EXPECT_EQ(The<Text>("m_nameR").Style.across, Align::End);
    EXPECT_EQ(Element("m_hpR").Position().x, -10);
    EXPECT_TRUE(The<Slider>("m_hpR").FromRight);
}

TEST_F(Layout, DrawsByOrderThenByAge) {
    // The message is shown first and still lies on top, because order goes before age. The nested
    // "fade" group likewise rises above screens that are shown after its own view.
    Object& message = Show(R"(<View order="message"><Image color="#FF0000" width="10"/></View>)");
    Show(R"(<View order="screen"><Group order="fade"><Image color="#00FF00" x="100" width="10"/></Group></View>)");
    Show(R"(<View order="screen"><Image color="#FFFFFF"/></View>)");
    Show(R"(<View order="screen"><Image color="#0000FF"/></View>)");
    EXPECT_EQ(ColorAt(Middle), Red);
    EXPECT_EQ(ColorAt({1060, 540}), Green);
    EXPECT_EQ(ColorAt({10, 10}), Blue);

    message.Get<Box>()->Alpha = 0.5f;
    // What lies beneath is the blue view, which has no red of its own, so half the alpha gives
    // half the red.
    EXPECT_NEAR(ColorAt(Middle).r, 0.5f, 0.01f);
}

TEST_F(Layout, ShowsWhatMovesOnItsWay) {
    Show(R"(<View><Image name="it" color="#FF0000" width="10"/></View>)");
    Element("it").MoveTo({100, 0});
    // Halfway through the move of 100 the image is drawn at 960 + 50.
    EXPECT_EQ(Drawn(0.5f).At(1010, 540), Red);
}
