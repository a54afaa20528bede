// Lets the game play itself for many seeds, and holds what happened against the ranges that the rules were tuned for.
#include "engine/Strings.h"
#include "tests/selfplay/PlansTable.h"

#include <fmt/format.h>
#include <thread>

namespace {

// Shown when ReadSettings refuses the words. The defaults it names are set elsewhere, in main and
// in the constants for years, and must be changed together with this text.
constexpr const char* Usage = R"(tools/self-play [options]: the computer kings play both eras, without a window.

  --seeds NUMBER        games an era, 20 if not given; as many again with a player who never acts
  --era NUMBER          only this one
  --first NUMBER        the first seed, 1 if not given
  --difficulty NUMBER   0 to 2; 1 if not given, for which the ranges hold
  --players NUMBER      1: instead, how players of small and great states fare on each difficulty, passive or beginners
  --plans NUMBER        1: instead, how players with a plan of their own fare within 20 years (below)
  --king, --plan NAME   of those only the kings or plans whose names begin so
  --years NUMBER        of these games with a player, 20 if not given
  --events NUMBER       1: with the historical events, and a count of the games in which each has happened
  --jobs NUMBER         games side by side; one a core if not given

It ends with 1 when a figure lies outside its range. The ranges are meant for 20 seeds or more.

The plans, by the player's own rules and at his prices:
  conqueror   marches in the first year, lures foreign generals, attacks wherever he would surely win
  builder     develops while his places are manned, else searches; attacks from strength
  diplomat    sends gifts, seeks allies, and attacks with them those who are not his friends
  idle        never gives an order
)";

// The ranges are those of one era only; ranges that hold for both stand in the rows of Table.
struct Era {
    int number;
    const char* passivePlayer;
    Range medianYears, qinPercent, qinsLand; // the last after ten years
    Range masteredYear;                      // when a king holds half of all places
};
// Players and Storied are indexed by the era's number less one, so the numbers must run from 1 and
// the three lists keep the same order.
constexpr Era Eras[] = {{1, "赵武灵王", {28, 50}, {15, 70}, {10, 20}, {12, 40}},
                        {2, "赵孝成王", {23, 42}, {40, 90}, {17, 30}, {12, 30}}};
constexpr const char* Players[][3] = {{"韩襄王", "赵武灵王", "楚怀王"}, {"韩桓惠王", "赵孝成王", "秦昭襄王"}};
// Some events wait for one of these.
const Names Storied[] = {{"秦昭襄王", "楚怀王", "燕昭王", "齐湣王", "韩襄王", "魏襄王", "宋康王", "中山王尚", "义渠王"},
                         {"秦昭襄王", "楚考烈王", "燕武成王", "齐王建", "韩桓惠王", "魏安釐王", "周赧王", "卫怀君"}};
// YearsOfHistory limits the extra games played for the events; LongReign is the length of a
// player's games when --years is 0.
constexpr int YearsOfHistory = 25, LongReign = 20;

// 0 keeps both eras, 2 keeps only the second, and a number that no era has gives an empty list.
std::vector<Era> ErasOf(int number) {
    std::vector<Era> eras(std::begin(Eras), std::end(Eras));
    std::erase_if(eras, [&](const Era& era) { return number && era.number != number; });
    return eras;
}

using Settings = std::map<std::string, int>;
using Filters = std::map<std::string, std::string>;

// Takes the words in pairs of name and value. A name must already be a key in one of the maps:
// filters accept any text, settings only a number. So "--seeds 5 --king 秦" is read, while "--seeds
// five", an unknown name or a name without its value is refused.
bool ReadSettings(std::span<char*> words, Settings& settings, Filters& filters) {
    for (size_t i = 0; i < words.size(); i += 2) {
        if (const auto filter = filters.find(words[i]); filter != filters.end() && i + 1 < words.size()) {
            filter->second = words[i + 1];
            continue;
        }
        const auto number = i + 1 < words.size() ? ParseNumber<int>(words[i + 1]) : std::nullopt;
        if (!number || !settings.contains(words[i])) return false;
        settings[words[i]] = *number;
    }
    // The figures divide by the number of games and take the last of sorted lists, so there must
    // be at least one game.
    return settings["--seeds"] > 0 && settings["--jobs"] > 0;
}

