#pragma once
#include "core/OrderedMap.h"
#include "core/Outcome.h"
#include "world/Pointers.h"

// The year's orders to all generals and prisoners. The scripts decide and change the world; these answer what
// comes of it, mostly as the king's report.
namespace Affairs {

inline constexpr int TournamentEveryYears = 5; // in each year that is a multiple

// To develop or to search: one of them a year, whatever comes between.
bool HasOrderLeft();

enum class Order { Develop, Search };
// What it would bring this year, a line each; empty if the MOD's scripts don't tell.
std::string ProspectOf(Order order);

// By place. The king tells the sum of the first two.
struct Gain {
    std::int64_t population = 0, defense = 0;
    int levels = 0; // that its generals have risen by the work
};
using Gains = OrderedMap<std::string, Gain>;
Gains Develop();
std::string Summary(const Gains& gains);

// The king tells a single one by name, several by their number.
struct Finds {
    Names generals;
    OrderedMap<std::string, int> items; // how many of each
    Names hermits;                      // who might have joined, but would not
};
Finds Search();
std::string Summary(const Finds& finds);

// What to know before one chooses a plot.
std::string OutlookOfPlots();

// Percent; none if the MOD's scripts don't tell.
std::optional<int> ChanceToPersuade(const std::string& prisoner);
std::string TermsToPersuade(const std::string& prisoner); // what that hangs on
// Each prisoner is asked once a year. Done: somebody joined.
Outcome Persuade(const std::string& prisoner);
Outcome PersuadeAll(const Names& prisoners);

// The twelve months begin, and everybody may act again.
void End();

} // namespace Affairs
