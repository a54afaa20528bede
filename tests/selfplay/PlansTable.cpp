/*
 * Plays the chosen kings with the chosen plans over the same seeds and prints four tables of what
 * came of it. ShowPlans puts all games of a king into one list, plan after plan, has them played
 * side by side, and cuts the results into one Fortune a plan. Each Fortune turns its games into a
 * row of every table. For two of the kings the figures are then held against ranges, which decide
 * the answer along with any faults.
 */
#include "tests/selfplay/PlansTable.h"

#include <fmt/format.h>

namespace {

// AimedYears also decides which plan counts as the best; Years is the length of a game when none
// is given.
constexpr int Years = 20, AimedYears = 18;
constexpr int OftenFrom = 20; // percent

// The columns of all four headings are matched by hand to the widths in the Show methods, so a
// change to one needs the other.
constexpr const char* AttacksHeader =
    R"(  attacks in the    armies set    sieges    generals    the place    leader    places    wars a year
  first 8 years     out, a year     a year    in each    as before, %     lost a year    with the beaten
)";

struct Reigned {
    int era;
    const char* king;
};
constexpr Reigned Kings[] = {{1, "赵武灵王"}, {1, "秦昭襄王"}, {1, "韩襄王"},   {1, "中山王尚"},
                             {1, "魏襄王"},   {1, "楚怀王"},   {2, "赵孝成王"}, {2, "秦昭襄王"},
                             {2, "韩桓惠王"}, {2, "魏安釐王"}, {2, "楚考烈王"}};

// The text starts with a line break, which ShowPlans skips by adding 1.
constexpr const char* Header = R"(
             wins, %    half of   places    sieges       years      fallen,    years   gold   wedding   money of a place
             within     all in    at last   a     open,  without    with so    of             in        of 5, 15, 25
             18   20    year                year  %      war, %     %   many   work           year
)";

constexpr const char* AgesHeader =
    R"(  with             5 to 14 places                15 to 24                      25 and more
            generals    fit    wars a year  generals    fit    wars a year  generals    fit    wars a year
             a place  spare   begun suffered  a place  spare   begun suffered  a place  spare   begun suffered
)";

constexpr const char* StartHeader = R"(  the first    years     months    longest
  five years   attacked, with a    lull,
               %         war, %    months
)";

// A game can also be over because a rival has won, so the player's own reign must still stand.
bool HasWon(const Chronicle& game) {
    return game.isOver && !game.reign.hasFallen;
}

std::vector<Chronicle> Among(Games games, auto isMeant) {
    std::vector<Chronicle> some;
    std::ranges::copy_if(games, std::back_inserter(some), isMeant);
    return some;
}

// Of the games in which it is more than 0; a dash when there are none.
template<class Figure> std::string MedianOrDash(Games games, Figure figure) {
    // In these fields 0 means that it never happened. Wedding years of 0, 4 and 6 give 5, the
    // median of the last two.
    const auto some = Among(games, [&](const Chronicle& game) { return std::invoke(figure, game) > 0; });
    return some.empty() ? "-" : fmt::format("{:.0f}", Median(some, figure));
}

// Makes a field of the reign usable wherever Sum, Median or Among expect a function of the game.
auto Of(int Reign::*figure) {
    return [=](const Chronicle& game) { return game.reign.*figure; };
}

// What has come of one plan.
struct Fortune {
    // Copies its share of the games, so it doesn't depend on the list it was cut from.
    explicit Fortune(Games games) : games(games.begin(), games.end()) {}

    std::vector<Chronicle> games;

    double WinsWithin(int years) const {
        const auto hasWon = [=](const Chronicle& game) { return HasWon(game) && game.years <= years; };
        return 100 * Sum(games, hasWon) / games.size();
    }
    // Serves as a divisor, so it is at least 1 even if no game had a year with land.
    double Reigned() const { return std::max(Sum(games, &Chronicle::yearsWithLand), 1.0); }
    double Sieges() const { return Sum(games, Of(&Reign::sieges)); }
    double OpenSieges() const { return Sum(games, Of(&Reign::openSieges)); }
    double QuietPercent() const { return 100 * Sum(games, Of(&Reign::quietYears)) / Reigned(); }