// Each call with the same settings uses the same seeds, so two sets of options are compared over
// equal seeds.
std::vector<Chronicle> PlaySeeds(const SelfPlay::Options& options, const Settings& settings,
                                 int years = SelfPlay::MostYears) {
    return PlayAll(WithSeeds(options, settings.at("--first"), settings.at("--seeds")), settings.at("--jobs"), years);
}

struct Witnesses {
    std::string player; // who never acts
    std::vector<Chronicle> games;
};

// Of one king over half of all places.
int YearOfMastery(const Chronicle& game) {
    // A masteredYear of 0 means that it never came to that. Such a game counts as the longest
    // possible one and so raises the median instead of dropping out of it.
    return game.masteredYear ? game.masteredYear : SelfPlay::MostYears;
}

// Prints the rows and remembers whether all of them held. One figure outside its range makes the
// table unsound for good, over all eras shown with it.
class Table {
public:
    bool IsSound() const { return m_isSound; }

    void Show(const Era& era, Games games, Games passive) {
        ShowEndings(era, games);
        ShowLand(era, games);
        // Figures a year divide the sum over all games by all their years, so long games weigh
        // more: 10 wars in 10 years and 90 in 30 give 100 / 40 = 2.5, not the mean of 1 and 3.
        const double years = Sum(games, &Chronicle::years);
        Row("wars a year", Sum(games, &Chronicle::wars) / years, {4, 11});
        Row("conquests a year", Sum(games, &Chronicle::conquests) / years, {4, 8});
        Row("marches a year", Sum(games, &Chronicle::marches) / years, {20, 50});
        Row("years without a conquest, %", 100 * Sum(games, &Chronicle::yearsWithoutConquest) / years, {0, 10});
        Row("places crowded for years, a year", Sum(games, &Chronicle::crowdedPlaces) / years, {0, 1});
        ShowCensus(games);
        // The last of the sorted figures is the highest, so here a single extreme game is enough
        // to leave the range.
        Row("longest life of an army, s", Sorted(games, &Chronicle::longestArmySeconds).back(), {0, 120});
        Row("most armies at one moment", Sorted(games, &Chronicle::mostArmies).back(), {0, 40});
        Row("broken invariants and errors", Sum(games, &Chronicle::faults) + Sum(passive, &Chronicle::faults), {0, 0});
        // Divided by the years in which the player held land, since nobody can attack him
        // afterwards.
        Row("passive player: attacks a year",
            Sum(passive, &Chronicle::attacksOnPlayer) / Sum(passive, &Chronicle::yearsWithLand), {0.2, 1});
        Row("passive player: most in one year", Sorted(passive, &Chronicle::mostAttacksInAYear).back(), {0, 6});
        Row("passive player: half is a king's in year", Median(passive, YearOfMastery), {12, 100});
        Row("... whom he outlasts, at most years", Sorted(passive, &Chronicle::yearsMastered).back(), {0, 12});
        Row("passive player: median years", Median(passive, &Chronicle::yearsWithLand), {1, SelfPlay::MostYears});
        // Each game brings its own 99th centile, and the median is taken over the games, so one
        // disturbed process hardly moves it.
        Row("a second's hook, 99th centile, ms", Median(games, &Chronicle::secondMs99), {0, 2});
        Row("the slowest year's end, ms", Median(games, &Chronicle::yearEndMs), {0, 20});
    }

    // Needs at least one witness with a game. The names come from the very first game, and an
    // event is found in the others by its index alone, so all games must list the same events in
    // the same order.
    void ShowEvents(const std::vector<Witnesses>& witnesses) {
        fmt::print("  games in which it happened: ");
        for (const auto& [player, games] : witnesses)
            fmt::print("{}{}", &player == &witnesses.front().player ? "" : ", ", player);
        fmt::print("\n");
        int unseen = 0;
        for (size_t i = 0; const Chronicle::Event& event : witnesses.front().games.front().events) {
            // An empty name marks the end of the events that are in use.
            if (!*event.name) break;
            double seen = 0;
            fmt::print("    {:12}", event.name);
            for (const Witnesses& some : witnesses) {
                // hasHappened counts as 0 or 1, so the sum is the number of games.
                const double count = Sum(some.games, [i](const Chronicle& game) { return game.events[i].hasHappened; });
                fmt::print("{:5}", count);
                seen += count;
            }
            fmt::print("\n");
            // An event is unseen only if no witness has it: counts of 0, 2 and 0 are enough to
            // pass.
            unseen += seen == 0;
            ++i;
        }
        Row("events that never happened", unseen, {0, 0});
        double faults = 0;
        for (const Witnesses& some : witnesses) faults += Sum(some.games, &Chronicle::faults);
        Row("their faults", faults, {0, 0});
    }

private:
    // ShowRow runs first in any case, so a row is printed even when an earlier one has already
    // failed.
    void Row(const char* name, double figure, Range range) { m_isSound &= ShowRow(name, figure, range); }

