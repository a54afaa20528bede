/*
 * Drives buttons, toggles and sliders with a simulated pointer and checks what they show, who
 * hears of it and whether the scene behind may use the press. A test shows a view from markup,
 * moves, presses or taps, and then compares colours, values or the names that the fixture's
 * listener gathered. Views stay until they are destroyed and later ones lie over earlier ones, so
 * some tests pile them up on purpose and others clear them away. Elements without a size or place
 * fill their parent, which is why a tap in the middle finds them.
 */
#include "engine/view/Button.h"
#include "engine/view/Slider.h"
#include "engine/view/Toggle.h"
#include "tests/rules/engine/view/ViewFixture.h"

#include <utility>

using testing::ElementsAre;
using testing::IsEmpty;
using Views::Reach;

namespace {

// Listens to all views at once and notes each click or change under the element's name, with a
// suffix for changes made by code, so one list shows both what happened and in which order.
class Controls : public ViewFixture {
protected:
    Controls() {
        Views::Listen({.clicked = [this](Ref<Object> element) { m_heard.push_back(element->Name); },
                       .toggled =
                           [this](Ref<Object> element, bool on, bool byPlayer) {
                               m_heard.push_back(element->Name + (on ? " on" : " off") + (byPlayer ? "" : " by code"));
                           }});
    }

    // Hands over the notes and empties them, so each check sees only what came after the one
    // before.
    std::vector<std::string> Heard() { return std::exchange(m_heard, {}); }

private:
    std::vector<std::string> m_heard;
};

} // namespace

TEST_F(Controls, AButtonShowsItsStates) {
    // The button's picture attribute is only the first part of a name; the state adds the rest.
    AddPicture("b-normal", Red);
    AddPicture("b-highlighted", Green);
    AddPicture("b-pressed", Blue);
    Show(R"(<View><Button name="it" picture="b" width="100" height="50"/></View>)");
    EXPECT_EQ(ColorAt(Middle), Red);
    MoveTo(Middle);
    EXPECT_GT(Drawn(0).At(960, 540).g, 0.9f) << "in the very next frame";
    Down(Middle);
    Step(3);
    EXPECT_EQ(ColorAt(Middle), Blue);
    // The pointer is still down here: a held button looks pressed only while the pointer is over
    // it.
    MoveTo({0, 0});
    Step(3);
    EXPECT_EQ(ColorAt(Middle), Red);

    The<Button>("it").Interactable = false;
    EXPECT_NEAR(ColorAt(Middle).r, ColorAt(Middle).g, 0.03f) << "grey, for want of a picture";
}

TEST_F(Controls, APressMeantForWhatWasThereBeforeReachesNothing) {
    Show(R"(<View><Button name="it" width="100" height="50"/></View>)");
    // Presses in the next half second are swallowed. What counts is when the press began, so one
    // that starts in that time and ends after it is no click either.
    Views::Rest(0.5f);
    TapAt(Middle);
    Step(8);
    Down(Middle); // still too early, however late it is let go
    EXPECT_TRUE(Views::HasPointer()) << "what lies behind is left alone too";
    Step(10);
    Up();
    EXPECT_THAT(Heard(), IsEmpty());
    TapAt(Middle);
    EXPECT_THAT(Heard(), ElementsAre("it"));
}

