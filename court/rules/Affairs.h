#pragma once
#include "core/OrderedMap.h"
#include "core/Outcome.h"
#include "world/Pointers.h"

// The year's orders to all generals and prisoners. The scripts decide and change the world; these answer what
// comes of it, mostly as the king's report.
namespace Affairs {

inline constexpr int TournamentEveryYears = 5; // in each year that is a multiple
int NextTournament();                          // its year, after this one

// By place.
struct Gain {
    std::int64_t population = 0, defense = 0;
    int levels = 0;                 // that its generals have risen by the work
    const char* obstacle = nullptr; // where nothing could be done
};
using Gains = OrderedMap<std::string, Gain>;

struct Finds {
    Names generals;
    OrderedMap<std::string, int> items; // how many of each

    bool IsEmpty() const { return generals.empty() && items.empty(); }
};

// What an order has brought.
struct Yield {
    Gains gains;
    Finds finds;
    // The king's words: the sum of all gains; a single find by name, several by their number. In which mood he says so.
    std::string report, situation;
};
Yield Develop();
Yield Search();

// What the player may have all his generals do: one a year, whatever comes between.
struct Order {
    const char *word, *picture, *note; // on its card
    const char* prospect;              // the hook that tells there what it would bring, if the scripts have it
    Yield (*give)();
};
inline const std::vector<Order> Orders{
    {"开发", "Choice/develop", "增人口，固城防，长历练", "DoDevelop.Prospect", &Develop},
    {"搜寻", "Choice/search", "访贤士，求宝物", "DoSearch.Prospect", &Search},
};
std::string ProspectOf(const Order& order); // a line each
bool HasOrderLeft();

// What to know before one chooses a plot.
std::string OutlookOfPlots();

// Percent; none if the MOD's scripts don't tell. `loyal` is his own unless it is given.
std::optional<int> ChanceToPersuade(const std::string& prisoner, std::optional<int> loyal = {});
std::string TermsOfCaptive(const std::string& prisoner); // what that hangs on, and how he may escape
// Each prisoner is asked once a year. Done: somebody joined.
Outcome Persuade(const std::string& prisoner);
Outcome PersuadeAll(const Names& prisoners);

// The twelve months begin, and everybody may act again.
void End();

} // namespace Affairs
