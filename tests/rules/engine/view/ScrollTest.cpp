/*
 * Drives a scrolling list with wheel, drag, throw and bar, and checks its offset, its clicks and
 * what is drawn. The fixture shows a window 400 high over content 4000 high, so offsets run from 0
 * to 3600. Input goes in through the fixture's hand and takes effect when a step is run; gliding
 * needs several of them.
 */
#include "engine/view/Scroll.h"

#include "engine/view/Button.h"
#include "engine/view/ScrollBar.h"
#include "tests/rules/engine/view/ViewFixture.h"

namespace {

// The window reaches from y 340 to 740, its bar from x 1164 to 1184.
class Scrolling : public ViewFixture {
protected:
    Scrolling() {
        Show(R"(<View><Scroll name="window" width="400" height="400" bar="true">
                  <Content name="content" height="4000"><Button name="row" color="#FF0000" top="0" height="1000"/></Content>
                </Scroll></View>)");
        scroll = The<Scroll>("window");
        The<Button>("row").OnClick = [this] { ++clicks; };
        Step();
    }

    void Wheel(float notches) {
        Input::FeedPointer(Middle);
        Input::FeedWheel(notches);
        Step();
    }

    // Stays with the list built by the constructor, even when a test shows another view of the
    // same names.
    Ref<Scroll> scroll;
    int clicks = 0;
};

} // namespace

TEST_F(Scrolling, CutsOffWhatLiesOutsideButNotItsBar) {
    EXPECT_EQ(Element("content").Position(), Vec3{});
    EXPECT_EQ(ColorAt({960, 739}), Red);
    EXPECT_NE(ColorAt({960, 740}), Red);
    EXPECT_EQ(ColorAt({1174, 540}), Palette::White);
}

TEST_F(Scrolling, TheWheelGlidesByWholeNotchesWithinTheRange) {
    // A notch is worth 120, and turning down gives negative notches. The second turn comes while
    // the first still glides, and they add up: 3 * 120 = 360. Turning back too far ends at 0.
    Wheel(-1);
    EXPECT_GT(scroll->Offset(), 0);
    Wheel(-2);
    Step(30);
    EXPECT_NEAR(scroll->Offset(), 360, 0.01f);
    Wheel(10);
    Step(30);
    EXPECT_NEAR(scroll->Offset(), 0, 0.01f);
}

TEST_F(Scrolling, ADragTakesTheClickAway) {
    Down(Middle);
    MoveTo({960, 535});
    Up();
    EXPECT_EQ(clicks, 1) << "a slip is no drag";

    Down(Middle);
    MoveTo({960, 440});
    EXPECT_NE(The<Button>("row").State(), ControlState::Pressed);
    // The hand rests before it lets go, so no speed is left for a throw and the offset stays at
    // the 100 it was dragged.
    Step(8);
    Up();
    Step(10);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(scroll->Offset(), 100) << "let go at rest, it stays";
}

TEST_F(Scrolling, AThrowGlidesOnUntilItIsCaught) {
    Down({960, 700});
    for (float y : {660, 620, 580}) MoveTo({960, y});
    Up();
    Step(5);
    const Object& content = Element("content");
    // The hand itself went only 120, so anything above 160 comes from gliding on.
    EXPECT_GT(scroll->Offset(), 160);
    EXPECT_LT(content.DrawnPosition(0.5f).y, content.Position().y);

    Down(Middle);
    const float caught = scroll->Offset();
    Step(5);
    EXPECT_EQ(scroll->Offset(), caught);
}

TEST_F(Scrolling, TheBarCanBeDraggedAndGoesWhenNothingScrolls) {
    Down({1174, 350});
    EXPECT_EQ(scroll->Offset(), 0);
    // Half of the 3600 comes from 178, so the thumb's whole way is 356. The hand is off the bar
    // sideways by then and still drags it.
    MoveTo({1300, 350 + 178});
    EXPECT_FLOAT_EQ(scroll->Offset(), 1800);
    Up();
    TapAt({1174, 735});
    EXPECT_EQ(scroll->Offset(), 3600);

    // Content lower than the window leaves nothing to scroll: the offset falls back to 0 and the
    // bar neither shows nor takes taps.
    The<Box>("content").SetHeight(300);
    Step();
    EXPECT_EQ(scroll->Offset(), 0);
    EXPECT_NE(ColorAt({1174, 540}), Palette::White);
    EXPECT_FALSE(Views::Covers({1174, 540}));
}

TEST_F(Scrolling, ReportsWhatCodeDoesToo) {
    std::vector<float> reported;
    scroll->OnScrolled = [&](Vec2 position) { reported.push_back(position.y); };
    // The offset is held to the range, hence 3600. Moving the content object directly counts as
    // scrolling too, and 900 of 3600 puts the bar at 0.25.
    scroll->SetOffset(9999);
    Element("content").SetPosition({0, 900});
    Step(2);
    EXPECT_THAT(reported, testing::ElementsAre(3600, 900));
    EXPECT_EQ(scroll->Bar->Value(), 0.25f);
}

TEST_F(Scrolling, AcrossAndInAnotherSpace) {
    Show(R"(<View space="small" solid="true"><Scroll name="window" across="true" width="200" height="50">
              <Content name="content" width="1000"/>
            </Scroll></View>)");
    EXPECT_EQ(RectOf("content").x, RectOf("window").x);
    Down(Middle);
    // The hand moves 90 canvas units, which are 40 small ones.
    MoveTo({870, 540});
    EXPECT_FLOAT_EQ(Element("content").Position().x, -40);
    EXPECT_EQ(scroll->Offset(), 0) << "the list beneath the solid view";
}