TEST_F(Controls, APressedLabelSinks) {
    Show(
        R"(<View><Button name="it" width="100" height="60"><Text text="一" size="40" color="#FF0000"/></Button></View>)");
    // Scans the button's middle column, y 510 to 570, for the first red row of the stroke. If none
    // were found, both calls would give 570 and the comparison would fail, so a missing label
    // can't pass.
    const auto firstRow = [] {
        const Bitmap frame = Drawn();
        int y = 510;
        while (y < 570 && frame.At(960, y).r < 0.5f) ++y;
        return y;
    };
    const int resting = firstRow();
    Down(Middle);
    EXPECT_EQ(firstRow(), resting + 2);
}

TEST_F(Controls, AClickBeginsAndEndsOnTheButton) {
    Show(R"(<View><Button name="it" width="100" height="50"/></View>)");
    std::vector<bool> presses;
    The<Button>("it").OnPress = [&](bool down) { presses.push_back(down); };

    Down(Middle);
    MoveTo({0, 0});
    EXPECT_TRUE(Views::HasPointer()) << "a press that began on a button never reaches the map";
    Up();
    Down({0, 0});
    EXPECT_FALSE(Views::HasPointer());
    MoveTo(Middle);
    Up();
    EXPECT_THAT(Heard(), IsEmpty());
    // One press gives one true and one false, though the pointer left before it was let go. The
    // drag that began outside adds nothing, even when it ends on the button.
    EXPECT_THAT(presses, ElementsAre(true, false));

    Down(Middle);
    // Still on the button, which reaches from 910 to 1010: moving 40 units during the press does
    // not spoil the click.
    MoveTo({1000, 540});
    Up();
    Tap("it");
    EXPECT_THAT(Heard(), ElementsAre("it", "it"));
}

TEST_F(Controls, AHandlerMayDestroyItsView) {
    const Ref<Object> view = Show(R"(<View><Button name="it"/></View>)");
    // This destroys the very button whose handler is running. The Ref is held by value and does
    // not keep the view alive, so it turns empty at once.
    The<Button>("it").OnClick = [view] { view->Destroy(); };
    TapAt(Middle);
    EXPECT_FALSE(view);
    EXPECT_TRUE(Views::HasPointer()) << "or the same tap would hit the map";
    TapAt(Middle);
    EXPECT_FALSE(Views::HasPointer());
}

// "over" comes after "below" and so lies on top of it. Each case puts something into it and names
// who hears the tap: the button below, something above, or, where gets is empty, nobody, because
// the tap was swallowed. Disabled buttons and solid groups swallow; hidden ones, those shrunk to
// nothing and the parts a Scroll cuts off let it through. The changes are made to the group, so
// its Hears also governs the button inside, and Untouchable outweighs Solid.
TEST_F(Controls, WhatLiesOverAButtonDecidesWhoGetsTheTap) {
    struct Case {
        std::string over;
        std::function<void(Box&)> change;
        std::string gets;
    };
    const Case cases[] = {
        {R"(<Image color="ink0"/><Text text="秦"/><Slider/><Scroll/>)", {}, "below"},
        {R"(<Group solid="true"/>)", {}, ""},
        {R"(<Button name="above"/>)", {}, "above"},
        {R"(<Button disabled="true"/>)", {}, ""},
        {R"(<Button hidden="true"/>)", {}, "below"},
        {R"(<Scroll left="0" width="10"><Button left="0" width="1900"/></Scroll>)", {}, "below"},
        {R"(<Button/>)", [](Box& box) { box.Owner().Scale = {}; }, "below"},
        {R"(<Button/>)", [](Box& box) { box.Hears = Hearing::Deaf; }, ""},
        {R"(<Button/>)", [](Box& box) { box.Hears = Hearing::Through; }, "below"},
        {R"()", [](Box& box) { box.Clickable = true; }, "over"},
        {R"()", [](Box& box) { box.Solid = box.Untouchable = true; }, "below"},
    };
    for (const Case& each : cases) {
        Object& view = Show(R"(<View><Button name="below"/><Group name="over">)" + each.over + "</Group></View>");
        if (each.change) each.change(The<Box>("over"));
        TapAt(Middle);
        EXPECT_EQ(Heard(), each.gets.empty() ? std::vector<std::string>() : std::vector{each.gets}) << each.over;
        // Otherwise this case's buttons would still lie under the next one's and could answer in
        // their place.
        view.Destroy();
    }
}

TEST_F(Controls, AGroupKeepsOneToggleOn) {
    const char* radios = R"(<View>
        <Toggle name="a" kind="radio" group="g" on="true" left="0" width="100"/>
        <Toggle name="b" kind="radio" group="g" left="100" width="100"/>
        <Toggle name="check" kind="check" left="200" width="100"/>
      </View>)";
    Show(radios);
    // Must be fetched before the same markup is shown again, since the name then finds the newer
    // view's toggle.
    const Toggle& ofOtherView = The<Toggle>("a");
    Show(radios);

    Tap("b");
    Tap("b");
    Tap("check");
    Tap("check");
    // The one that goes off is reported before the one that comes on. The second tap on "b" is
    // silent, because a radio that is on can't be tapped off, while a check can.
    EXPECT_THAT(Heard(), ElementsAre("a off", "b on", "check on", "check off"));

    The<Toggle>("a").SetOn(true);
    // Silent means unreported, not without effect: "b" still puts "a" out, as the next lines show.
    The<Toggle>("b").SetOnSilently(true);
    EXPECT_THAT(Heard(), ElementsAre("b off by code", "a on by code"));
    EXPECT_FALSE(The<Toggle>("a").IsOn());
    // The group's name holds within one view, so the other view's "a" was never touched.
    EXPECT_TRUE(ofOtherView.IsOn());
}