    void Show(const char* plan) const {
        const auto fallen = Among(games, [](const Chronicle& game) { return game.reign.hasFallen; });
        // The years from the decision to the victory: decided in 12 and won in 17 make 5. Games
        // not won give 0, which MedianOrDash leaves out.
        const auto work = [](const Chronicle& game) { return HasWon(game) ? game.years - game.reign.decidedYear : 0; };
        fmt::print("  {:10}{:4.0f}{:5.0f}{:>8}{:10.0f}", plan, WinsWithin(AimedYears), WinsWithin(Years),
                   MedianOrDash(games, Of(&Reign::decidedYear)), Median(games, Of(&Reign::places)));
        fmt::print("{:10.2f}{:6.0f}{:10.0f}", Sieges() / Reigned(), 100 * OpenSieges() / std::max(Sieges(), 1.0),
                   QuietPercent());
        // The places are those of the fallen reigns only, so the column shows a dash when none
        // fell.
        fmt::print("{:9.0f}{:>5}{:>8}", 100.0 * fallen.size() / games.size(), MedianOrDash(fallen, Of(&Reign::places)),
                   MedianOrDash(games, work));
        fmt::print("{:8.0f}{:>8}  ", Median(games, Of(&Reign::gold)), MedianOrDash(games, Of(&Reign::weddingYear)));
        for (size_t size = 0; size < std::size(Reign::Sizes); ++size)
            fmt::print("{:>7}", MedianOrDash(games, [=](const Chronicle& game) { return game.reign.money[size]; }));
        fmt::print("\n");
    }

    void ShowStart(const char* plan) const {
        const auto sum = [&](int Reign::Start::*figure) {
            return Sum(games, [&](const Chronicle& game) { return game.reign.start.*figure; });
        };
        // With nothing counted the sums are 0, and the minimum of 1 turns the shares into 0
        // instead of dividing by zero.
        const double years = std::max(sum(&Reign::Start::years), 1.0),
                     months = std::max(sum(&Reign::Start::months), 1.0);
        fmt::print("  {:10}{:10.0f}{:10.0f}{:10.0f}\n", plan, 100 * sum(&Reign::Start::attackedYears) / years,
                   100 * sum(&Reign::Start::busyMonths) / months,
                   Median(games, [](const Chronicle& game) { return game.reign.start.longestLull; }));
    }

    void ShowAttacks(const char* plan) const {
        const auto sum = [&](int Reign::Attacks::*figure) {
            return Sum(games, [&](const Chronicle& game) { return game.reign.attacks.*figure; });
        };
        // The first three and the last two columns are not all rates of one kind: warnings, sieges
        // and lost places are divided by years, generals and the two percentages by sieges, and
        // the beaten by all years with land.
        const double years = std::max(sum(&Reign::Attacks::years), 1.0),
                     sieges = std::max(sum(&Reign::Attacks::sieges), 1.0);
        fmt::print("  {:10}{:18.2f}{:11.2f}{:11.2f}{:13.0f}{:10.0f}{:10.2f}{:14.2f}\n", plan,
                   sum(&Reign::Attacks::warnings) / years, sum(&Reign::Attacks::sieges) / years,
                   sum(&Reign::Attacks::generals) / sieges, 100 * sum(&Reign::Attacks::samePlace) / sieges,
                   100 * sum(&Reign::Attacks::sameLeader) / sieges, sum(&Reign::Attacks::placesLost) / years,
                   Sum(games, Of(&Reign::beaten)) / Reigned());
    }

    void ShowAges(const char* plan) const {
        fmt::print("  {:10}", plan);
        for (size_t size = 0; size < std::size(Reign::Sizes); ++size) {
            const auto sum = [&](int Reign::Age::*figure) {
                return Sum(games, [&](const Chronicle& game) { return game.reign.ages[size].*figure; });
            };
            // No game had a realm of this size, so there is nothing to divide by and dashes keep
            // the columns in place.
            const double years = sum(&Reign::Age::years);
            if (years == 0)
                fmt::print("{:>10}{:>7}{:>8}{:>7}", "-", "-", "-", "-");
            else
                fmt::print("{:10.2f}{:7.1f}{:8.1f}{:7.1f}", sum(&Reign::Age::generals) / sum(&Reign::Age::places),
                           sum(&Reign::Age::fit) / years, sum(&Reign::Age::attacks) / years,
                           sum(&Reign::Age::wars) / years);
        }
        fmt::print("\n");
    }
};

// A player too strong for his rivals.
bool ShowQinsAims(const Fortune& best) {
    // The range has an upper end too: a plan that wins more than 90 % of the games fails just as
    // one below 25 % does.
    const bool isOpen = ShowRow("the best plan wins within 20 years, %", best.WinsWithin(Years), {25, 90});
    const auto won = Among(best.games, HasWon);
    return won.empty() || (ShowRow("... in year", Median(won, &Chronicle::years), {15, Years}) & isOpen);
}

