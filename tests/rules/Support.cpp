/*
 * Runs the tests in one process and gives each of them fresh ground. A listener makes a home
 * folder and seeds the dice before a test, and afterwards clears what tests share. Errors from the
 * log gather in g_errors until TakeErrors empties it; what is left at a test's end fails that
 * test.
 */
#include "tests/rules/Support.h"

#include "config/LuaDataManager.h"
#include "core/Folders.h"
#include "core/Random.h"
#include "core/Singleton.h"
#include "engine/Frame.h"
#include "engine/Preferences.h"
#include "engine/Resources.h"
#include "engine/Workers.h"

#include <cmath>
#include <filesystem>
#include <utility>

namespace {

std::vector<std::string> g_errors;

class FreshGround : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        m_home = std::filesystem::temp_directory_path() / "dunmere-test-XXXXXX";
        // mkdtemp puts the real name into m_home, by which the folder is removed later.
        setenv("DUNMERE_HOME", mkdtemp(m_home.data()), true);
        Random::SeedAll(1);
    }

    void OnTestEnd(const testing::TestInfo&) override {
        Frame::Reset();
        ResetSingletons();
        LuaDataManager::Clear();
        Preferences::Open("");
        Folders::SetModName("");
        Resources::SetOverlay(nullptr);
        Resources::SetBuiltIn(nullptr);
        std::filesystem::remove_all(m_home);
        // Last, so that errors logged while clearing up count too.
        EXPECT_THAT(TakeErrors(), testing::IsEmpty()) << "errors in the log";
    }

    std::string m_home;
};

} // namespace

std::vector<std::string> TakeErrors() {
    return std::exchange(g_errors, {});
}

void RunFrames(int frames) {
    for (int i = 0; i < frames; ++i) Frame::Step();
}

void RunSeconds(float seconds) {
    // Rounded, since the division may end just below a whole number of steps.
    RunFrames(std::lround(seconds / Frame::StepSeconds));
}

std::string SourcePath(const std::string& relative) {
    return Files::Join(SOURCE_FOLDER, relative);
}

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    setenv("SDL_VIDEODRIVER", "dummy", true);
    setenv("SDL_AUDIODRIVER", "dummy", true);
    Workers::SetWaitEachFrame(true);
    Log::Listener listener([](Log::Level level, std::string_view text) {
        if (level == Log::Level::Error) g_errors.emplace_back(text);
    });
    // GoogleTest owns the listener from here on. Endings are told in reverse order, so its check
    // comes before the printer's verdict on the test.
    testing::UnitTest::GetInstance()->listeners().Append(new FreshGround);
    return RUN_ALL_TESTS();
}
