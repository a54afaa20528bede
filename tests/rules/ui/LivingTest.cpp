/*
 * Counts how often moving components cause a repaint. Each test shows a view from XML, lets time
 * pass with Step, and adds up the steps in which Paints answers true. A component that moves too
 * often or too seldom, or does not rest, therefore shows in the count.
 */
#include "ui/toolkit/Living.h"

#include "tests/rules/engine/view/ViewFixture.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class LivingTest : public ViewFixture {
protected:
    LivingTest() {
        AddPicture("cloth", Palette::Cinnabar);
        AddPicture("living-puff", Palette::White);
    }

    static bool Paints() {
        return Window::ShowIfChanged([](Canvas& canvas) { Views::Draw(canvas, 1); });
    }
};

} // namespace

TEST_F(LivingTest, MovesAsOftenAsItsBeats) {
    const struct {
        const char* moving;
        int timesASecond;
    } cases[] = {
        {R"(<Image component="Waving" picture="cloth" width="60" height="40"/>)", 30},
        {R"(<Group component="Passers" m_picture="cloth" m_speed="40" width="600" height="40"/>)", 30},
        {R"(<Group component="Passers" m_picture="cloth" m_speed="40" m_beats="6" width="600" height="40"/>)", 5},
        {R"(<Group component="Smoke" width="60" height="90"/>)", 15},
    };
    for (const auto& [moving, timesASecond] : cases) {
        Object& view = Show(std::string("<View>") + moving + "</View>");
        int painted = 0;
        for (int step = 0; step < 60; ++step) {
            Step();
            painted += Paints();
        }
        // The 60 steps are two seconds. Waving paints in about 60 of them, while m_beats="6"
        // leaves 30 / 6 = 5 a second, so about 10.
        EXPECT_NEAR(painted, 2 * timesASecond, 2) << moving;
        view.Destroy();
        // Lets the destroyed view go before the next case counts its own paints.
        Step();
    }
}

TEST_F(LivingTest, SomebodyAtWorkRestsBetweenAndCanBeHurried) {
    // One picture for each of the ten frames named by m_frames.
    for (int number = 1; number <= 10; ++number) AddPicture("smith-" + std::to_string(number), Palette::White);
    Object& view = Show(R"(<View><Group name="Smith" component="Doing" m_picture="smith" m_frames="10"
        m_framesPerSecond="30" m_seconds="2" width="60" height="40"/></View>)");
    const auto paintedIn = [](int steps) {
        int painted = 0;
        for (; steps > 0; --steps) {
            Step();
            painted += Paints();
        }
        return painted;
    };
    // A round of ten frames at 30 a second is over after ten steps. The 30 steps that follow still
    // lie within the two seconds of m_seconds, so nothing may be painted.
    paintedIn(15);
    EXPECT_EQ(paintedIn(30), 0);
    view.Child("Smith")->Get<Doing>()->DoNow(3);
    // Three rounds are 30 steps without a rest between them, so each of these 28 paints. The next
    // 15 steps see the last round out.
    EXPECT_NEAR(paintedIn(28), 28, 1);
    paintedIn(15);
    EXPECT_EQ(paintedIn(30), 0);
}

TEST_F(LivingTest, AMODsWrongValuesAreNamedAndShowNothing) {
    for (const std::string wrong : {"m_frames=\"0\"", "m_kinds=\"0\"", "m_count=\"1000000000\"", "m_beats=\"0\"",
                                    "m_framesPerSecond=\"1e30\"", "m_speed=\"1e38\""}) {
        // Shows one wrong value at a time and expects exactly one error that names its attribute,
        // as in "m_frames is ".
        Object& view = Show("<View><Group component=\"Passers\" m_picture=\"cloth\" " + wrong + "/></View>");
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(wrong.substr(0, wrong.find('=')) + " is "))) << wrong;
        // The view must also bear being moved and drawn. An error from here would turn up in the
        // list of the next case.
        Step();
        Paints();
        view.Destroy();
    }
}