    void ShowEndings(const Era& era, Games games) {
        std::map<std::string, int> wins;
        // Games cut off by the limit of years are gathered under one heading.
        for (const Chronicle& game : games) ++wins[game.isOver ? game.winner : "nobody"];
        fmt::print("Era {}, {} games. Won by:", era.number, games.size());
        for (const auto& [winner, count] : wins) fmt::print(" {} {}", winner, count);
        fmt::print("\n");

        // A yes counts as 1, so 17 of 20 games make 85.
        const auto percent = [&](auto holds) { return 100 * Sum(games, holds) / games.size(); };
        // Kings bear the name of their state in front, so the beginning finds whichever king of
        // that state has won.
        const auto isQins = [](const Chronicle& game) { return std::string_view(game.winner).starts_with("秦"); };
        Row("ended within 100 years, %", percent(&Chronicle::isOver), {90, 100});
        Row("median length, years", Median(games, &Chronicle::years), era.medianYears);
        Row("half of all is one king's in year", Median(games, YearOfMastery), era.masteredYear);
        Row("... and all of it after so many years", Median(games, &Chronicle::yearsMastered), {0, 12});
        Row("won by Qin, %", percent(isQins), era.qinPercent);
        Row("one of the seven gone in 3 years, %", percent(&Chronicle::hasEarlyFall), {0, 5});
    }

    void ShowLand(const Era& era, Games games) {
        double qins = 0;
        for (size_t year = 0; year < std::size(Chronicle::LandYears); ++year) {
            fmt::print("  places after {} years:", Chronicle::LandYears[year]);
            for (size_t state = 0; state < std::size(Chronicle::States); ++state) {
                const double places =
                    Sum(games, [=](const Chronicle& game) { return game.land[year][state]; }) / games.size();
                fmt::print(" {} {:.1f}", Chronicle::States[state], places);
                // Relies on two orders in Chronicle: Qin is the first of the States, and the last
                // of the LandYears is the tenth year. Each year overwrites the figure, and the
                // last one remains for the row below.
                if (state == 0) qins = places;
            }
            fmt::print("\n");
        }
        Row("places of Qin after ten years", qins, era.qinsLand);
    }

    void ShowCensus(Games games) {
        using Census = Chronicle::Census;
        // Games that ended before the census don't count in the divisor: if 16 of 20 were counted,
        // the sums are divided by 16. The figures of the other four must therefore be 0. If no
        // game was counted, the means are not numbers, and those lie outside every range.
        const double counted = Sum(games, [](const Chronicle& game) { return game.census.isTaken; });
        const auto mean = [&](float Census::*figure) {
            return Sum(games, [&](const Chronicle& game) { return game.census.*figure; }) / counted;
        };
        Row("year 20: mean level", mean(&Census::meanLevel), {18, 27});
        Row("year 20: highest level", mean(&Census::topLevel), {36, 55});
        Row("year 20: mean loyalty", mean(&Census::meanLoyal), {75, 90});
        Row("year 20: prisoners", mean(&Census::prisoners), {5, 20});
        Row("year 20: mean money", mean(&Census::meanMoney), {8000, 17000});
        Row("year 20: places with 100 or less, %", mean(&Census::poorPercent), {0, 5});
        Row("year 20: men, % of the most", mean(&Census::menPercent), {80, 100});
        Row("year 20: reservists, % of the most", mean(&Census::reservistPercent), {50, 100});
    }

    bool m_isSound = true;
};

// 0 stands for not given, here as in the settings of main.
int ReignOf(const Settings& settings) {
    return settings.at("--years") ? settings.at("--years") : LongReign;
}

