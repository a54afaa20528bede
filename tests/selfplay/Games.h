#pragma once
#include "tests/selfplay/SelfPlay.h"

#include <algorithm>
#include <functional>
#include <numeric>
#include <span>

// Many campaigns side by side, and their figures.

std::vector<SelfPlay::Options> WithSeeds(SelfPlay::Options options, int first, int count);
// Each in a process of its own, so many at a time. One that breaks off counts as a fault.
std::vector<Chronicle> PlayAll(const std::vector<SelfPlay::Options>& games, int jobs, int years = SelfPlay::MostYears);

using Games = std::span<const Chronicle>;

template<class Figure> std::vector<double> Sorted(Games games, Figure figure) {
    std::vector<double> figures;
    for (const Chronicle& game : games) figures.push_back(std::invoke(figure, game));
    std::ranges::sort(figures);
    return figures;
}

template<class Figure> double Sum(Games games, Figure figure) {
    const std::vector<double> figures = Sorted(games, figure);
    return std::accumulate(figures.begin(), figures.end(), 0.0);
}

template<class Figure> double Median(Games games, Figure figure) {
    const std::vector<double> figures = Sorted(games, figure);
    return (figures[(figures.size() - 1) / 2] + figures[figures.size() / 2]) / 2;
}

struct Range {
    double from, to;
};
// A line with both. Tells whether the figure lies inside.
bool ShowRow(const char* name, double figure, Range range);
