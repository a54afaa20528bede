/*
 * Turns a command line into one run of a script, and its outcome into an exit code: 0 when the
 * script came to its end, 1 when something failed, 2 when the options were not understood. The
 * options are read first, since they name the script whose first line may add to them. Then the
 * home folder and the silent sound are set up in the environment, before the Driver is built on
 * them. A failure is reported on stderr, followed by an attempt at a picture of the screen.
 */
#include "core/Folders.h"
#include "core/pack/Dm02ToModHandler.h"
#include "engine/Strings.h"
#include "tests/play/Driver.h"

#include <cstdio>
#include <filesystem>

namespace {

constexpr const char* Usage =
    R"(./play --script FILE.lua [options]: lets a script play the game, without window or sound.

  --seed NUMBER         1 if not given
  --size WIDTHxHEIGHT   1920x1080 if not given
  --shots FOLDER        for pictures; "shots" beside the program if not given
  --allow-errors        errors in the log do not fail the run
  --opengl              draw through OpenGL, not in software
  --workshop            straight into the MOD workshop
  --logo                the game's logo and film come first, as for a player

A script's first line may give options too: "-- options: --size 1440x1080".
The game plays in DUNMERE_HOME if that is set, else in an empty home. More: docs/playing-by-script.md
)";

constexpr std::string_view OptionsLine = "-- options:";

bool ReadOptions(const std::vector<std::string>& words, PlayOptions& options) {
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        // Moves i on to the value, so the loop does not take it for an option. After the last word
        // it gives "", which for --script or --shots fails the check at the end.
        const auto value = [&] { return ++i < words.size() ? words[i] : ""; };
        if (word == "--script") {
            options.script = value();
        } else if (word == "--shots") {
            options.shots = value();
        } else if (word == "--seed") {
            const auto seed = ParseNumber<std::uint64_t>(value());
            if (!seed) return false;
            options.seed = *seed;
        } else if (word == "--size") {
            // Five digits at most keep each number within an int. "1440x1080" fills both fields,
            // "1440" just one and is refused.
            if (std::sscanf(value().c_str(), "%5dx%5d", &options.width, &options.height) != 2) return false;
        } else if (word == "--allow-errors") {
            options.allowErrors = true;
        } else if (word == "--opengl") {
            options.openGL = true;
        } else if (word == "--workshop") {
            options.workshop = true;
        } else if (word == "--logo") {
            options.logo = true;
        } else {
            return false;
        }
    }
    return !options.script.empty() && !options.shots.empty() && options.width > 0 && options.height > 0;
}

// The script's own, then the command line's over them.
std::optional<PlayOptions> ReadAllOptions(const std::vector<std::string>& words) {
    PlayOptions options{.shots = Files::Join(Files::ProgramFolder(), "shots")};
    // The first pass finds the script, the second reads its line, the third puts the command line
    // on top again: a script's 1440x1080 gives way to 800x600 from the command line. Switches can
    // only be turned on, so one given in either place counts.
    if (!ReadOptions(words, options)) return std::nullopt;
    const std::string firstLine = Split(Files::Read(options.script).value_or(""), '\n').front();
    if (!firstLine.starts_with(OptionsLine)) return options;
    const bool understood = ReadOptions(SplitTrimmed(firstLine.substr(OptionsLine.size()), ' '), options);
    return understood && ReadOptions(words, options) ? std::optional(options) : std::nullopt;
}

// For as long as it lives, unless DUNMERE_HOME names a home.
class EmptyHome {
public:
    EmptyHome() {
        // With m_path left empty the destructor removes nothing.
        if (const char* home = std::getenv("DUNMERE_HOME"); home && *home) return;
        m_path = std::filesystem::temp_directory_path() / "dunmere-play-XXXXXX";
        // Writes the real name over the six X in m_path itself, which the lines below and the
        // destructor then use.
        if (!mkdtemp(m_path.data())) throw std::runtime_error("cannot make " + m_path);
        setenv("DUNMERE_HOME", m_path.c_str(), true);
        setenv("HOME", m_path.c_str(), true); // the file picker sees nothing of the machine
        SharePack();
    }
    ~EmptyHome() {
        // With an error code instead of an exception, a folder that cannot be removed is left
        // behind without ending the program.
        std::error_code ignored;
        if (!m_path.empty()) std::filesystem::remove_all(m_path, ignored);
    }

private:
    // As if it had been unpacked. The game replaces a pack and never writes into one, so a second name for the built-in
    // one will do; where there can be none, the game makes its copy.
    static void SharePack() {
        const std::string mod = Folders::Mod("Dunmere");
        std::filesystem::create_directories(mod);
        std::error_code failed;
        // Fails, for one, where the temporary folder is on another file system. Then no digest is
        // written either.
        std::filesystem::create_hard_link(Pack::BuiltInPath(), Dm02ToModHandler::PakPath(mod), failed);
        if (!failed) Files::Replace(mod + "Unpacked.txt", Pack::Open(Pack::BuiltInPath()).Digest());
    }

    std::string m_path;
};

bool Play(const PlayOptions& options) {
    // Declared before the Driver and so destroyed after it: the folder outlasts all that the game
    // does on its way out.
    const EmptyHome home;
    setenv("SDL_AUDIODRIVER", "dummy", true);
    Driver driver(options);
    try {
        driver.Play();
        return true;
    } catch (const std::exception& error) {
        // Told before the picture is tried, because drawing may fail as well.
        std::fprintf(stderr, "FAILED %s\n%s", error.what(), driver.Report().c_str());
    }
    // "plays/siege.lua" becomes "siege-failed".
    Guarded("picture of the failure",
            [&] { driver.Shot(std::filesystem::path(options.script).stem().string() + "-failed"); });
    return false;
}

} // namespace

int main(int argc, char** argv) try {
    // Line by line even into a pipe, so what was printed is not lost when the process is killed.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    const std::optional<PlayOptions> options = ReadAllOptions({argv + 1, argv + argc});
    if (options) return Play(*options) ? 0 : 1;
    std::fputs(Usage, stderr);
    return 2;
} catch (const std::exception& error) {
    std::fprintf(stderr, "FAILED to start: %s\n", error.what());
    return 1;
}
