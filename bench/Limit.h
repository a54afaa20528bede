#pragma once
#include <benchmark/benchmark.h>

// BENCHMARK for one that limits a size: memory, allocations, a file. A busy machine changes nothing about those, so the
// test bench.sizes holds them.
#define SIZED_BENCHMARK(function) BENCHMARK(function)->Name(#function "/sized")

// Shows the most that one iteration may take beside what it took.
inline void LimitMs(benchmark::State& state, double milliseconds) {
    state.counters["limit_ms"] = milliseconds;
}

// The same for the CPU column: the game's own thread, where workers do the rest.
inline void LimitCpuMs(benchmark::State& state, double milliseconds) {
    state.counters["limit_cpu_ms"] = milliseconds;
}

// The same for another figure. Times have `ms` in their name; all else is a size, and one over its limit is an error.
inline void Limit(benchmark::State& state, const std::string& name, double value, double most) {
    state.counters[name] = value;
    state.counters["limit_" + name] = most;
}