// One who has a chance.
bool ShowZhaosAims(const Fortune& best, const std::vector<Fortune>& fortunes) {
    // The sieges and years are summed over all plans, the idle one included, while the wins are
    // judged by the best plan alone.
    double sieges = 0, open = 0, years = 0, winners = 0;
    for (const Fortune& fortune : fortunes) {
        sieges += fortune.Sieges(), open += fortune.OpenSieges(), years += fortune.Reigned();
        // Counts plans, not games: one that wins 4 of 20 games reaches the 20 % and adds 1.
        winners += fortune.WinsWithin(Years) >= OftenFrom;
    }
    bool isSound = ShowRow("the best plan wins within 18 years, %", best.WinsWithin(AimedYears), {20, 50});
    // A median needs at least one game, so without a decided one the row is left out.
    if (const auto decided = Among(best.games, Of(&Reign::decidedYear)); !decided.empty())
        isSound &= ShowRow("... and is decided in year", Median(decided, Of(&Reign::decidedYear)), {12, Years});
    isSound &= ShowRow("plans that often win within 20 years", winners, {3, 3});
    isSound &= ShowRow("sieges suffered a year", sieges / years, {1.5, 2.5});
    isSound &= ShowRow("... of them open, %", 100 * open / std::max(sieges, 1.0), {60, 100});
    // The idle plan must be the last of Plans. ShowRow stands before isSound so that its row is
    // printed even after an earlier failure.
    return ShowRow("idle: years without a war, %", fortunes.back().QuietPercent(), {40, 60}) && isSound;
}

bool ShowAims(const Reigned& king, const std::vector<Fortune>& fortunes) {
    const std::string_view name = king.king;
    // Needs at least one fortune. Of plans with equal wins the first is taken.
    const Fortune& best =
        *std::ranges::max_element(fortunes, {}, [](const Fortune& fortune) { return fortune.WinsWithin(AimedYears); });
    if (king.era == 2 && name.starts_with("秦")) return ShowQinsAims(best);
    // Kings without aims of their own pass at once.
    return king.era != 1 || !name.starts_with("赵") || ShowZhaosAims(best, fortunes);
}

} // namespace

bool ShowPlans(const PlansToShow& choice) {
    const int years = choice.years ? choice.years : Years;
    bool isSound = true;
    fmt::print("{}", Header + 1);
    for (const Reigned& king : Kings) {
        // Compares only the beginning, so 秦 keeps that state's king in both eras.
        if (!std::string_view(king.king).starts_with(choice.king)) continue;
        if (choice.era && choice.era != king.era) continue;
        std::vector<SelfPlay::Options> games;
        std::vector<const char*> plans;
        for (const Plan& plan : Plans) {
            if (!std::string_view(plan.name).starts_with(choice.plan)) continue;
            plans.push_back(plan.name);
            // Every plan gets the same seeds, so the plans differ by their orders and not by their
            // starting numbers.
            const auto more =
                WithSeeds({.era = king.era, .difficulty = choice.difficulty, .player = king.king, .plan = plan},
                          choice.first, choice.seeds);
            games.insert(games.end(), more.begin(), more.end());
        }
        const std::vector<Chronicle> chronicles = PlayAll(games, choice.jobs, years);
        fmt::print("Era {}, {}, difficulty {}, {} games of {} years for each plan\n", king.era, king.king,
                   choice.difficulty, choice.seeds, years);
        std::vector<Fortune> fortunes;
        for (size_t plan = 0; plan < plans.size(); ++plan) {
            // Undoes the order in which the games were appended: with 20 seeds the third plan,
            // index 2, owns games 40 to 59.
            fortunes.emplace_back(Games(chronicles).subspan(plan * choice.seeds, choice.seeds));
            fortunes.back().Show(plans[plan]);
        }
        fmt::print("{}", AgesHeader);
        for (size_t plan = 0; plan < plans.size(); ++plan) fortunes[plan].ShowAges(plans[plan]);
        fmt::print("{}", StartHeader);
        for (size_t plan = 0; plan < plans.size(); ++plan) fortunes[plan].ShowStart(plans[plan]);
        fmt::print("{}", AttacksHeader);
        for (size_t plan = 0; plan < plans.size(); ++plan) fortunes[plan].ShowAttacks(plans[plan]);
        fmt::print("  rivals' places with more than a dozen generals for years, a year: {:.2f}\n",
                   Sum(chronicles, &Chronicle::crowdedPlaces) / Sum(chronicles, &Chronicle::years));
        // The row appears only when there are faults, and then it always fails.
        if (const double faults = Sum(chronicles, &Chronicle::faults); faults > 0)
            isSound &= ShowRow("broken invariants and errors", faults, {0, 0});
        // The aims hold only for difficulty 1, 20 years and the full set of plans. ShowZhaosAims
        // also counts on all of them being there, as it looks for the idle one at the end.
        if (choice.difficulty == 1 && years == Years && plans.size() == std::size(Plans))
            isSound &= ShowAims(king, fortunes);
    }
    return isSound;
}
