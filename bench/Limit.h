#pragma once
#include <benchmark/benchmark.h>

// Shows the most that one iteration may take beside what it took.
inline void LimitMs(benchmark::State& state, double milliseconds) {
    state.counters["limit_ms"] = milliseconds;
}

// The same for another figure.
inline void Limit(benchmark::State& state, const std::string& name, double value, double most) {
    state.counters[name] = value;
    state.counters["limit_" + name] = most;
}
