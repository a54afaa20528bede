/*
 * Checks how a figure is read from its text, posed over time and drawn in its skins. UsePuppet
 * puts a small figure and its atlas into memory and makes them the built-in resources, so it has
 * to run before a test reads or builds anything from them. From there a test asks for a pose
 * directly, or moves a Body on by seconds and looks at its clip, its marks or the pixels of a
 * frame. The last test reads the game's own figures from the built-in pack instead.
 */
#include "core/pack/Pack.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/Resources.h"
#include "engine/figure/BodyRenderer.h"
#include "engine/view/Skeleton.h"
#include "tests/rules/engine/Frames.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A post of 100 with an arm of 40 that hangs from its top; the parts are squares of 20 around their joints.
constexpr const char* Puppet = R"(
scale 1
include base.fig 2
bone hip  root 0 0 0 0
bone arm  hip  0 0 0 40
bone hand arm  0 0 0 0 free
slot hand hand club
slot halo hip  club 0000ff hidden
skin weapon.axe
  wear hand axe
skin blue
  side blue
clip walk 1 loop
  mark   step 0
  offset root 0:0,0 1:100,0
clip strike 1
  mark   hit 0.5
  angle  arm 0:0~ 1:-90
  offset root 0:0,-300
clip strike.axe 1 like strike
  mark   hit 0.75
  show   hand 0:= 0.5:=_bloody
  show   halo 0:-| 0.5:=
)";

// The resources are handed back so that a test can add further figures beside the puppet.
std::shared_ptr<MemoryResources> UsePuppet() {
    const auto resources = std::make_shared<MemoryResources>();
    // The puppet includes this at a scale of 2, so the 50 here become the post of 100. Up is
    // negative y.
    resources->Add("figures/base", "# included\nbone root - 0 0 0 -50\n");
    resources->Add("figures/puppet", Puppet);
    resources->AddPicture("figures/atlas", {20, 20}, Quarters(40, 40).EncodePng());
    // Each part is one quarter of the atlas and so has a color of its own: axe/red is red,
    // axe_bloody green, axe/blue blue and club white. A single pixel thus tells which part was
    // drawn.
    resources->Add("figures/atlas-table", "part\tx\ty\tw\th\tleft\ttop\n"
                                          "axe/red\t0\t0\t20\t20\t-10\t-10\n"
                                          "axe/blue\t0\t20\t20\t20\t-10\t-10\n"
                                          "axe_bloody\t20\t0\t20\t20\t-10\t-10\n"
                                          "club\t20\t20\t20\t20\t-10\t-10\n");
    Resources::SetBuiltIn(resources);
    return resources;
}

// Puts the figure's origin at (500, 500), so the resting hand at (0, -60) is seen around pixel
// (500, 440).
Bitmap Drawn(const Body& body) {
    return DrawFrame([&](Canvas& canvas) {
        canvas.Transform(Affine::Move({500, 500}));
        body.Draw(canvas);
    });
}

class FigureTest : public BothWays {};
DRAWN_BOTH_WAYS(FigureTest);

TEST(Body, PlaysWhatIsQueuedInTurn) {
    UsePuppet();
    Body body("puppet", "");
    body.PlayAs("strike", true);
    // The looped strike of one second is now halfway through its third round. What is queued next
    // waits for the end of that round, at 3 seconds.
    body.Advance(2.5f);
    body.Queue("walk", true);
    // The walk loops and would not end by itself. The 1.5 lets it play that long, from 3 to 4.5
    // seconds, and then the strike cuts in although the walk is in the middle of a round.
    body.Queue("strike", false, 1.5f);
    body.Queue("walk", false);
    // Each time adds to the ones before. The checks fall at 2.75, 3, 4.25, 4.5, 5.25 and 5.5
    // seconds, and a clip that begins exactly at a check already counts as the current one.
    const std::pair<float, const char*> cases[] = {{0.25f, "strike"}, {0.25f, "walk"},   {1.25f, "walk"},
                                                   {0.25f, "strike"}, {0.75f, "strike"}, {0.25f, "walk"}};
    for (auto [seconds, clip] : cases) {
        body.Advance(seconds);
        EXPECT_EQ(body.Clip(), clip);
        EXPECT_FALSE(body.IsFinished());
    }
    body.Advance(1);
    EXPECT_TRUE(body.IsFinished()) << "a loop that is played once";
}

