/*
 * Checks how pictures are found and played and how a body walks its route, one frame at a time.
 * The fixture makes pictures whose width is the code of a letter, so a run can be read as text:
 * Watch notes the picture before a step, and the callbacks write into the same string. The
 * expected texts thus fix both the timing and the order of pictures, events and ends.
 */
#include "config/AnimationComponent.h"
#include "config/GlobalConfig.h"
#include "config/Labels.h"
#include "config/Pictures.h"
#include "core/Folders.h"
#include "core/MovmentComponent.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/Resources.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Image.h"
#include "tests/rules/Support.h"

using testing::ElementsAre;

namespace {

// The pictures Shape/Man/a to z; their widths tell them apart.
void AddLetters() {
    // The letter a becomes a picture 97 wide. These 26 are the built-in resources from here on, so
    // other names find no picture.
    auto resources = std::make_shared<MemoryResources>();
    for (char letter = 'a'; letter <= 'z'; ++letter)
        resources->AddPicture(std::string("Shape/Man/") + letter, {float(letter), 1}, "");
    Resources::SetBuiltIn(resources);
}

// Turns the width back into its letter, 97 into a; a dash stands for no picture.
char LetterOf(const PicturePtr& picture) {
    return picture ? char(picture->Size().x) : '-';
}

class Animation : public testing::Test {
protected:
    // Runs after the members below are built, so the component exists before there are any
    // pictures and must not need them until it plays.
    void SetUp() override {
        AddLetters();
        // Slightly less than a step, so that rounding cannot push a change into the next one: two
        // units come to 1.98 steps and are over in the second.
        GlobalConfig::Data.AnimationSpeed = Frame::StepSeconds * 0.99f; // "#2" is two steps
    }

    // Sets both listeners at each call and returns the component, so a test can put its own
    // listener in place of one of them.
    AnimationComponent& Play(const std::string& string, bool loops = false) {
        return m_animation->Play("Man", string, loops)
            .SetOnFinish([this] { m_seen += '.'; })
            .SetOnEvent([this](const std::string& token) { m_seen += "(" + token + ")"; });
    }

    // The picture before each step, and between them what the callbacks heard.
    std::string Watch(int steps) {
        while (steps--) {
            m_seen += LetterOf(m_object->Get<SpriteRenderer>()->Sprite);
            RunFrames(1);
        }
        // Empties the record while returning it, so the next call starts afresh.
        return std::exchange(m_seen, "");
    }

    Ref<Object> m_object = Object::Create("Man");
    Ref<AnimationComponent> m_animation = m_object->AddComponent<AnimationComponent>();
    std::string m_seen;
};

} // namespace

TEST_F(Animation, PlaysItsTokens) {
    // The last number applies to the whole string, even to pictures before it: with #3 after a, a
    // also lasts three steps. Unknown and empty tokens use up their time but keep the old picture,
    // while events take no time. SCROVER ends even a looping string, and what follows it is not
    // shown. The last two rows have no pictures and show the b left by the row before, so the
    // order of the rows matters.
    const struct {
        const char* string;
        bool loops;
        const char *scrover, *seen;
    } cases[] = {
        {"#2,a,b", false, "", "aabb.bbbb"},
        {"#1,a,#3,b", false, "", "aaabbb.bb"},
        {"#1, a ,b,c", true, "", "abcabcab"},
        {"#1,a,@hit, $1,XOM_ATTACK,b", false, "", "a(@hit)($1)(XOM_ATTACK)b.bbbbbb"},
        {"#1,a,missing,,b", false, "", "aaab.bbbb"},
        {"#1,a,b,SCROVER", false, "#2,v,w", "ab.vvwwvv"},
        {"#1,a,b,SCROVER,c", true, "", "ab.bbbbbb"},
        {"#3,SCROVER", false, "", "b.bbbbbbb"},
        {"#3,@hit", true, "", "bbbbbbbb"},
    };
    for (const auto& [string, loops, scrover, seen] : cases) {
        // The follow-up is set for each row, also when there is none, because one component serves
        // them all.
        Play(string, loops).SetScroverAnim(scrover);
        EXPECT_EQ(Watch(8), seen) << string;
    }
}

TEST_F(Animation, FollowsSpeedPauseAndTheGamesClock) {
    // Double speed halves two steps to one, so each picture lasts a single step.
    Play("#2,a,b,c,d,e", true).SetSpeed(2);
    EXPECT_EQ(Watch(2), "ab");
    m_animation->Pause();
    EXPECT_EQ(Watch(2), "cc");
    m_animation->Resume();
    Time::SetScale(0);
    EXPECT_EQ(Watch(2), "cc");
    Time::SetScale(1);
    // The four frozen steps did not count: c still gets its own step before d.
    EXPECT_EQ(Watch(3), "cde");
}

TEST_F(Animation, CallbacksMayPlayAnewOrDestroy) {
    // This listener replaces the fixture's, so no dot follows a. The new string sets the listeners
    // again, and its end is heard.
    Play("#1,a").SetOnFinish([this] { Play("x,y,z"); });
    EXPECT_EQ(Watch(5), "axyz.z");
    // The finish is told before the follow-up begins. As the listener has started something else
    // by then, w must not take its place.
    Play("#1,a,SCROVER").SetScroverAnim("w").SetOnFinish([this] { Play("x,y").SetScroverAnim("v"); });
    EXPECT_EQ(Watch(4), "axy.y");
    Play("#1,a,@hit,b,c").SetOnEvent([this] { Play("x"); });
    EXPECT_EQ(Watch(3), "ax.x");
    // The object goes away in the middle of its own step. Neither b nor the end may be reported
    // afterwards, hence the empty record.
    Play("#1,a,@hit,b").SetOnEvent([this] { m_object->Destroy(); });
    RunFrames(3);
    EXPECT_EQ(m_seen, "");
}

