#include "world/chronicle/Accounts.h"

void Accounts::Add(const std::string& kind, int coins) {
    if (coins != 0) ThisYear[kind] += coins;
}

void Accounts::Begin(int treasury) {
    const int year = World::Current().CurrentYear;
    int rest = treasury - Treasury;
    for (const auto& [kind, coins] : ThisYear) rest -= coins;
    Add("城池得失", rest);
    if (Year != year - 1) ThisYear.Clear(); // the campaign has only begun, or comes from a game without accounts
    LastYear = std::exchange(ThisYear, {});
    Year = year;
    Treasury = treasury;
    Dead = 0;
}
