#pragma once
#include <benchmark/benchmark.h>

// Shows the most that one iteration may take beside what it took.
inline void LimitMs(benchmark::State& state, double milliseconds) {
    state.counters["limit_ms"] = milliseconds;
}

// The same for the CPU column: the game's own thread, where workers do the rest.
inline void LimitCpuMs(benchmark::State& state, double milliseconds) {
    state.counters["limit_cpu_ms"] = milliseconds;
}

// The same for another figure.
inline void Limit(benchmark::State& state, const std::string& name, double value, double most) {
    state.counters[name] = value;
    state.counters["limit_" + name] = most;
}
