/*
 * Plays campaigns in forked children and gathers their results through shared memory. PlayAll
 * gives each game a slot, lets its child fill it, and copies the slots out when all children have
 * ended. WithSeeds makes such lists of games, and ShowRow prints a figure beside its range.
 */
#include "tests/selfplay/Games.h"

#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

[[noreturn]] void PlayOne(const SelfPlay::Options& options, int years, Chronicle& chronicle) {
    const Log::Listener listener([&](Log::Level level, std::string_view text) {
        if (level == Log::Level::Error)
            fmt::print(stderr, "era {}, seed {} {}: {}\n", options.era, options.seed, options.player, text);
    });
    Guarded("the game", [&] {
        LoadBuiltInGame();
        chronicle = SelfPlay(options).PlayToEnd(years);
    });
    // Leaves without running exit handlers or flushing buffers inherited from the parent.
    _exit(0);
}

} // namespace

std::vector<SelfPlay::Options> WithSeeds(SelfPlay::Options options, int first, int count) {
    std::vector<SelfPlay::Options> games;
    for (options.seed = first; std::ssize(games) < count; ++options.seed) games.push_back(options);
    return games;
}

// The game has one world a process.
std::vector<Chronicle> PlayAll(const std::vector<SelfPlay::Options>& games, int jobs, int years) {
    const size_t bytes = games.size() * sizeof(Chronicle);
    void* memory = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::runtime_error("there is no memory for so many games");
    auto* shared = static_cast<Chronicle*>(memory);
    // Only a finished game overwrites its slot, so a child that dies early leaves this one fault
    // behind.
    std::fill_n(shared, games.size(), Chronicle{.faults = 1});
    std::fflush(stdout);
    for (int i = 0; i < std::ssize(games); ++i) {
        // With 4 jobs, games 0 to 3 start at once; each later one waits for a child to end.
        if (i >= jobs) wait(nullptr);
        if (fork() == 0) PlayOne(games[i], years, shared[i]);
    }
    while (wait(nullptr) > 0) {
    }
    const std::vector<Chronicle> chronicles(shared, shared + games.size());
    munmap(memory, bytes);
    return chronicles;
}

bool ShowRow(const char* name, double figure, Range range) {
    // Both ends belong to the range, so {0, 0} accepts exactly 0.
    const bool isInside = range.from <= figure && figure <= range.to;
    fmt::print("  {:36}{:9.2f}   {}..{}{}\n", name, figure, range.from, range.to, isInside ? "" : "   OUTSIDE");
    return isInside;
}