// Prints one line, whose widths must match the heading in ShowPlayers. No figure is held against a
// range.
void ShowPlayer(const SelfPlay::Options& options, const Settings& settings) {
    const std::vector<Chronicle> games = PlaySeeds(options, settings, ReignOf(settings));
    fmt::print("{:8} {:10} {:10}", options.player, options.plan.name, options.difficulty);
    fmt::print("{:16.2f}", Sum(games, &Chronicle::attacksOnPlayer) / Sum(games, &Chronicle::yearsWithLand));
    fmt::print("{:6}    ", Sorted(games, &Chronicle::mostAttacksInAYear).back());
    for (const int years : {3, 5, 10, ReignOf(settings)}) {
        const auto lives = [&](const Chronicle& game) {
            // A player who wins early has fewer years with land but has not lost it: a victory in
            // year 7 also counts in the columns for 10 and 20 years.
            return game.yearsWithLand >= years || game.winner == options.player;
        };
        fmt::print("{:5.0f}", 100 * Sum(games, lives) / games.size());
    }
    fmt::print("{:8.0f}\n", Median(games, [](const Chronicle& game) { return game.reign.places; }));
}

void ShowPlayers(const Settings& settings) {
    fmt::print(
        "player           difficulty  attacks a year, most   % with land after 3, 5, 10, {} years, and places then\n",
        ReignOf(settings));
    // Three players, two plans and three difficulties make 18 lines an era, and each line plays as
    // many games as there are seeds.
    for (const Era& era : ErasOf(settings.at("--era")))
        for (const char* player : Players[era.number - 1])
            for (const Plan& plan : {Plan{.name = "passive"}, Beginner})
                for (const int difficulty : {0, 1, 2})
                    ShowPlayer({.era = era.number,
                                .difficulty = difficulty,
                                .player = player,
                                .plan = plan,
                                .events = settings.at("--events") != 0},
                               settings);
}

} // namespace

// Ends with 0 when the figures hold, 1 when one doesn't or an exception breaks the run off, and 2
// when the options can't be read.
int main(int argc, char** argv) try {
    // ReadSettings accepts only names that stand here or in the filters, so a new option needs its
    // entry. The number of cores may be reported as 0, hence the minimum of one job.
    Settings settings = {
        {"--seeds", 20},     {"--era", 0},    {"--first", 1},
        {"--difficulty", 1}, {"--events", 0}, {"--players", 0},
        {"--plans", 0},      {"--years", 0},  {"--jobs", std::max(1u, std::thread::hardware_concurrency())},
    };
    Filters filters = {{"--king", ""}, {"--plan", ""}};
    if (!ReadSettings({argv + 1, argv + argc}, settings, filters)) {
        std::fputs(Usage, stderr);
        return 2;
    }
    // Goes before --plans if both are given, and ends with 0 whatever the figures, as it has no
    // ranges.
    if (settings["--players"]) {
        ShowPlayers(settings);
        return 0;
    }
    if (settings["--plans"])
        return ShowPlans({.king = filters["--king"],
                          .plan = filters["--plan"],
                          .era = settings["--era"],
                          .seeds = settings["--seeds"],
                          .first = settings["--first"],
                          .difficulty = settings["--difficulty"],
                          .jobs = settings["--jobs"],
                          .years = settings["--years"]})
                   ? 0
                   : 1;
    Table table;
    for (const Era& era : ErasOf(settings["--era"])) {
        SelfPlay::Options options{
            .era = era.number, .difficulty = settings["--difficulty"], .events = settings["--events"] != 0};
        const std::vector<Chronicle> games = PlaySeeds(options, settings);
        // Only the player changes, so the passive games keep the seeds, era and difficulty of
        // those without a player.
        options.player = era.passivePlayer;
        const std::vector<Chronicle> passive = PlaySeeds(options, settings);
        table.Show(era, games, passive);
        if (!options.events) continue;
        // The two sets already played serve again at their full length. Only the kings of Storied
        // need new games, and the passive player's king is not among them.
        std::vector<Witnesses> witnesses{{"without a player", games}, {options.player, passive}};
        for (const std::string& player : Storied[era.number - 1]) {
            options.player = player;
            witnesses.push_back({player, PlaySeeds(options, settings, YearsOfHistory)});
        }
        table.ShowEvents(witnesses);
    }
    return table.IsSound() ? 0 : 1;
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
