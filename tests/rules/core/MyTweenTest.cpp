/*
 * Checks that a slide goes on while game time is stopped, ends exactly on its target, and calls
 * back once unless it is replaced or killed.
 */
#include "core/MyTween.h"

#include "engine/Clock.h"
#include "tests/rules/Support.h"

TEST(MyTween, ASlideEndsOnItsTargetOnTimeWhileTheGameStandsStill) {
    Object& panel = Object::Create("panel");
    int calls = 0;
    Time::SetScale(0);
    Utility::DoTweenMove(panel, {-600, 0}, {}, [&] { ++calls; });
    RunFrames(14);
    EXPECT_EQ(calls, 0);
    // At an even pace, a slide of 600 over 15 frames stands at -40 after 14.
    EXPECT_GT(panel.Position().x, -60);
    EXPECT_LT(panel.DrawnPosition(0.5f).x, panel.Position().x) << "drawn on its way";
    RunFrames(1);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(panel.Position(), Vec3{});
    EXPECT_FALSE(panel.Get<MyTween>());
}

TEST(MyTween, OnlyTheLastMoveCallsBackAndItMayBeginTheNext) {
    Object& piece = Object::Create("piece");
    Utility::DoTweenMove(piece, {}, {1, 0}, [] { ADD_FAILURE() << "replaced"; });
    const auto next = [&] {
        Utility::DoTweenMove(
            piece, {}, {200, 0}, [] { ADD_FAILURE() << "killed"; }, 2);
    };
    Utility::DoTweenMove(piece, {}, {2, 0}, next, 0);
    // One frame finishes the zero-length move and starts the next; thirty more cover half of its
    // two seconds, so x is 100.
    RunFrames(31);
    Utility::KillTween(piece);
    RunSeconds(3);
    EXPECT_NEAR(piece.Position().x, 100, 0.01);
}
