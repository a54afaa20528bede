#include "core/pack/ModPicture.h"
#include "core/pack/Pack.h"
#include "engine/draw/Bitmap.h"
#include "engine/view/Box.h"
#include "tests/rules/ui/Player.h"
#include "ui/front/LogoScenePanel.h"

#include <numeric>

namespace {

class Logo : public Player {
protected:
    // Lays a picture over each of the game's own, as wide as its number, and one over the notice. Answers the last width.
    static int Number() {
        auto pack = std::make_shared<Pack>();
        float width = 0;
        const auto put = [&](const std::string& name) {
            pack->Put(name, ModPicture::Encode(Bitmap(1, 1).EncodePng(), {++width, 1}, {}));
        };
        const auto next = [&] { return "UI/Logo/" + std::to_string(int(width) + 1); };
        while (Picture::Find(next())) put(next());
        put("UI/Logo/Notice");
        Resources::SetOverlay(pack);
        return width;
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
    std::vector<int> all(Number());
    std::iota(all.begin(), all.end(), 1);
    ASSERT_GT(all.size(), 2u);
    const RunningJob logo = Begin();
    std::vector<int> seen;
    for (int frame = 0; frame < 300 && logo.IsRunning(); ++frame, Play())
        if (Shown() && (seen.empty() || seen.back() != Shown())) seen.push_back(Shown());
    EXPECT_EQ(seen, all);
    EXPECT_FALSE(logo.IsRunning() || LogoScenePanel::Instance());
}

TEST_F(Logo, EndsAtAClick) {
    Number();
    const RunningJob logo = Begin();
    PlaySeconds(1.5f);
    ASSERT_GT(Shown(), 1);
    TapAt({500, 500});
    EXPECT_FALSE(logo.IsRunning() || LogoScenePanel::Instance());
}

} // namespace
