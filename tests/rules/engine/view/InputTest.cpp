/*
 * Feeds raw mouse, key and finger events into Input and checks what a step makes of them. Fed
 * events wait until Input::BeginStep takes them over, and a second press of the same button or key
 * is held back for a later step, so nothing is asserted before a step has begun.
 */
#include "tests/rules/engine/view/ViewFixture.h"

#include <SDL_events.h>
#include <SDL_mouse.h>

using RawInput = ViewFixture;

TEST_F(RawInput, TwoQuickTapsStayTwoEachAtItsPlace) {
    for (float x : {100, 200}) {
        Input::FeedPointer({x, 50});
        Input::FeedButton(MouseButton::Left, true);
        Input::FeedButton(MouseButton::Left, false);
    }
    // Both taps were fed before the first step: step one shows the tap at 100, step two the one at
    // 200, and the third finds nothing left.
    for (float x : {100, 200}) {
        Input::BeginStep();
        const Press press = Input::Of(MouseButton::Left);
        EXPECT_TRUE(press.wentDown && press.wentUp && !press.held);
        EXPECT_EQ(Input::Pointer().x, x);
    }
    Input::BeginStep();
    EXPECT_FALSE(Input::AnyWentDown());
}

TEST_F(RawInput, AKeyGoesDownOnceButRepeats) {
    const Key escape = *Input::KeyNamed("escape");
    // The repeat shares a step with the first press, which makes two strokes; the press after the
    // release waits for the next step.
    for (bool down : {true, true, false, true}) Input::FeedKey({escape}, down);
    Input::BeginStep();
    EXPECT_EQ(Input::Strokes().size(), 2);
    Input::BeginStep();
    EXPECT_TRUE(Input::Of(Key::Escape).wentDown) << "the second press has a step of its own";
    Input::FeedKey({escape}, true);
    Input::BeginStep();
    EXPECT_TRUE(Input::Of(Key::Escape).held && !Input::Of(Key::Escape).wentDown);
}

TEST_F(RawInput, TwoQuickPressesOfTheKeyPadsEnterStayTwo) {
    for (bool down : {true, false, true, false}) Input::FeedKey({Key(SDLK_KP_ENTER)}, down);
    for (int press = 1; press <= 2; ++press) {
        Input::BeginStep();
        EXPECT_TRUE(Input::Of(Key::Enter).wentDown) << press;
    }
}

TEST_F(RawInput, ThePointerStaysHiddenUntilTheMouseItselfMoves) {
    const auto isShownAfter = [](int x, unsigned window) {
        Input::Feed({.motion = {.type = SDL_MOUSEMOTION, .windowID = window, .x = x}});
        Input::BeginStep();
        return SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE;
    };
    EXPECT_TRUE(isShownAfter(100, 1));
    Input::HidePointer();
    EXPECT_FALSE(isShownAfter(500, 0)) << "a hand on the map that the keys move";
    EXPECT_FALSE(isShownAfter(102, 1)) << "a table that shakes";
    // From 100 to 102 and from 102 to 104 are both 2 units, yet only the second shows the pointer:
    // small moves add up.
    EXPECT_TRUE(isShownAfter(104, 1));
}

TEST_F(RawInput, CountsInCanvasUnits) {
    // At half the canvas size mouse positions double, 100 to 200, while a finger's fraction is
    // taken of the canvas: 0.25 of 1920 is 480.
    Window::Resize(960, 540);
    Input::Feed({.motion = {.type = SDL_MOUSEMOTION, .x = 100, .y = 50}});
    Input::Feed({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 7, .x = 0.25f, .y = 0.5f}});
    Input::BeginStep();
    EXPECT_EQ(Input::Pointer(), (Vec2{200, 100}));
    ASSERT_EQ(Input::Touches().size(), 1);
    EXPECT_EQ(Input::Touches()[0].position, (Vec2{480, 540}));

    Input::Feed({.tfinger = {.type = SDL_FINGERUP, .fingerId = 7}});
    Input::BeginStep();
    EXPECT_TRUE(Input::Touches().at(0).press.wentUp);
    Input::BeginStep();
    EXPECT_TRUE(Input::Touches().empty());
}
