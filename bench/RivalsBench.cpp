/*
 * Plays whole campaigns without drawing, first in two eras as they are, then in a crowded world.
 * SelfPlay returns a Chronicle with its own timings, which are limited one by one beside the total
 * time. Ground loads the game before the play is made and resets the frame and singletons after it
 * has gone. Any fault in the chronicle fails the benchmark.
 */
#include "bench/Limit.h"
#include "core/Singleton.h"
#include "engine/Frame.h"
#include "tests/selfplay/Crowd.h"
#include "tests/selfplay/SelfPlay.h"

namespace {

constexpr int Years = 20, YearLimitMs = 120; // 100 months a second

struct Ground {
    Ground() { LoadBuiltInGame(); }
    ~Ground() {
        Frame::Reset();
        ResetSingletons();
    }
};

// With all kings thinking, and nothing drawn.
void RivalsTwentyYears(benchmark::State& state) {
    const Ground ground;
    SelfPlay play({.era = int(state.range())});
    Chronicle chronicle;
    for (auto _ : state) chronicle = play.PlayToEnd(Years);
    if (chronicle.faults) state.SkipWithError("errors in the log");
    // Scales with the years the chronicle reports: 20 years may take 2400 ms, a shorter game
    // accordingly less.
    LimitMs(state, chronicle.years * YearLimitMs);
    Limit(state, "second_ms_99", chronicle.secondMs99, 2);
    Limit(state, "year_end_ms", chronicle.yearEndMs, 20);
    Limit(state, "affairs_ms", chronicle.affairsMs, 33);
}
BENCHMARK(RivalsTwentyYears)->Arg(1)->Arg(2)->Iterations(1);

// The sandbox stops a hook after 400 ms; a machine half as fast must stay below that.
void RivalsOfAThousandGenerals(benchmark::State& state) {
    const Ground ground;
    SelfPlay play({});
    CrowdTheWorld(1000, 300);
    Chronicle chronicle;
    for (auto _ : state) chronicle = play.PlayToEnd(5);
    if (chronicle.faults) state.SkipWithError("errors in the log");
    Limit(state, "second_ms_99", chronicle.secondMs99, 33);
    Limit(state, "year_end_ms", chronicle.yearEndMs, 200);
    Limit(state, "affairs_ms", chronicle.affairsMs, 200);
}
BENCHMARK(RivalsOfAThousandGenerals)->Iterations(1);

} // namespace
