#pragma once
#include <utility>
#include <vector>

// Compares each place with every later one. It is not stable, and which of two equals comes first shows in the game
// (the first king, the order of a list), so no other sort will do.
template<class T, class F> void ExchangeSort(std::vector<T>& list, F mustSwap) {
    for (size_t i = 0; i < list.size(); ++i)
        for (size_t j = i + 1; j < list.size(); ++j)
            if (mustSwap(list[i], list[j])) std::swap(list[i], list[j]);
}
