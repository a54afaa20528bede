#pragma once
#include <benchmark/benchmark.h>

// Shows the most that one iteration may take beside what it took.
inline void LimitMs(benchmark::State& state, double milliseconds) {
    state.counters["limit_ms"] = milliseconds;
}
