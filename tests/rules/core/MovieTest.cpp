/*
 * Plays a one-second film through Utility::PlayMovie and watches it from outside: the fixture puts
 * a file into the mod's folder, starts the job and reads the colour of the picture on show. The
 * tests step frames and check when the job ends, be it at the film's end, on input or because the
 * file can't be played.
 */
#include "core/Movie.h"
#include "core/Folders.h"
#include "core/TimerManager.h"
#include "core/pack/Pack.h"
#include "engine/Frame.h"
#include "engine/film/Film.h"
#include "engine/input/Input.h"
#include "engine/view/Image.h"
#include "engine/view/Views.h"
#include "tests/rules/Support.h"

using namespace testing;

namespace {

// Half a second of red, half a second of blue, and a tone.
const std::string FilmPath = SourcePath("tests/data/film.mp4");

class Movie : public Test {
protected:
    Movie() {
        Pack::OpenBuiltIn();
        Folders::SetModName("Mod");
    }
    ~Movie() override { Input::Reset(); }

    RunningJob Play(const std::optional<Bytes>& file, bool orTheGames = false) {
        if (file) Files::Replace(Folders::Mod() + "Movie/Start.mp4", *file);
        return StartJob(TimerManager::Instance(), Utility::PlayMovie("Movie/Start.mp4", orTheGames));
    }

    std::string Shown() {
        const Object* element = Views::Find("Movie/m_picture");
        const PicturePtr picture = element ? element->Get<Image>()->GetPicture() : nullptr;
        if (!picture) return "nothing";
        // The middle pixel is judged with some slack, since a compressed film seldom gives pure
        // red or blue.
        const Color color = picture->ColorAt(picture->Size() * 0.5f);
        return color.r > 0.9f && color.b < 0.1f ? "red" : color.b > 0.9f && color.r < 0.1f ? "blue" : "something else";
    }
};

} // namespace

TEST_F(Movie, PlaysToItsEndOnTheRealClock) {
    // With game time stopped, only the real clock can move the film: 0.4 s falls in the red half,
    // 0.9 s in the blue one and 1.3 s past the end.
    Time::SetScale(0);
    const RunningJob job = Play(Files::Read(FilmPath));
    RunSeconds(0.4f);
    EXPECT_EQ(Shown(), "red");
    RunSeconds(0.5f);
    EXPECT_EQ(Shown(), "blue");
    EXPECT_TRUE(job.IsRunning());
    RunSeconds(0.4f);
    EXPECT_EQ(Shown(), "nothing");
    EXPECT_FALSE(job.IsRunning());
}

TEST_F(Movie, CoversTheWindowAndBringsItsSound) {
    // The film is wider than the 4:3 size asked for, so it matches the height and overhangs the
    // width: 1920 by 1080 instead of 1440 by 1080.
    const Bitmap picture = Film(FilmPath).PictureAt(0, {1440, 1080}).value();
    EXPECT_THAT(std::pair(picture.width, picture.height), Pair(1920, 1080));
    const SoundClip sound = Film::ReadSound(FilmPath);
    EXPECT_NEAR(sound.Seconds(), 1, 0.03);
    EXPECT_GT(*std::ranges::max_element(sound.GetSamples()), 2000);
}

TEST_F(Movie, EndsAtAKeyOrAClick) {
    const std::function<void()> hands[] = {[] { Input::FeedKey({Key::Space}, true); },
                                           [] { Input::FeedButton(MouseButton::Left, true); }};
    for (const auto& press : hands) {
        const RunningJob job = Play(Files::Read(FilmPath));
        RunFrames(5);
        ASSERT_EQ(Shown(), "red");
        press();
        Frame::Step({Input::BeginStep});
        EXPECT_FALSE(job.IsRunning());
        Input::Reset();
    }
}

TEST_F(Movie, AMissingOneCostsNoFrameAndADamagedOneIsLoggedAndSkipped) {
    // With no file written yet, the job must be over by the time Play returns, before a frame has
    // run.
    EXPECT_FALSE(Play(std::nullopt).IsRunning());
    EXPECT_TRUE(Play(std::nullopt, true).IsRunning()); // the game's own

    const Bytes whole = Files::Read(FilmPath).value();
    Bytes overwritten = whole;
    // The first 50 bytes and the length stay as they were, so the damage shows only further in.
    overwritten.replace(50, 3000, 3000, '\x55');
    const Bytes tooLarge = Files::Read(SourcePath("tests/data/film-too-large.mp4")).value();
    for (const Bytes& file :
         {Bytes(), Bytes("#EXTM3U\nother.mp4"), whole.substr(0, whole.size() / 2), overwritten, tooLarge}) {
        const RunningJob job = Play(file);
        RunFrames(3);
        EXPECT_FALSE(job.IsRunning());
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Movie/Start.mp4")));
    }
}
