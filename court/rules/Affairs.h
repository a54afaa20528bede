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

// By place. The king tells the sum of the first two.
struct Gain {
    std::int64_t population = 0, defense = 0;
    int levels = 0; // that its generals have risen by the work
};
using Gains = OrderedMap<std::string, Gain>;
Gains Develop();
// Of all of them together, at so much for each general. Each place pays for its own as long as it can.
int CostToDevelop(int each);
std::string Summary(const Gains& gains);

// The king tells a single one by name, several by their number.
struct Finds {
    Names generals;
    OrderedMap<std::string, int> items; // how many of each
    Names hermits;                      // who might have joined, but would not
};
Finds Search();
// How many may be found this year; none if the MOD's scripts don't tell.
std::optional<int> CountHermits();
std::string Summary(const Finds& finds);

// Percent; none if the MOD's scripts don't tell.
std::optional<int> ChanceToPersuade(const std::string& prisoner);
// Each prisoner is asked once a year. Done: somebody joined.
Outcome Persuade(const std::string& prisoner);
Outcome PersuadeAll(const Names& prisoners);

// The twelve months begin, and everybody may act again.
void End();

} // namespace Affairs
