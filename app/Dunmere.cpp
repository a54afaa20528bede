/*
 * Reads the command line, runs the game and turns its end into an exit status: 0 for a normal end
 * or for help, 1 for an exception, 2 for words that are not understood. The streams and SIGPIPE
 * are seen to before Program opens anything.
 */
#include "app/Program.h"
#include "engine/Strings.h"

#include <SDL_messagebox.h>
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <span>
#include <unistd.h>

namespace {

constexpr const char* Usage = R"(Dunmere: lead a king of the Warring States.

  --size WIDTHxHEIGHT   of the window
  --full-screen         Alt+Enter changes that at any time
  --software            draw without the graphics card
  --seed NUMBER         the same luck at every start
  --workshop            straight into the MOD workshop
  --script FILE.lua     (with ./play) let a script play: docs/playing-by-script.md

Without a mouse: the arrows (WASD, a gamepad's cross or stick) move a ring over all that can be tapped. Return, Space,
J or A taps; Escape, Backspace, K or B goes back; L and O, or the shoulders, turn tabs; Tab moves between text fields;
Page Up and Down turn a list.

Saved games and MODs lie in ~/.local/share/Dunmere; DUNMERE_HOME names another place for that folder.
)";

bool ReadSize(std::string_view text, Window::Options& window) {
    // "1280x720" gives two sides. "1280" gives one, which is both front and back, so only the
    // count refuses it. What is no number becomes 0 and is refused as well.
    const auto sides = Split(text, 'x');
    window.width = ParseNumber<int>(sides.front()).value_or(0);
    window.height = ParseNumber<int>(sides.back()).value_or(0);
    return sides.size() == 2 && window.width > 0 && window.height > 0;
}

std::optional<Program::Options> ReadOptions(std::span<char*> words) {
    // The logo is on here, while Program::Options leaves it off for others who make a Program.
    Program::Options options{.logo = true};
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string_view word = words[i];
        // Moves i on, so that the loop passes over the value: for "--seed 7" i goes from 0 to 1
        // here and to 2 in the loop.
        const auto value = [&] { return ++i < words.size() ? words[i] : ""; };
        bool understood = true;
        if (word == "--size")
            understood = ReadSize(value(), options.window);
        else if (word == "--full-screen")
            options.window.fullScreen = true;
        else if (word == "--software")
            options.window.drawing = Window::Drawing::Software;
        else if (word == "--seed")
            understood = bool(options.seed = ParseNumber<std::uint64_t>(value()));
        else if (word == "--workshop")
            options.workshop = true;
        else
            understood = false;
        if (!understood) return std::nullopt;
    }
    return options;
}

} // namespace

int main(int argc, char** argv) {
    // A closed standard stream's number would go to the next connection, which then got the messages.
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        if (fcntl(stream, F_GETFD) < 0) open("/dev/null", O_RDWR); // takes the lowest number that is free

    std::signal(SIGPIPE, SIG_IGN); // whoever reads the messages may end first
    const auto options = ReadOptions({argv + 1, argv + argc});
    if (!options) {
        // "--help" is no option to ReadOptions, so it arrives here as a refusal. Without any words
        // there is no refusal, so argv[1] exists. It counts only as the first word.
        const bool asked = argv[1] == std::string_view("--help");
        std::fputs(Usage, asked ? stdout : stderr);
        return asked ? 0 : 2;
    }
    try {
        // The Program is a temporary: it is destroyed when Run returns, or before the handler
        // below is entered if Run throws.
        Program(*options).Run();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Dunmere cannot start: %s\n", error.what());
        // Also in a box, for a player who started the game without a terminal. It has no parent
        // window.
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Dunmere cannot start", error.what(), nullptr);
        return 1;
    }
}
