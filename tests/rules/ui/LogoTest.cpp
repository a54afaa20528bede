#include "core/pack/ModPicture.h"
#include "core/pack/Pack.h"
#include "engine/draw/Bitmap.h"
#include "engine/view/Box.h"
#include "tests/rules/ui/Player.h"
#include "ui/front/LogoScenePanel.h"

namespace {

class Logo : public Player {
protected:
    // The game ships no logo. The widths tell these pictures apart.
    static void Ship(const std::vector<std::string>& names) {
        auto pack = std::make_shared<Pack>();
        float width = 0;
        for (const std::string& name : names)
            pack->Put("UI/Logo/" + name, ModPicture::Encode(Bitmap(1, 1).EncodePng(), {++width, 1}, {}));
        Resources::SetOverlay(pack);
    }
    static RunningJob Begin() { return StartJob(Object::Create("Start"), LogoScenePanel::Play()); }

    // Which picture can be seen; 0 for none.
    static int Shown() {
        const Ref<LogoScenePanel> panel = LogoScenePanel::Instance();
        for (const Ref<Image>& image : {panel->m_zhonggao, panel->m_logo})
            if (image->GetPicture() && image->Owner().Get<Box>()->Alpha > 0) return image->GetPicture()->Size().x;
        return 0;
    }
};

TEST_F(Logo, ItsPicturesFollowEachOtherAndThenTheNotice) {
    EXPECT_FALSE(Begin().IsRunning());

    Ship({"1", "2", "3", "Notice"});
    const RunningJob logo = Begin();
    std::vector<int> seen;
    for (int frame = 0; frame < 300 && logo.IsRunning(); ++frame, Play())
        if (Shown() && (seen.empty() || seen.back() != Shown())) seen.push_back(Shown());
    EXPECT_THAT(seen, testing::ElementsAre(1, 2, 3, 4));
    EXPECT_FALSE(logo.IsRunning() || LogoScenePanel::Instance());
}

TEST_F(Logo, EndsAtAClick) {
    Ship({"1"});
    const RunningJob logo = Begin();
    PlaySeconds(1.5f);
    ASSERT_EQ(Shown(), 1);
    TapAt({500, 500});
    EXPECT_FALSE(logo.IsRunning() || LogoScenePanel::Instance());
}

} // namespace
