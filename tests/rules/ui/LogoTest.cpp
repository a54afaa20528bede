/*
 * Plays the opening logo as a job and notes which pictures come into view. Number lays pictures
 * over the game's own whose width is their place in the order, so Shown can tell one from another
 * by its size alone. Watch plays the job to its end and gathers these numbers, which the tests
 * compare with the expected order.
 */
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
    // Lays a picture over each of the game's own, as wide as its number, and one over the notice. Answers the last
    // width.
    static int Number() {
        auto pack = std::make_shared<Pack>();
        float width = 0;
        const auto put = [&](const std::string& name) {
            pack->Put(name, ModPicture::Encode(Bitmap(1, 1).EncodePng(), {++width, 1}, {}));
        };
        // Names the picture after the last one put. As put raises the width, the search walks on
        // from 1 until a number is not found. With three pictures the notice then gets width 4.
        const auto next = [&] { return "UI/Logo/" + std::to_string(int(width) + 1); };
        while (Picture::Find(next())) put(next());
        put("UI/Logo/Notice");
        Resources::SetOverlay(pack);
        return width;
    }
    static RunningJob Begin(bool whole = true) {
        return StartJob(Object::Create("Start"), LogoScenePanel::Play(whole));
    }

    // Which picture can be seen; 0 for none.
    static int Shown() {
        // Reads the panel without asking whether it is there, so call it only while the logo runs.
        const Ref<LogoScenePanel> panel = LogoScenePanel::Instance();
        for (const Ref<Image>& image : {panel->m_zhonggao, panel->m_logo})
            if (image->GetPicture() && image->Owner().Get<Box>()->Alpha > 0) return image->GetPicture()->Size().x;
        return 0;
    }
    // Plays on to its end. Answers what could be seen, one after the other.
    std::vector<int> Watch(const RunningJob& logo, int mostFrames) {
        // Looks before it plays each frame, and notes a picture only when it differs from the last
        // one, so one that stays for many frames counts once. A job still running after mostFrames
        // fails the test.
        std::vector<int> seen;
        for (int frame = 0; frame < mostFrames && logo.IsRunning(); ++frame, Play())
            if (Shown() && (seen.empty() || seen.back() != Shown())) seen.push_back(Shown());
        EXPECT_FALSE(logo.IsRunning() || LogoScenePanel::Instance());
        return seen;
    }
};

TEST_F(Logo, ItsPicturesFollowEachOtherAndThenTheNotice) {
    // From 1 up to the notice, whose number is the highest.
    std::vector<int> all(Number());
    std::iota(all.begin(), all.end(), 1);
    ASSERT_GT(all.size(), 2u);
    EXPECT_EQ(Watch(Begin(), 300), all);
}

TEST_F(Logo, AGlimpseIsItsLastPictureForLessThanASecond) {
    // The notice has the last number, so the last picture is one below it.
    const int last = Number() - 1;
    EXPECT_THAT(Watch(Begin(false), 29), testing::ElementsAre(last));
}

TEST_F(Logo, DamagedPicturesDoNotHoldUpTheStart) {
    const auto pack = std::make_shared<Pack>();
    // Bytes that are no picture. The frame limits given to Watch are the real check: the job has
    // to end all the same.
    for (const char* name : {"3", "Notice"}) pack->Put(std::string("UI/Logo/") + name, "no picture");
    Resources::SetOverlay(pack);
    Watch(Begin(), 300);
    Watch(Begin(false), 29);
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(Logo, EndsAtAClick) {
    Number();
    const RunningJob logo = Begin();
    PlaySeconds(1.5f);
    // Past the first picture, so the click falls into the middle of the show.
    ASSERT_GT(Shown(), 1);
    TapAt({500, 500});
    EXPECT_FALSE(logo.IsRunning() || LogoScenePanel::Instance());
}

} // namespace
