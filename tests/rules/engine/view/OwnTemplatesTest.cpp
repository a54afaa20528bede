/*
 * Runs the game's own view templates through the loader with its real pack open. The tests check
 * that the templates build without warnings and fit their component classes, that a settled frame
 * allocates no memory, and that an unchanged screen is not painted again. Log messages and
 * TakeErrors carry the complaints, so a bad template shows up there and not as a failed call.
 */
#include "core/pack/Pack.h"
#include "engine/view/Text.h"
#include "tests/rules/Allocations.h"
#include "tests/rules/engine/view/ViewFixture.h"

namespace {

class OwnTemplates : public ViewFixture {
protected:
    // Runs after the base constructor, which has already set its resources in memory and opened
    // the window.
    OwnTemplates() { Pack::OpenBuiltIn(); }
};

} // namespace

TEST_F(OwnTemplates, LoadWithoutComplaint) {
    const Log::Listener listener([](Log::Level level, std::string_view text) {
        EXPECT_LT(level, Log::Level::Warning) << text; // a missing picture is a warning
    });
    const std::vector<std::string> files = Files::ListTree(SourcePath("content/views/Prefabs"));
    // Without this an empty or wrong folder would let the loop pass with nothing looked at.
    ASSERT_GT(files.size(), 70);
    for (const std::string& file : files) {
        const std::string path = "Prefabs/" + file.substr(0, file.rfind('.'));
        SCOPED_TRACE(path);
        for (const std::string& picture : Template::PictureNames(path)) EXPECT_TRUE(Picture::Find(picture)) << picture;
        Template::BuildWithSamples(path, Views::Root())->Destroy();
    }
}

TEST_F(OwnTemplates, ASteadyFrameAllocatesNothing) {
    Template::BuildWithSamples("Prefabs/UI_New/BattleSelectPanel", Views::Root());
    Template::BuildWithSamples("Prefabs/UI/ScrollViewPanel", Views::Root());
    // The search field is tapped and filled first, so that a focused field with text is part of
    // the measured frame.
    TapAt(Views::Look(*Views::Find("ScrollViewPanel/m_inputSearch")).point);
    Type("秦昭襄王嬴稷");
    MoveTo(Middle);
    const auto frame = [] {
        Step();
        Views::Draw(Window::Begin(), 0.5f);
        Window::Present();
    };
    // The first frames may still fill caches and buffers; only what comes after them is counted.
    for (int i = 0; i < 5; ++i) frame();
    EXPECT_EQ(CountAllocations(frame), 0);
}

TEST_F(OwnTemplates, AStillScreenIsNotPaintedAgain) {
    Template::BuildWithSamples("Prefabs/UI/ScrollViewPanel", Views::Root());
    const auto paints = [] { return Window::ShowIfChanged([](Canvas& canvas) { Views::Draw(canvas, 1); }); };
    // Each && stops at the first call that paints nothing, so this is true once the screen is
    // still and false only after four paints in a row.
    const auto settles = [&] { return !(paints() && paints() && paints() && paints()); };
    Text& title = *Text::Of(*Views::Find("ScrollViewPanel/m_scrollViewTitle"));
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"a text", [&] { title.SetText("另一个"); }},
        {"the least fading", [&] { title.Owner().Get<Box>()->Alpha = 0.99f; }},
        {"the size", [] { Window::Resize(1500, 1080); }},
        {"the desktop lost it", Window::ForgetFrame},
    };
    for (const auto& [what, change] : changes) {
        // A paint left over from the change before would otherwise be taken for the work of this
        // one.
        ASSERT_TRUE(settles()) << what;
        change();
        EXPECT_TRUE(paints()) << what;
    }
}

TEST_F(OwnTemplates, FitTheirClasses) {
    for (const std::string& file : Files::ListTree(SourcePath("content/views/Prefabs")))
        Template::Check("Prefabs/" + file.substr(0, file.rfind('.')));
    EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}
