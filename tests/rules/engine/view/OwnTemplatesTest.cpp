#include "core/pack/Pack.h"
#include "tests/rules/Allocations.h"
#include "tests/rules/engine/view/ViewFixture.h"

namespace {

class OwnTemplates : public ViewFixture {
protected:
    OwnTemplates() { Pack::OpenBuiltIn(); }
};

} // namespace

TEST_F(OwnTemplates, LoadWithoutComplaint) {
    const Log::Listener listener([](Log::Level level, std::string_view text) {
        EXPECT_LT(level, Log::Level::Warning) << text; // a missing picture is a warning
    });
    const std::vector<std::string> files = Files::ListTree(SourcePath("content/views/Prefabs"));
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
    TapAt(Views::Look(*Views::Find("ScrollViewPanel/m_inputSearch")).point);
    Type("秦昭襄王嬴稷");
    MoveTo(Middle);
    const auto frame = [] {
        Step();
        Views::Draw(Window::Begin(), 0.5f);
        Window::Present();
    };
    for (int i = 0; i < 5; ++i) frame();
    EXPECT_EQ(CountAllocations(frame), 0);
}
