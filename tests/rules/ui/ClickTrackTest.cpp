/*
 * Compares drawn pixels to check that a held pointer leaves fire on the screen, that it follows
 * the pointer, and that the picture is restored byte for byte on release.
 */
#include "core/pack/Pack.h"
#include "tests/rules/engine/view/ViewFixture.h"
#include "ui/toolkit/ClickTrackController.h"

namespace {

class ClickTrack : public ViewFixture {
protected:
    ClickTrack() {
        Pack::OpenBuiltIn();
        Object::Create("ClickTrack").AddComponent<ClickTrackController>();
    }

    // Samples the colour 8 units less in y than the pointer and calls it burning when it is more
    // than 60 away from the blank background.
    static bool Burns(Vec2 point) { return Distance(ColorAt(point - Vec2{0, 8}), Color::Hex(Blank)) > 60; }
};

} // namespace

TEST_F(ClickTrack, BurnsWhereThePointerIsAndOnlyWhileItIsHeld) {
    Template::BuildWithSamples("Prefabs/UI/MessageBox", Views::Root()); // the fire lies over it, and leaves it the taps
    Object* const under = Views::ElementAt(Middle);
    const Bitmap before = Drawn();
    MoveTo(Middle);
    EXPECT_EQ(Drawn().rgba, before.rgba);
    Down(Middle);
    Step(10);
    EXPECT_NE(Drawn().rgba, before.rgba);
    EXPECT_EQ(Views::ElementAt(Middle), under);

    const Vec2 aside{200, 900};
    MoveTo(aside);
    Step(20);
    EXPECT_TRUE(Burns(aside));
    Up();
    EXPECT_EQ(Drawn().rgba, before.rgba);
}