TEST_F(Controls, AToggleShowsWhatBelongsToItsState) {
    AddPicture("t-off", Red);
    AddPicture("t-selected", Green);
    Show(R"(<View><Toggle name="it" picture="t"><Image when="on" color="#0000FF" width="10"/></Toggle></View>)");
    EXPECT_EQ(ColorAt(Middle), Red);
    The<Toggle>("it").SetOn(true);
    // The inner picture is only 10 wide and appears with the state, so the middle shows it and the
    // corner the toggle's own picture.
    EXPECT_EQ(ColorAt(Middle), Blue);
    EXPECT_EQ(ColorAt({10, 10}), Green);
}

TEST_F(Controls, ASliderFollowsThePointer) {
    AddPicture("fill", Red);
    AddPicture("knob", Blue);
    Show(
        R"(<View><Slider name="it" fill="fill" knob="knob" inset="10 0" from="right" left="0" width="420" height="20"/></View>)");
    Slider& slider = The<Slider>("it");
    Down({310, 540});
    // The inset leaves a track from 10 to 410, counted from the right: (410 - 310) / 400 = 0.25.
    // The fill therefore lies to the right of the knob.
    EXPECT_EQ(slider.Value(), 0.25f);
    EXPECT_EQ(ColorAt({310, 540}), Blue);
    EXPECT_EQ(ColorAt({400, 540}), Red);
    // The drag goes on outside the slider, and the value stops at the end of its range.
    MoveTo({900, 0});
    EXPECT_EQ(slider.Value(), 0);
    slider.SetValue(NAN);
    EXPECT_EQ(slider.Value(), 0);
}

TEST_F(Controls, TellWhetherAPlayerCouldTapThem) {
    // "row" and its label count as tappable because the button filling the row takes the tap;
    // "caption" has no such button. The panel spans 400 to 570, so it hides all of "under" but
    // leaves the last 30 units of "peeping".
    Show(R"(<View>
              <Button name="free" left="0" width="100"><Text text="&lt;color=red>出征&lt;/color>"/></Button>
              <Button name="off" disabled="true" left="100" width="100"/>
              <Button name="gone" hidden="true"><Text text="不见"/></Button>
              <Text name="caption" text="题" left="200" width="100"/>
              <Group name="row" left="300" width="100"><Button/><Text name="label" text="行"/></Group>
              <Button name="under" left="400" width="100"/>
              <Button name="peeping" left="500" width="100"/>
              <Group name="panel" solid="true" left="400" width="170"/>
            </View>)");
    const std::pair<std::string, Reach> cases[] = {{"free", Reach::Tappable}, {"off", Reach::Disabled},
                                                   {"gone", Reach::Hidden},   {"caption", Reach::TakesNoClicks},
                                                   {"row", Reach::Tappable},  {"row/label", Reach::Tappable},
                                                   {"under", Reach::Covered}, {"peeping", Reach::Tappable}};
    for (const auto& [name, reach] : cases) EXPECT_EQ(Views::Look(Element(name)).reach, reach) << name;
    EXPECT_EQ(Views::Look(Element("under")).coveredBy, Ref(Element("panel")));
    // The middle of "peeping", 550, lies under the panel, so this works only if the point was
    // chosen from the part in sight.
    TapAt(Views::Look(Element("peeping")).point);
    EXPECT_THAT(Heard(), ElementsAre("peeping"));

    std::vector<std::string> texts;
    for (const Views::Sighting& sighting : Views::VisibleTexts()) texts.push_back(sighting.text);
    // The topmost text comes first, without its colour tags, and the hidden button's text is left
    // out.
    EXPECT_THAT(texts, ElementsAre("行", "题", "出征"));
    EXPECT_EQ(Views::Find("Views/View1"), Element("free").Parent());
    EXPECT_EQ(Views::Find("View1/nothing"), nullptr);
}

TEST_F(Controls, AToggleThatIsOffLightsUpUnderThePointerUnlessItWouldSeemOn) {
    for (const char* name : {"row-normal", "key-normal"}) AddPicture(name, Red);
    for (const char* name : {"row-highlighted", "key-highlighted"}) AddPicture(name, Green);
    AddPicture("row-selected", Blue);
    // "row" has a picture for being on, so its highlight can serve the pointer. "key" has none and
    // shows its highlight when on; under the pointer it must therefore stay as it is, or it would
    // look switched on.
    for (auto [picture, hovered, on] : {std::tuple("row", 0x00FF00, 0x0000FF), std::tuple("key", 0xFF0000, 0x00FF00)}) {
        Show(std::string("<Toggle picture='") + picture + "'/>");
        MoveTo(Middle);
        Step(10);
        EXPECT_THAT(ColorAt(Middle), IsColor(hovered)) << picture;
        TapAt(Middle);
        Step(10);
        EXPECT_THAT(ColorAt(Middle), IsColor(on)) << picture;
    }
}
