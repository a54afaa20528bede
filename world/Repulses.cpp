/*
 * Keeps a rolling list of beaten-off attacks in the order they were noted, so both lookups walk it
 * backwards and stop at the first match, the latest one.
 */
#include "world/Repulses.h"

#include <algorithm>
#include <ranges>

void Repulses::Note(const std::string& city, const std::string& king) {
    constexpr int KeptYears = 10;
    const int year = World::Current().CurrentYear;
    // Entries more than ten years old go before the new one is added: in year 210 one from 200
    // stays, one from 199 is dropped.
    std::erase_if(Known, [&](const Repulse& one) { return one.Year + KeptYears < year; });
    Known.push_back({year, city, king});
}

int Repulses::YearsSince(const std::string& cityOrKing) const {
    for (const Repulse& one : Known | std::views::reverse)
        if (one.City == cityOrKing || one.King == cityOrKing) return World::Current().CurrentYear - one.Year;
    return Never;
}

std::string Repulses::LastCity(const std::string& king) const {
    for (const Repulse& one : Known | std::views::reverse)
        if (one.King == king) return one.City;
    return "";
}

void Repulses::Forget(const std::string& king) {
    std::erase_if(Known, [&](const Repulse& one) { return one.King == king; });
}