TEST(Figure, PosesItsBones) {
    UsePuppet();
    const Figure figure = Figure::Read("puppet");
    // These point into the figure's own list of clips, so the figure has to outlive them and the
    // moments made from them.
    const Figure::Clip *walk = &figure.clips[0], *strike = &figure.clips[1];
    const struct {
        Moment moment;
        Vec2 hand;
    } cases[] = {
        {{}, {0, -60}},
        {{walk, 0.25f}, {25, -60}},
        {{strike, 0.25f}, {9.72f, -361.2f}}, // eased: 14.06 degrees
        {{strike, 5}, {40, -400}},
    };
    // The eased angle at a quarter of the way is 0.25 * 0.25 * (3 - 2 * 0.25) = 0.156 of 90
    // degrees. The arm of 40 then reaches 9.72 to the side and 38.8 down from its joint at -400,
    // which gives -361.2. At 5 seconds the clip of one second holds its last pose.
    for (const auto& [moment, hand] : cases) {
        const Affine bone = Pose(figure, moment).bones[3];
        EXPECT_LT((bone.origin - hand).Length(), 0.01f) << bone.origin.x << ' ' << bone.origin.y;
        EXPECT_TRUE(bone.IsUpright()) << "it is free";
    }
}

TEST(Figure, FaultsNameFileAndLine) {
    const auto resources = UsePuppet();
    const std::pair<const char*, const char*> cases[] = {
        {"bone a nobody 0 0 0 0", "bad.fig:2: there is no bone \"nobody\""},
        {"bone a root 0 0", "bad.fig:2: \"bone\" needs more words"},
        {"bone a root 0 0 0 0\nbone root a 0 0 0 0", "bad.fig:3: a parent must come before"},
        {"angle root 0:1", "bad.fig:2: no clip is open"},
        {"clip c 0", "bad.fig:2: a clip needs its seconds"},
        {"clip c 1\nangle root", "bad.fig:3: \"angle\" needs more words"},
        {"clip c 1\nangle root 1:0 0:0", "bad.fig:3: the times must rise"},
        {"clip c 1\noffset root 0:nan,1", "bad.fig:3: \"nan\" is no number"},
        {"include bad.fig", "include each other"},
        {"include gone.fig", "bad.fig:2: there is no gone.fig"},
    };
    for (const auto& [text, message] : cases) {
        resources->Add("figures/bad", std::string("include base.fig\n") + text);
        Body body("bad", "");
        // Reading fails while the body is built, and the body lives on without the clip, so Play
        // answers false instead of throwing. One error is logged for each bad file.
        EXPECT_FALSE(body.Play("c"));
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(message)));
    }
}

TEST(Figure, CannotMultiplyItsIncludes) {
    const auto resources = UsePuppet();
    // File 0 includes file 1 ten times, and so on down to the empty file 4. No file includes
    // itself, so a check for circles finds nothing, yet reading file 0 would take 10 + 100 + 1000
    // + 10000 includes. File 3 needs just ten and must still be read.
    for (int file = 0; file < 4; ++file) {
        std::string text;
        for (int line = 0; line < 10; ++line) text += fmt::format("include {}\n", file + 1);
        resources->Add("figures/" + std::to_string(file), text);
    }
    resources->Add("figures/4", "");
    EXPECT_NO_THROW(Figure::Read("3"));
    EXPECT_ANY_THROW(Figure::Read("0"));
}

TEST(Body, TellsEachMarkOnceAndGoesOnWithTheNextClip) {
    UsePuppet();
    Body body("puppet", "weapon.axe");
    std::vector<std::string> marks;
    body.OnMark = [&](std::string_view mark) { marks.emplace_back(mark); };
    // Moves on in eighths of a second, which floats hold exactly, and empties the list, so each
    // call returns just the marks told since the last one.
    const auto after = [&](int eighths) {
        for (int i = 0; i < eighths; ++i) body.Advance(0.125f);
        return std::exchange(marks, {});
    };
    body.Play("strike", "walk");
    // Six eighths end exactly on the axe's mark at 0.75. A mark is told when time goes past it,
    // not when it is reached, so it comes with the next eighth.
    EXPECT_THAT(after(6), IsEmpty()) << "the axe's own mark replaces the plain one";
    EXPECT_THAT(after(1), ElementsAre("hit"));
    // The first eighth ends the strike. The walk's mark stands at 0, so four seconds tell it at
    // the start of four rounds; the fifth round has been reached but not passed.
    EXPECT_THAT(after(1 + 8 * 4), ElementsAre("step", "step", "step", "step"));
    EXPECT_EQ(body.Clip(), "walk");

    body.Play("strike");
    // This tells the axe's mark and leaves it in the list. Undressing then brings back the plain
    // clip with its mark at 0.5, and the single "hit" below shows that a finished clip does not
    // tell it again.
    body.Advance(10);
    body.Dress("");
    EXPECT_THAT(after(8), ElementsAre("hit"));
    EXPECT_TRUE(body.IsFinished());
    EXPECT_FALSE(body.Play("dance"));
}

TEST(Body, InTheSceneStandsStillWithTheGame) {
    UsePuppet();
    auto& body = Object::Create("Man").AddComponent<BodyRenderer>("puppet", "");
    body.Play("strike");
    Time::SetScale(0);
    RunSeconds(2);
    EXPECT_FALSE(body.IsFinished());
    Time::SetScale(1);
    body.Speed = 2;
    // At double speed the clip of one second needs half a second, so 0.6 is enough.
    RunSeconds(0.6f);
    EXPECT_TRUE(body.IsFinished());
}

