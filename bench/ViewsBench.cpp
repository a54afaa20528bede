#include "bench/Limit.h"
#include "bench/Screen.h"
#include "engine/view/Template.h"

namespace {

// Two of the largest.
constexpr const char *RecordEditor = "Prefabs/UI/CheatMaker", *BattleSelect = "Prefabs/UI_New/BattleSelectPanel";

void ReadTemplate(benchmark::State& state, const char* path) {
    const Screen screen;
    for (auto _ : state) {
        state.PauseTiming();
        Pack::OpenBuiltIn(); // forgets what was read
        state.ResumeTiming();
        Template::PictureNames(path);
    }
    LimitMs(state, 5);
}
BENCHMARK_CAPTURE(ReadTemplate, RecordEditor, RecordEditor)->Iterations(20);
BENCHMARK_CAPTURE(ReadTemplate, BattleSelect, BattleSelect)->Iterations(20);

void BuildAndDestroyWithSamples(benchmark::State& state, const char* path) {
    const Screen screen;
    Template::BuildWithSamples(path, Views::Root())->Destroy();
    for (auto _ : state) {
        Template::BuildWithSamples(path, Views::Root())->Destroy();
        Frame::Step();
    }
    LimitMs(state, 5);
}
BENCHMARK_CAPTURE(BuildAndDestroyWithSamples, RecordEditor, RecordEditor)->Iterations(100);
BENCHMARK_CAPTURE(BuildAndDestroyWithSamples, BattleSelect, BattleSelect)->Iterations(100);

// What a frame does twice or three times before it paints.
void LayOutAndFindThePointer(benchmark::State& state) {
    const Screen screen;
    Template::BuildWithSamples(BattleSelect, Views::Root());
    for (auto _ : state) benchmark::DoNotOptimize(Views::ElementAt({960, 540}));
    LimitMs(state, 0.2);
}
BENCHMARK(LayOutAndFindThePointer);

} // namespace
