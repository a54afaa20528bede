#include "bench/Start.h"

#include <benchmark/benchmark.h>
#include <string_view>

int main(int argc, char** argv) {
    if (argc == 2 && argv[1] == std::string_view(StartOnceWord)) return StartOnce();
    benchmark::SetDefaultTimeUnit(benchmark::kMillisecond);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