TEST_F(Animation, ShowsInAViewsImage) {
    Image& image = m_object->AddComponent<Image>();
    // Backslashes around the folder's name make no difference.
    m_animation->Play("\\Man\\", "#1,a,SCROVER", false, false).SetScroverAnim("w");
    EXPECT_EQ(LetterOf(image.GetPicture()), 'a');
    RunFrames(1);
    EXPECT_EQ(LetterOf(image.GetPicture()), 'w');
    EXPECT_FALSE(m_object->Get<SpriteRenderer>());
}

TEST_F(Animation, ScriptsPlayAndListen) {
    // Tokens are counted from 0, the speed included, so b is number 3. The listeners are added
    // after Play has shown a, so its number is not heard. The variable is global because a second
    // script reads it.
    LuaScriptsLoader::Run({"Test.lua", R"(
        heard = ""
        local function hear(what) heard = heard .. what end
        local spark = Utility.CreateSprite("Spark", "Shape/Man/z")
        spark:AddComponent("AnimationComponent"):Play("Man", "#1,a,@,b", false)
            :SetOnIndexChangeLua(hear):SetOnEventLua(hear, {"!"}):SetOnFinishLua(hear, {"."}))"});
    RunFrames(3);
    EXPECT_EQ(LetterOf(Scene::Find("Spark")->Get<SpriteRenderer>()->Sprite), 'b');
    LuaScriptsLoader::Run({"Test.lua", "assert(heard == '!3.', heard)"});
}

TEST(Movement, WalksItsRouteAndMayGoOnFromItsEnd) {
    Object& body = Object::Create("Walker");
    auto& legs = body.AddComponent<MovmentComponent>();
    // Moves by hand after each frame, so one walk step covers the distance of one frame.
    const auto walk = [&](int steps) {
        while (steps--) {
            RunFrames(1);
            legs.Move();
        }
    };
    std::string calls;
    // The two kinds of callback stand side by side, and the native one runs first although it is
    // set second.
    legs.SetPathOverCallback(Callback::OfScript(legs, &calls, [&] { calls += "script "; }));
    legs.SetPathOverCallback([&] {
        calls += "native ";
        // Goes on from the left end only. At the second end x is 5, so the body stops there.
        if (body.Position().x < 0) legs.SetPathRoute({{-15, 0, 0}, {5, -20, 0}});
    });
    // Ten units a step. The route puts the body on its first point, so two steps lead from 10 to
    // -10; the third has 5 left to go and stops at -15.
    legs.SetSpeed(10 / Frame::StepSeconds).SetPathRoute({{10, 0, 0}, {-15, 0, 0}});
    EXPECT_FLOAT_EQ(body.Rotation.y, 180);
    walk(2);
    EXPECT_NEAR(body.Position().x, -10, 0.001);
    EXPECT_EQ(calls, "");
    walk(1);
    EXPECT_EQ(body.Position(), (Vec3{-15, 0, 0})) << "never past a point";
    EXPECT_EQ(calls, "native script ");
    // The callback's new route already turns the body: right and down by 20 each is -45 degrees,
    // kept as 315.
    EXPECT_NEAR(body.Rotation.y, 315, 0.001);

    walk(9);
    EXPECT_EQ(body.Position(), (Vec3{5, -20, 0}));
    EXPECT_FALSE(legs.isMoving);
    EXPECT_EQ(calls, "native script native script ");
    legs.SetPathRoute({{1, 1, 0}});
    EXPECT_EQ(calls, "native script native script native script ") << "a route of one point is over at once";

    // Forces a walk without a route: two steps are taken, but the complaint is logged once.
    legs.isMoving = true;
    walk(2);
    EXPECT_THAT(TakeErrors(), ElementsAre("m_listPoints == null, name: Walker"));
}

TEST(Pictures, ComeFromTheResourcesOrThePlayersFolder) {
    AddLetters();
    for (const char* path : {"Man/a", "/Man/a", "man\\A"}) EXPECT_EQ(LetterOf(Utility::GetSprite(path)), 'a') << path;
    const Bytes png = Bitmap('p', 2).EncodePng();
    Files::Replace(Folders::Data() + "FACE/mine.png", png);
    // The first 20 bytes of a good picture, then one a single point too wide, then one beside the
    // folder instead of in it. A path to any of them must give no picture.
    Files::Replace(Folders::Data() + "FACE/cut.png", png.substr(0, 20));
    Files::Replace(Folders::Data() + "FACE/wide.png", Bitmap(Utility::LongestSideOfOwn + 1, 1).EncodePng());
    Files::Replace(Folders::Data() + "../outside.png", png);
    EXPECT_EQ(LetterOf(Utility::GetSprite("~/FACE/mine")), 'p');
    for (const char* path : {"~/FACE/none", "~/FACE/cut", "~/FACE/wide", "~/../outside", "Man/none", ""})
        EXPECT_FALSE(Utility::GetSprite(path)) << path;

    Object& element = Object::Create("Face");
    element.SetActive(false);
    Utility::SetImage(element, "");
    EXPECT_FALSE(element.Active());
    Utility::SetImage(element, "Man/b");
    EXPECT_TRUE(element.Active());
    EXPECT_EQ(LetterOf(element.Get<Image>()->GetPicture()), 'b');
    Utility::SetImage(element, "Man/none");
    EXPECT_FALSE(element.Get<Image>()->GetPicture()) << "a row that is used again must not keep its old face";
}