TEST_P(FigureTest, WearsSkinsSidesAndWhatClipsShow) {
    UsePuppet();
    EXPECT_THAT(Drawn(Body("puppet", "")).At(500, 440), IsColor(0xFFFFFF));
    // The first skin puts the axe into the hand and the second picks the side, so the part becomes
    // axe/blue. Blanks after the comma are allowed.
    Body body("puppet", "weapon.axe, blue");
    EXPECT_THAT(Drawn(body).At(500, 440), IsColor(0x0000FF));
    EXPECT_THAT(Inked(Drawn(body)), IsBox(Rect{490, 430, 20, 20}, 0));

    body.Play("strike");
    // The strike's end is held: the hip is at (500, 100) with the blue halo, and the hand at (540,
    // 100) with the green axe_bloody. Two squares of 20 whose middles are 40 apart make a box 60
    // wide.
    body.Advance(3);
    for (bool isBaked : {false, true}) {
        body.SharesPoses = isBaked;
        const Bitmap frame = Drawn(body);
        EXPECT_THAT(Inked(frame), IsBox(Rect{490, 90, 60, 20}, isBaked ? 2 : 0)) << "baked edges are soft";
        EXPECT_THAT(frame.At(540, 100), IsColor(0x00FF00));
        EXPECT_THAT(frame.At(500, 100), IsColor(0x0000FF));
    }

    // No skin has this name, and the question mark keeps that from being logged. The hand keeps
    // its club and the plain strike is played, so the halo stays hidden and one square is drawn.
    Body unarmed("puppet", "lost.axe?");
    unarmed.Play("strike");
    unarmed.Advance(3);
    EXPECT_THAT(Inked(Drawn(unarmed)), IsBox(Rect{530, 90, 20, 20}, 0)) << "who lacks the axe moves as without";

    EXPECT_NE(Inked(Drawn(Body("nobody", ""))), Rect{}) << "a stand-in";
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("figures/nobody")));
}

TEST_P(FigureTest, WaitsForItsTurnToBakeANewPose) {
    UsePuppet();
    Body body("puppet", "weapon.axe");
    body.SharesPoses = true;
    body.Play("strike");
    // This drawing bakes the first pose and uses up the turn for this frame. Drawing does not step
    // the frame, so the pose after the strike has to wait until Frame::Step below.
    const Rect first = Inked(Drawn(body));
    EXPECT_NE(first, Rect{});
    body.Advance(3);
    EXPECT_EQ(Inked(Drawn(body)), first) << "the nearest pose that there is";
    Frame::Step();
    EXPECT_THAT(Inked(Drawn(body)), IsBox(Rect{490, 90, 60, 20}, 2));
}

TEST_P(FigureTest, StandsInTheMiddleOfAViewsBoxAndAllOfItFits) {
    // The two squares reach from -10 to 210 across and from -20 to 0 upward, 220 by 20 in all.
    UsePuppet()->Add("figures/wagon", "scale 1\nbone car - 0 -10 0 0\nbone horse car 200 0 0 0\n"
                                      "slot car car club\nslot horse horse club\n");
    auto& wagon = Object::Create("Wagon").AddComponent<Skeleton>();
    wagon.Show("wagon", "");
    for (bool isFlipped : {false, true}) {
        wagon.Flip = isFlipped;
        const auto drawnIn = [&](float width) {
            return Inked(DrawFrame([&](Canvas& canvas) { wagon.Draw(canvas, {width, 165}, ControlState::Normal, 0); }));
        };
        // At a width of 400 the wagon keeps its size, leaves (400 - 220) / 2 = 90 on either side
        // and stands on the lower edge at 165. A width of 110 halves it to 110 by 10. Flipping
        // must not move the box.
        EXPECT_THAT(drawnIn(400), IsBox(Rect{90, 145, 220, 20}, 2));
        EXPECT_THAT(drawnIn(110), IsBox(Rect{0, 155, 110, 10}, 2));
    }
}

TEST(Figure, TheGamesOwnHaveAllTheirPartsInEverySkin) {
    Pack::OpenBuiltIn();
    // Any line that is logged fails the test, so a part that is missing from the atlas is caught
    // even though drawing would go on without it.
    const Log::Listener listener([](Log::Level, std::string_view text) { ADD_FAILURE() << text; });
    const Body keepsTheAtlas("infantry", "");
    for (const char* name : {"infantry", "rider", "general", "chariot"})
        for (const auto& skin : Figure::Read(name).skins)
            for (const char* side : {",red", ",blue"}) {
                Body body(name, skin.first + side);
                for (const char* clip : {"idle", "run", "dead", "turn"})
                    EXPECT_TRUE(body.Play(clip)) << name << ' ' << clip;
            }
}

} // namespace
